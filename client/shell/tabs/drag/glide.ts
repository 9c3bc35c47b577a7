const GLIDE = "glide";

/** Lets tabs that a change puts elsewhere go there before one's eyes. The page does no work for that. */
export function glide(cards: readonly HTMLElement[], change: () => void): void {
  const before = cards.map(leftOf);
  change();
  for (const card of cards) {
    for (const animation of card.getAnimations()) if (animation.id === GLIDE) animation.cancel();
  }
  const duration = glideDuration();
  const distances = cards.map((card, index) => (before[index] ?? 0) - leftOf(card));
  for (const [index, card] of cards.entries()) {
    const distance = distances[index] ?? 0;
    if (Math.abs(distance) < 1) continue;
    // Beside the transform by which a drag may carry the card already.
    card.animate({ translate: [`${distance}px`, "none"] }, { id: GLIDE, duration, easing: "ease-out" });
  }
}

function leftOf(card: HTMLElement): number {
  return card.getBoundingClientRect().left;
}

/** How long a tab takes to its new place, in milliseconds. */
export function glideDuration(): number {
  return matchMedia("(prefers-reduced-motion: reduce)").matches ? 0 : 120;
}
