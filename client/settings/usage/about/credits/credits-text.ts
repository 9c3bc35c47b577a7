import { paletteColor } from "./credits-colors";
import type { CreditsLayout } from "./credits-layout";
import { type FrameBuffer, fillSquare } from "./frame-buffer";
import { pixelTextPoints } from "./pixel-font";

const CHARACTER_DOTS = 5;
const CHARACTER_ROWS = 7;
/** With the gap to the next character, and to the next line. */
const ADVANCE_DOTS = 6;
const LINE_DOTS = 11;
/** Lines fade in and out over this share of the content's height. */
const FADE_SHARE = 0.16;
const LINES_A_SECOND = 1.4;

const SHADES = 256;
/** How far the palette is lightened, to be read on black. */
const LIGHT = 0.45;

/** The credits as dots on one long page, which rolls through the content box from below. */
export interface CreditsText {
  readonly lineCount: number;
  /** The dots of line n are those from `lineStarts[n]` up to `lineStarts[n + 1]`. */
  readonly lineStarts: Uint32Array;
  readonly dotX: Float32Array;
  readonly dotY: Float32Array;
  readonly dotSize: number;
  readonly lineHeight: number;
  /** Pixels a second. */
  readonly speed: number;
  /** How far the page has rolled when its last line is gone. */
  readonly end: number;
  /** Red, green and blue of each shade that a dot may have. */
  readonly shades: Uint8Array;
}

export function layOutText(lines: readonly string[], layout: CreditsLayout): CreditsText {
  const longest = Math.max(...lines.map((line) => line.length));
  const room = layout.contentWidth / ((longest + 1) * ADVANCE_DOTS);
  // Whole pixels keep all gaps alike, where there is room for them.
  const dot = room < 2 ? room : Math.floor(room);
  const lineHeight = dot * LINE_DOTS;
  const middle = layout.contentX + layout.contentWidth / 2;
  const dots = lines.map((line, index) => {
    const left = Math.round(middle - (line.length * ADVANCE_DOTS * dot) / 2);
    return [...line].flatMap((character, place) =>
      pixelTextPoints(
        character,
        left + place * ADVANCE_DOTS * dot,
        index * lineHeight,
        CHARACTER_DOTS * dot,
        CHARACTER_ROWS * dot,
      ),
    );
  });
  const lineStarts = new Uint32Array(lines.length + 1);
  dots.forEach((points, index) => {
    lineStarts[index + 1] = (lineStarts[index] ?? 0) + points.length;
  });
  return {
    lineCount: lines.length,
    lineStarts,
    dotX: Float32Array.from(dots.flat(), ({ x }) => x),
    dotY: Float32Array.from(dots.flat(), ({ y }) => y),
    dotSize: Math.max(1, Math.round(dot > 4 ? dot - 1 : dot)),
    lineHeight,
    speed: lineHeight * LINES_A_SECOND,
    end: lines.length * lineHeight + layout.contentHeight,
    shades: lightenedPalette(),
  };
}

/** How bright a text shines at a height of the drawing, from 0 to 1. */
export function textLight(y: number, { contentY, contentHeight }: CreditsLayout): number {
  const fade = contentHeight * FADE_SHARE;
  const light = Math.min(y - contentY, contentY + contentHeight - y) / fade;
  return Math.max(0, Math.min(1, light));
}

/** Draws the lines in sight; the palette drifts over them. */
export function drawText(
  text: CreditsText,
  layout: CreditsLayout,
  frame: FrameBuffer,
  scroll: number,
  seconds: number,
): void {
  const { lineStarts, dotX, dotY, dotSize, shades } = text;
  const first = Math.max(0, Math.floor((scroll - layout.contentHeight) / text.lineHeight) - 1);
  const last = Math.min(text.lineCount, Math.ceil(scroll / text.lineHeight));
  const top = layout.contentY + layout.contentHeight - scroll;
  const end = lineStarts[last] ?? 0;
  for (let dot = lineStarts[first] ?? 0; dot < end; dot++) {
    const x = dotX[dot] ?? 0;
    const y = (dotY[dot] ?? 0) + top;
    const light = textLight(y, layout);
    if (light === 0) continue;
    const place = (x + y * 0.5) / (layout.canvasWidth * 1.5) + seconds * 0.04;
    const shade = Math.floor((place - Math.floor(place)) * SHADES) * 3;
    fillSquare(
      frame,
      x - dotSize / 2,
      y - dotSize / 2,
      dotSize,
      (shades[shade] ?? 0) * light,
      (shades[shade + 1] ?? 0) * light,
      (shades[shade + 2] ?? 0) * light,
    );
  }
}

function lightenedPalette(): Uint8Array {
  const shades = new Uint8Array(SHADES * 3);
  for (let shade = 0; shade < SHADES; shade++) {
    const color = paletteColor(shade / SHADES);
    shades.set(
      color.map((channel) => channel + (255 - channel) * LIGHT),
      shade * 3,
    );
  }
  return shades;
}
