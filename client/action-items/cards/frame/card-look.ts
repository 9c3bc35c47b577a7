/**
 * How the parts of a card may look: class names that stay in stored documents. Their rules stand in `card.css`, beside
 * the card's view. Several are joined by spaces.
 */
export const CARD_LOOK = {
  /** The text that names the thing, written large. */
  title: "zr_card_title",
  small: "zr_card_small",
  muted: "zr_card_muted",
  strong: "zr_card_strong",
  mono: "zr_card_mono",
  /** Line breaks and spaces as they stand. */
  keptSpaces: "zr_card_kept_spaces",
  /** A line below it. */
  ruled: "zr_card_ruled",
  /** Parts beside each other, in several lines where they need them. */
  row: "zr_card_row",
  column: "zr_card_column",
  /** A column of a label and what it names. */
  labelled: "zr_card_labelled",
  bordered: "zr_card_bordered",
  tinted: "zr_card_tinted",
  /** Stands at the end of its row. */
  pushed: "zr_card_pushed",
  /** Takes the room that others leave in its row. */
  filling: "zr_card_filling",
  /** Texts one after the other, in lines as they come. */
  running: "zr_card_running",
  /** What a change brings, and what it takes away. */
  added: "bg-diff-addition rounded-sm",
  removed: "bg-diff-deletion rounded-sm line-through opacity-60",
} as const;

/** Joins class names, without those that don't apply. */
export function looks(...names: readonly (string | false | null | undefined)[]): string {
  return names.filter(Boolean).join(" ");
}
