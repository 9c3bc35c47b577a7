/*
 * Draws the small square that paintFill repeats to cover a shape with a pattern. A preset's name
 * is looked up in a table where several names share one drawing, and the lines or squares found
 * there are painted in the foreground colour on a transparent canvas.
 */
import type { PatternFill } from "../package/slide-model";

const TILE_PX = 8;
const HALF = TILE_PX / 2;
const DOT_PX = 2;

type Line = readonly [fromX: number, fromY: number, toX: number, toY: number];

interface Tile {
  readonly lines?: readonly Line[];
  /** The side of the squares in the tile's corner and its middle. */
  readonly squares?: number;
}

/**
 * The lines run from edge to edge of the tile, so they join up with those of the next tile.
 */
const ACROSS: Line = [0, HALF, TILE_PX, HALF];
const DOWN: Line = [HALF, 0, HALF, TILE_PX];
const RISING: Line = [0, TILE_PX, TILE_PX, 0];
const FALLING: Line = [0, 0, TILE_PX, TILE_PX];
const DOTS: Tile = { squares: DOT_PX };

const TILES: readonly (readonly [presets: readonly string[], tile: Tile])[] = [
  [["horz", "ltHorz", "dkHorz"], { lines: [ACROSS] }],
  [["vert", "ltVert", "dkVert"], { lines: [DOWN] }],
  [["cross", "smGrid", "lgGrid"], { lines: [ACROSS, DOWN] }],
  [["upDiag", "ltUpDiag", "dkUpDiag", "wdUpDiag"], { lines: [RISING] }],
  [["dnDiag", "ltDnDiag", "dkDnDiag", "wdDnDiag"], { lines: [FALLING] }],
  [["diagCross", "openDmnd", "solidDmnd"], { lines: [RISING, FALLING] }],
  [["smCheck", "lgCheck"], { squares: HALF }],
];

/** One piece of a pattern, clear where the ground shows. */
export function patternTile({ preset, foreground }: PatternFill): HTMLCanvasElement | undefined {
  const canvas = document.createElement("canvas");
  canvas.width = TILE_PX;
  canvas.height = TILE_PX;
  const context = canvas.getContext("2d");
  // Without a tile paintFill covers the ground with a faint plain colour instead.
  if (!context) return undefined;

  // A preset that isn't listed gets dots. A tile of lines has squares of side 0, so the two
  // fillRect calls below paint nothing for it.
  const { lines = [], squares = 0 } = TILES.find(([presets]) => presets.includes(preset))?.[1] ?? DOTS;
  context.strokeStyle = foreground;
  context.fillStyle = foreground;
  context.beginPath();
  for (const [fromX, fromY, toX, toY] of lines) {
    context.moveTo(fromX, fromY);
    context.lineTo(toX, toY);
  }
  context.stroke();
  context.fillRect(0, 0, squares, squares);
  // Squares of 4 pixels at (0, 0) and (4, 4) make a checkerboard, and those of 2 pixels make
  // staggered dots.
  context.fillRect(HALF, HALF, squares, squares);
  return canvas;
}
