/*
 * Gives the corners of preset shapes made of straight lines, placed in a box. A name is looked up
 * in a table of fixed polygons, then tried as an arrowhead, whose form depends on the box, and
 * last as a star, whose number of points is read from the name. All three yield fractions of the
 * box, which are turned into coordinates in one place. A name that none of them knows gives
 * undefined, and outlineOf then picks another outline.
 */
import type { SlidePoint } from "../package/slide-model";
import type { Rect } from "./drawing";

/**
 * From 0 to 1 across the box, with y growing downwards, so [0.5, 0] is the middle of the top side.
 */
type Vertices = readonly (readonly [x: number, y: number])[];

const THIRD = 1 / 3;
const TRIANGLE: Vertices = [
  [0.5, 0],
  [1, 1],
  [0, 1],
];
const PLUS: Vertices = [
  [THIRD, 0],
  [1 - THIRD, 0],
  [1 - THIRD, THIRD],
  [1, THIRD],
  [1, 1 - THIRD],
  [1 - THIRD, 1 - THIRD],
  [1 - THIRD, 1],
  [THIRD, 1],
  [THIRD, 1 - THIRD],
  [0, 1 - THIRD],
  [0, THIRD],
  [THIRD, THIRD],
];

/** As fractions of the box's width and height. */
const POLYGONS: ReadonlyMap<string, Vertices> = new Map([
  ["triangle", TRIANGLE],
  ["isoscelesTriangle", TRIANGLE],
  [
    "rtTriangle",
    [
      [0, 0],
      [0, 1],
      [1, 1],
    ],
  ],
  [
    "diamond",
    [
      [0.5, 0],
      [1, 0.5],
      [0.5, 1],
      [0, 0.5],
    ],
  ],
  [
    "parallelogram",
    [
      [0.25, 0],
      [1, 0],
      [0.75, 1],
      [0, 1],
    ],
  ],
  [
    "trapezoid",
    [
      [0.25, 0],
      [0.75, 0],
      [1, 1],
      [0, 1],
    ],
  ],
  ["pentagon", regularPolygon(5)],
  ["heptagon", regularPolygon(7)],
  [
    "hexagon",
    [
      [0.25, 0],
      [0.75, 0],
      [1, 0.5],
      [0.75, 1],
      [0.25, 1],
      [0, 0.5],
    ],
  ],
  [
    "octagon",
    [
      [0.29, 0],
      [0.71, 0],
      [1, 0.29],
      [1, 0.71],
      [0.71, 1],
      [0.29, 1],
      [0, 0.71],
      [0, 0.29],
    ],
  ],
  ["plus", PLUS],
  ["mathPlus", PLUS],
  [
    "rightArrow",
    [
      [0, 0.25],
      [0.6, 0.25],
      [0.6, 0],
      [1, 0.5],
      [0.6, 1],
      [0.6, 0.75],
      [0, 0.75],
    ],
  ],
  [
    "leftArrow",
    [
      [1, 0.25],
      [0.4, 0.25],
      [0.4, 0],
      [0, 0.5],
      [0.4, 1],
      [0.4, 0.75],
      [1, 0.75],
    ],
  ],
  [
    "upArrow",
    [
      [0.25, 1],
      [0.25, 0.4],
      [0, 0.4],
      [0.5, 0],
      [1, 0.4],
      [0.75, 0.4],
      [0.75, 1],
    ],
  ],
  [
    "downArrow",
    [
      [0.25, 0],
      [0.25, 0.6],
      [0, 0.6],
      [0.5, 1],
      [1, 0.6],
      [0.75, 0.6],
      [0.75, 0],
    ],
  ],
]);

const MIN_STAR_POINTS = 3;
const MAX_STAR_POINTS = 64;
/** How far a star's inner corners are from its middle, of the way to its points. */
const INNER_RADII: Readonly<Record<number, number>> = { 3: 0.38, 4: 0.38, 5: 0.38, 6: 0.58, 7: 0.69 };
const INNER_RADIUS = 0.75;

/** The corners of a preset outline in the box, if straight lines make it. */
export function presetVertices(name: string, rect: Rect): SlidePoint[] | undefined {
  const vertices = POLYGONS.get(name) ?? arrowhead(name, rect) ?? star(name);
  // In a box at (10, 20) of 200 by 100, the fractions (0.75, 0) become (160, 20).
  return vertices?.map(([x, y]) => ({ x: rect.x + x * rect.width, y: rect.y + y * rect.height }));
}

/** Its point is as steep in a long box as in a short one. */
function arrowhead(name: string, { width, height }: Rect): Vertices | undefined {
  if (name !== "chevron" && name !== "homePlate") return undefined;
  // A share of the width that comes to half the height: 200 by 100 gives 0.25, which is 50 pixels.
  // In a box higher than wide it stops at half the width, and a box without width must not be
  // divided by.
  const depth = width > 0 ? Math.min(height / 2 / width, 0.5) : 0;
  return [
    [0, 0],
    [1 - depth, 0],
    [1, 0.5],
    [1 - depth, 1],
    [0, 1],
    [depth, 0.5],
  ];
}

function star(name: string): Vertices | undefined {
  const written = /^star(\d+)$/.exec(name)?.[1];
  if (!written) return undefined;
  // Keeps a name like star0 from giving no corners, and a huge number from building a huge list.
  const points = Math.min(Math.max(Number(written), MIN_STAR_POINTS), MAX_STAR_POINTS);
  const inner = INNER_RADII[points] ?? INNER_RADIUS;
  // Points and inner corners take turns. Corner 0 is even, so a point stands at the top.
  return aroundMiddle(points * 2, (corner) => (corner % 2 === 0 ? 1 : inner));
}

/**
 * Runs while POLYGONS is being built, so neither this nor aroundMiddle may read a constant
 * declared below that table.
 */
function regularPolygon(corners: number): Vertices {
  return aroundMiddle(corners, () => 1);
}

/** Corners at even angles, clockwise from the top, drawn out until they touch all sides of the box. */
function aroundMiddle(count: number, radius: (corner: number) => number): Vertices {
  const corners = Array.from({ length: count }, (_, corner) => {
    const angle = (corner / count) * 2 * Math.PI;
    // Sine for x and minus cosine for y put angle 0 at the top, (0, -1), and turn clockwise as y
    // grows downwards.
    return [radius(corner) * Math.sin(angle), -radius(corner) * Math.cos(angle)] as const;
  });
  // The corners of most such shapes don't reach every side of the circle around them. A pentagon
  // spans about -0.95 to 0.95 across and -1 to 0.81 down, so it is moved and stretched to 0 to 1
  // both ways. Its second corner, (0.95, -0.31), becomes about (1, 0.38).
  const [xs, ys] = [corners.map(([x]) => x), corners.map(([, y]) => y)];
  const [left, top] = [Math.min(...xs), Math.min(...ys)];
  const [width, height] = [Math.max(...xs) - left, Math.max(...ys) - top];
  return corners.map(([x, y]) => [(x - left) / width, (y - top) / height]);
}
