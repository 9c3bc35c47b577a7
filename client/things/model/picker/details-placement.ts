import { clamp } from "@/shared/plain-values";

/** Between the menu and the card. */
const GAP_PX = 8;
/** What the card keeps free at the window's edges, and its pointer at the card's. */
const MARGIN_PX = 8;

/** Where the details card stands beside its menu. */
export interface LlmModelDetailsPlacement {
  /** From the top of the menu's content. */
  readonly top: number;
  /** From the top of the card to the middle of its pointer. */
  readonly pointerTop: number;
  readonly side: "left" | "right";
}

interface Edges {
  readonly left: number;
  readonly right: number;
}

interface CardPlace {
  readonly itemTop: number;
  readonly containerHeight: number;
  readonly cardHeight: number;
  /** Of the menu, in the window. */
  readonly menuTop: number | undefined;
  readonly windowHeight: number;
}

export function placeDetailsCard(
  item: HTMLElement,
  container: HTMLElement,
  card: HTMLElement,
): LlmModelDetailsPlacement {
  const itemBox = item.getBoundingClientRect();
  const containerBox = container.getBoundingClientRect();
  const cardBox = card.getBoundingClientRect();
  const menu = card.parentElement?.getBoundingClientRect();
  const itemTop = itemBox.top - containerBox.top;
  const top = clampDetailsCardTop({
    itemTop,
    containerHeight: containerBox.height,
    cardHeight: cardBox.height,
    menuTop: menu?.top,
    windowHeight: window.innerHeight,
  });
  return {
    top,
    pointerTop: clampDetailsPointer(itemTop - top + itemBox.height / 2, cardBox.height),
    side: chooseDetailsCardSide(cardBox.width, menu, window.innerWidth),
  };
}

/** The left where the card fits, else the right, else the roomier side. */
export function chooseDetailsCardSide(
  cardWidth: number,
  menu: Edges | undefined,
  windowWidth: number,
): "left" | "right" {
  if (!menu) return "left";
  const need = cardWidth + GAP_PX + MARGIN_PX;
  const leftRoom = menu.left;
  const rightRoom = windowWidth - menu.right;
  if (leftRoom >= need) return "left";
  if (rightRoom >= need) return "right";
  return leftRoom >= rightRoom ? "left" : "right";
}

/** Level with its item, but inside the menu's height and the window. The upper edge of a tall card stays in sight. */
export function clampDetailsCardTop(place: CardPlace): number {
  const { itemTop, containerHeight, cardHeight, menuTop, windowHeight } = place;
  const top = clamp(itemTop, 0, Math.max(0, containerHeight - cardHeight));
  if (menuTop === undefined) return top;
  return clamp(top, MARGIN_PX - menuTop, windowHeight - MARGIN_PX - cardHeight - menuTop);
}

export function clampDetailsPointer(itemMiddle: number, cardHeight: number): number {
  return clamp(itemMiddle, MARGIN_PX, Math.max(MARGIN_PX, cardHeight - MARGIN_PX));
}
