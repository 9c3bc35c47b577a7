const MARGIN_PX = 12;
/** Between the text and a popover that floats over it. */
const GAP_PX = 8;
/** Between the text column and a popover beside it. */
const COLUMN_GAP_PX = 24;
const WIDTH_PX = 308;
const NARROWEST_DOCKED_PX = 256;
const TALLEST_PX = 480;

export interface CommentPopoverLayout {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly maxHeight: number;
}

export const START_LAYOUT: CommentPopoverLayout = {
  left: MARGIN_PX,
  top: MARGIN_PX,
  width: WIDTH_PX,
  maxHeight: TALLEST_PX,
};

type Box = Pick<DOMRect, "left" | "top" | "right" | "bottom" | "width" | "height">;

interface Surroundings {
  readonly container: Box;
  readonly document: Pick<Box, "right">;
  readonly popoverHeight: number;
}

/** The commented text on the screen, and where its first line ends. */
interface Source {
  readonly box: Pick<Box, "left" | "top" | "bottom" | "width">;
  readonly firstLineBottom: number;
}

/** Whether there is room for the popover beside the text. */
export function isDocked({ container, document }: Surroundings): boolean {
  return roomBeside(container, document) >= NARROWEST_DOCKED_PX;
}

/** Places the comments' popover in its container: beside the text, else right under or over the commented passage. */
export function placeCommentPopover(
  surroundings: Surroundings,
  source: Source | undefined,
): CommentPopoverLayout {
  const { container, document, popoverHeight } = surroundings;
  const docked = isDocked(surroundings);
  const room = docked ? roomBeside(container, document) : container.width - 2 * MARGIN_PX;
  const width = Math.min(WIDTH_PX, Math.max(0, room));
  const maxHeight = Math.min(TALLEST_PX, container.height - 2 * MARGIN_PX);
  const height = Math.min(popoverHeight, maxHeight);
  const rightmost = container.width - width - MARGIN_PX;
  const layout = { left: Math.max(MARGIN_PX, rightmost), top: MARGIN_PX, width, maxHeight };
  if (!source) return layout;

  const { box, firstLineBottom } = source;
  const top = box.top - container.top;
  const bottom = container.height - MARGIN_PX;
  if (docked) {
    const lowest = Math.min(top, Math.max(bottom, firstLineBottom - container.top) - height);
    return { ...layout, top: lowest };
  }
  const centred = box.left + box.width / 2 - container.left - width / 2;
  const below = box.bottom - container.top + GAP_PX;
  const aboveEdge = top - GAP_PX;
  const left = Math.max(MARGIN_PX, Math.min(centred, rightmost));
  if (height <= bottom - below) return { ...layout, left, top: below };
  if (height <= aboveEdge - MARGIN_PX) return { ...layout, left, top: aboveEdge - height };
  return { ...layout, left, top: Math.max(MARGIN_PX, Math.min(below, bottom - height)) };
}

function roomBeside(container: Box, document: Pick<Box, "right">): number {
  return container.right - document.right - COLUMN_GAP_PX;
}
