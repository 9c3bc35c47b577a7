export interface StripLayout {
  readonly cards: readonly HTMLElement[];
  readonly widths: readonly number[];
  readonly gap: number;
  /** Where the first tab begins in the window while the strip isn't scrolled. */
  readonly left: number;
}

export function layoutOf(strip: HTMLElement): StripLayout {
  const cards = [...strip.querySelectorAll<HTMLElement>("[data-tab-id]")];
  const { columnGap, paddingLeft } = getComputedStyle(strip);
  return {
    cards,
    widths: cards.map((card) => card.getBoundingClientRect().width),
    gap: Number.parseFloat(columnGap) || 0,
    left: strip.getBoundingClientRect().left + (Number.parseFloat(paddingLeft) || 0),
  };
}
