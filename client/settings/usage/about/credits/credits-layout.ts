const MAX_WIDTH_PX = 1920;
const MAX_HEIGHT_PX = 1080;
const CONTENT_RATIO = 4 / 3;

/** In pixels of the drawing, which the window stretches over itself. */
export interface CreditsLayout {
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  /** The box in the middle that logo and text keep to. */
  readonly contentX: number;
  readonly contentY: number;
  readonly contentWidth: number;
  readonly contentHeight: number;
  /** The edge of a cell that the picture is cut into. */
  readonly chunkSize: number;
}

export function creditsLayoutFor(windowWidth: number, windowHeight: number): CreditsLayout {
  const canvasWidth = Math.min(windowWidth, MAX_WIDTH_PX);
  const canvasHeight = Math.min(windowHeight, MAX_HEIGHT_PX);
  const isWide = canvasWidth / canvasHeight > CONTENT_RATIO;
  const contentWidth = isWide ? canvasHeight * CONTENT_RATIO : canvasWidth;
  const contentHeight = isWide ? canvasHeight : canvasWidth / CONTENT_RATIO;
  return {
    canvasWidth,
    canvasHeight,
    contentX: (canvasWidth - contentWidth) / 2,
    contentY: (canvasHeight - contentHeight) / 2,
    contentWidth,
    contentHeight,
    chunkSize: chunkSizeFor(Math.min(canvasWidth, canvasHeight)),
  };
}

export function chunkSizeFor(smallerDimension: number): number {
  if (smallerDimension < 600) return 3;
  return smallerDimension < 900 ? 4 : 5;
}

export function contentCentre(layout: CreditsLayout): { x: number; y: number } {
  return {
    x: layout.contentX + layout.contentWidth / 2,
    y: layout.contentY + layout.contentHeight / 2,
  };
}
