/**
 * Turns the source of an SVG logo into a cloud of points around a centre. The source is first
 * searched for its paths and the size of its view box; each path is then walked command by
 * command, with lines and curves cut into equal steps, and the points are scaled from the view box
 * to the wanted radius. The view box is taken to be square and to begin at 0, 0.
 */
export interface Point {
  readonly x: number;
  readonly y: number;
}

export interface Logo {
  /** The `d` of each path. */
  readonly paths: readonly string[];
  readonly viewBoxSize: number;
}

const DEFAULT_VIEW_BOX_SIZE = 78;
/**
 * A line gives 25 points at this setting, a cubic curve 26.
 */
const OUTLINE_STEPS = 25;
const FILLING_STEPS = 40;
/** How far the filling points lie apart from the outline at most, on each side. */
const FILLING_SPREAD_PX = 3;

export function parseLogoSvg(source: string): Logo {
  const viewBox = source.match(/\bviewBox="([^"]*)"/)?.[1];
  // The last of the four numbers counts, so "0 0 20 20" gives 20. A missing or unreadable view box
  // gives NaN, which fails the test below and leads to the default.
  const size = Number.parseFloat(
    viewBox
      ?.trim()
      .split(/[\s,]+/)
      .at(-1) ?? "",
  );
  return {
    paths: [...source.matchAll(/<path\b[^>]*?\sd="([^"]*)"/g)].map(([, path = ""]) => path),
    viewBoxSize: size > 0 ? size : DEFAULT_VIEW_BOX_SIZE,
  };
}

/** Points that outline the logo around a centre, then as many that thicken its lines. */
export function logoPoints(
  { paths, viewBoxSize }: Logo,
  centre: Point,
  radius: number,
  random = Math.random,
): Point[] {
  const half = viewBoxSize / 2;
  const place = ({ x, y }: Point) => ({
    x: centre.x + ((x - half) * radius) / half,
    y: centre.y + ((y - half) * radius) / half,
  });
  const outline = paths.flatMap((path) => sampleSvgPath(path, OUTLINE_STEPS)).map(place);
  // Every second point is dropped within each path, before the paths are joined, so each path
  // keeps its first point. The shift goes from -1.5 up to 1.5 pixels on each axis.
  const filling = paths
    .flatMap((path) => sampleSvgPath(path, FILLING_STEPS).filter((_, index) => index % 2 === 0))
    .map(place)
    .map(({ x, y }) => ({
      x: x + (random() - 0.5) * FILLING_SPREAD_PX,
      y: y + (random() - 0.5) * FILLING_SPREAD_PX,
    }));
  return [...outline, ...filling];
}

/** Points along a path of absolute lines and cubic curves. Other commands add none. */
export function sampleSvgPath(path: string, steps = 20): Point[] {
  const points: Point[] = [];
  let current: Point = { x: 0, y: 0 };
  let start = current;
  const drawLine = (end: Point) => {
    // Begins at 1, because the place where the line starts was already added by the command
    // before.
    for (let step = 1; step <= steps; step++) {
      const share = step / steps;
      points.push({
        x: current.x + (end.x - current.x) * share,
        y: current.y + (end.y - current.y) * share,
      });
    }
    current = end;
  };

  for (const [, command, text = ""] of path.matchAll(/([a-z])([^a-z]*)/gi)) {
    // Only the first six numbers after a letter are read, missing ones count as 0, and they must
    // be parted by spaces or commas.
    const [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0] = text
      .split(/[\s,]+/)
      .filter(Boolean)
      .map(Number);
    if (command === "M") {
      current = { x: a, y: b };
      start = current;
      points.push(current);
    } else if (command === "L") drawLine({ x: a, y: b });
    else if (command === "H") drawLine({ x: a, y: current.y });
    else if (command === "V") drawLine({ x: current.x, y: a });
    else if (command === "C") {
      points.push(...sampleCubicBezier(current.x, current.y, a, b, c, d, e, f, steps));
      current = { x: e, y: f };
    } else if (command === "Z") current = start;
  }
  return points;
}

/** One point more than steps: both ends are among them. */
export function sampleCubicBezier(
  startX: number,
  startY: number,
  control1X: number,
  control1Y: number,
  control2X: number,
  control2Y: number,
  endX: number,
  endY: number,
  steps: number,
): Point[] {
  // Needs at least one step: with 0, t would be 0 / 0. The four weights add up to 1; halfway they
  // are 0.125, 0.375, 0.375 and 0.125.
  return Array.from({ length: steps + 1 }, (_, step) => {
    const t = step / steps;
    const rest = 1 - t;
    const [start, control1, control2, end] = [rest ** 3, 3 * rest ** 2 * t, 3 * rest * t ** 2, t ** 3];
    return {
      x: start * startX + control1 * control1X + control2 * control2X + end * endX,
      y: start * startY + control1 * control1Y + control2 * control2Y + end * endY,
    };
  });
}
