/** The link or the pointer beside which a card belongs, in pixels of the window. */
export interface CardAnchor {
  readonly left: number;
  /** The card's upper edge below, and its lower edge above when there is no room below. */
  readonly below: number;
  readonly above: number;
}

interface Size {
  readonly width: number;
  readonly height: number;
}

const EDGE_PX = 8;
const RIGHT_EDGE_PX = 16;

export function cardPlace(anchor: CardAnchor, card: Size, page: Size): { left: number; top: number } {
  const rightmost = Math.max(EDGE_PX, page.width - card.width - RIGHT_EDGE_PX);
  const fitsBelow = anchor.below + card.height + EDGE_PX <= page.height;
  return {
    left: Math.max(EDGE_PX, Math.min(anchor.left, rightmost)),
    top: fitsBelow ? anchor.below : Math.max(EDGE_PX, anchor.above - card.height),
  };
}
