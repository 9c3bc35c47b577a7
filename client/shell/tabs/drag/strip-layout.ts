export interface StripLayout {
  readonly cards: readonly HTMLElement[];
  readonly widths: readonly number[];
  readonly gap: number;
  /** Where the first tab begins in the window while the strip isn't scrolled. */
  readonly left: number;
  /** Where the strip ends in the window. */
  readonly right: number;
}

export function layoutOf(strip: HTMLElement): StripLayout {
  const cards = [...strip.querySelectorAll<HTMLElement>("[data-tab-id]")];
  const { columnGap, paddingLeft, paddingRight } = getComputedStyle(strip);
  const { left, right } = strip.getBoundingClientRect();
  return {
    cards,
    widths: cards.map((card) => card.getBoundingClientRect().width),
    gap: Number.parseFloat(columnGap) || 0,
    left: left + Number.parseFloat(paddingLeft),
    right: right - Number.parseFloat(paddingRight),
  };
}
