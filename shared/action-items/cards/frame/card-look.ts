/**
 * How the parts of a card may look: class names that stay in stored documents. Their rules stand in `card.css`, beside
 * the card's view. Several are joined by spaces.
 */
export const CARD_LOOK = {
  /** The text that names the thing, written large. */
  title: "zr_card_title",
  small: "zr_card_small",
  muted: "zr_card_muted",
  capitals: "zr_card_capitals",
  strong: "zr_card_strong",
  mono: "zr_card_mono",
  /** Line breaks and spaces as they stand. */
  keptSpaces: "zr_card_kept_spaces",
  /** Draws a line below the part. */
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
  /** Stands at the start of its row, away from the others. */
  leading: "zr_card_leading",
  /** Names what stands beside it. Those of several rows are equally wide. */
  rowLabel: "zr_card_row_label",
  /** A row whose parts stand on one line at its bottom. */
  atBottom: "zr_card_at_bottom",
  /** No more than two lines of a text. */
  twoLines: "zr_card_two_lines",
  /** A line across the card. */
  divider: "zr_card_divider",
  /** Takes the room that others leave in its row. */
  filling: "zr_card_filling",
  /** Texts one after the other, in lines as they come. */
  running: "zr_card_running",
  /** Numbers of what was added and what was taken out. */
  gain: "zr_card_gain",
  loss: "zr_card_loss",
  /** Marks text that a change adds, and text that it removes. */
  added: "bg-diff-addition rounded-sm",
  removed: "bg-diff-deletion rounded-sm line-through opacity-60",
} as const;

/** Joins class names, without those that don't apply. */
export function looks(...names: readonly (string | false | null | undefined)[]): string {
  return names.filter(Boolean).join(" ");
}
