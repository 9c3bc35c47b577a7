/*
 * Checks the arithmetic behind the credits, from the box they are shown in down to single bytes of
 * a frame, mostly with inputs small enough to work out by hand. The longest test puts the parts
 * together: layout, particles, text, pointer and frame buffer go into one show, which is then run
 * through 110 seconds. Times are passed to each frame as numbers, so nothing waits for a real
 * clock. Random numbers are held still where exact logo points are expected, while the show and
 * the scattered particles run on Math.random.
 */
import { expect, test } from "vitest";
import { logoGradientColor, paletteColor } from "./credits-colors";
import { creditsLayoutFor } from "./credits-layout";
import { creditsLines } from "./credits-lines";
import { particlesFromPicture, scatteredParticles } from "./credits-particles";
import { CreditsShow } from "./credits-show";
import { layOutText } from "./credits-text";
import { blendPixel, createFrameBuffer, fillSquare } from "./frame-buffer";
import { logoPoints, parseLogoSvg, sampleSvgPath } from "./logo-points";
import { pixelTextPoints } from "./pixel-font";

const FRAMES_A_SECOND = 30;

// At 2560 × 1440 the canvas is 1920 × 1080, so the box is 1080 × 4 / 3 = 1440 wide and starts at
// (1920 - 1440) / 2 = 240. At 400 × 800 the width sets the limit: the box is 300 high and starts
// at (800 - 300) / 2 = 250.
test.each([
  [
    1024,
    768,
    { canvasWidth: 1024, contentX: 0, contentY: 0, contentWidth: 1024, contentHeight: 768, chunkSize: 4 },
  ],
  [2560, 1440, { canvasWidth: 1920, canvasHeight: 1080, contentX: 240, contentWidth: 1440, chunkSize: 5 }],
  [800, 500, { contentX: 200 / 3, contentWidth: 2000 / 3, contentHeight: 500, chunkSize: 3 }],
  [400, 800, { contentX: 0, contentY: 250, contentWidth: 400, contentHeight: 300, chunkSize: 3 }],
])("a window of %i × %i holds a box of 4 : 3", (width, height, expected) => {
  const layout = creditsLayoutFor(width, height);
  // Only the fields that a row names are compared, and closely rather than exactly, since thirds
  // such as 200 / 3 have no exact binary form.
  for (const [field, value] of Object.entries(expected)) {
    expect(layout[field as keyof typeof layout], field).toBeCloseTo(value);
  }
});

test("a character that the font lacks leaves its place empty", () => {
  const points = pixelTextPoints("ß-", 10, 0, 5, 7);
  // The dash still begins 7 to the right of 10, so its first dot is at 17.5: the unknown character
  // adds no points but keeps its width.
  expect(points.map(({ x, y }) => [x, y])).toEqual([0, 1, 2, 3, 4].map((dot) => [10 + 7 + dot + 0.5, 3.5]));
});

test("the logo's lines are followed back to where each part began", () => {
  const { paths, viewBoxSize } = parseLogoSvg(
    '<svg viewBox="0 0 20 20"><path fill="red" d="M2 2H6V4L2,4ZC2 2 4 4 4 4"/><path d="M1 1"></path></svg>',
  );
  expect([paths.length, viewBoxSize, parseLogoSvg("<svg></svg>").viewBoxSize]).toEqual([2, 20, 78]);
  // With one step a line adds just its end. Z adds nothing but moves back to 2, 2, and the curve
  // then gives both its ends, which is why 2, 2 comes a second time.
  expect(sampleSvgPath(paths[0] ?? "", 1)).toEqual(
    [
      [2, 2],
      [6, 2],
      [6, 4],
      [2, 4],
      [2, 2],
      [4, 4],
    ].map(([x, y]) => ({ x, y })),
  );
  // Half the view box is 10, so 0 lands at 100 - 10 × 50 / 10 = 50 and 20 at 150. A random number
  // of 0.5 shifts nothing, so the filling point equals the outline point.
  const points = logoPoints({ paths: ["M0 20"], viewBoxSize: 20 }, { x: 100, y: 100 }, 50, () => 0.5);
  expect(points).toEqual([
    { x: 50, y: 150 },
    { x: 50, y: 150 },
  ]);
});

test("colours stay on the palette at its ends", () => {
  expect([logoGradientColor(0, 0, 4, 3), paletteColor(0), paletteColor(-0.25), paletteColor(1.125)]).toEqual([
    [255, 0, 200],
    [255, 0, 200],
    [0, 180, 255],
    [207, 16, 220],
  ]);
});

test("what reaches over the edge of a frame doesn't come in on the other side", () => {
  const frame = createFrameBuffer(4, 3);
  // Gives the indices of the pixels that are no longer opaque black. Rows follow each other
  // without a gap, so column 4 of row 1 would be index 8, the start of row 2.
  const lit = () => [...frame.pixels].flatMap((pixel, index) => (pixel === 0xff000000 ? [] : index));
  for (const [x, y] of [
    [-3, 0],
    [4, 1],
    [0, 3],
    [0, -3],
  ] as const)
    fillSquare(frame, x, y, 3, 255, 0, 0);
  blendPixel(frame, 4, 0, 255, 0, 0, 255);
  expect(lit()).toEqual([]);
  // The corner is cut to 3, -1, so the square covers only column 3 of rows 0 and 1: indices 3 and
  // 7. The blend has a share of 51 / 255 = 0.2, which turns 100, 200, 50 over black into 20, 40,
  // 10.
  fillSquare(frame, 3.9, -1.2, 3, 255, 0, 0);
  blendPixel(frame, 0, 2, 100, 200, 50, 51);
  expect([lit(), [...frame.bytes.slice(32, 36)]]).toEqual([
    [3, 7, 8],
    [20, 40, 10, 255],
  ]);
});

test("the picture melts, the credits roll to their end, and the picture comes back as it was", () => {
  expect(creditsLines).toHaveLength(91);
  const layout = creditsLayoutFor(160, 120);
  const frame = createFrameBuffer(160, 120);
  const picture = new Uint8ClampedArray(frame.bytes.length).map((_, index) => (index * 31) % 256);
  const scene = { layout, logoPoints: [{ x: 80, y: 60 }], random: Math.random };
  const particles = particlesFromPicture(picture, scene);
  const pointer = { x: -1000, y: -1000, clicked: false };
  const show = new CreditsShow({ particles, layout, frame, text: layOutText(creditsLines, layout), pointer });

  show.drawFrame(0);
  // A copy is needed, because the show goes on drawing into the same memory.
  const first = frame.pixels.slice();
  // The pointer is changed in place, since the show holds this very object. The frame that handles
  // a click also sets clicked back to false.
  Object.assign(pointer, { x: 80, y: 60, clicked: true });
  show.drawFrame(1);
  expect(pointer.clicked).toBe(false);
  // Away from the window, or it would push squares on their way home.
  Object.assign(pointer, { x: -1000, y: -1000 });

  let [secondsMelted, isWholeAgain] = [0, false];
  for (let count = 1; count <= 110 * FRAMES_A_SECOND; count++) {
    show.drawFrame((count * 1000) / FRAMES_A_SECOND);
    // Counting particles and comparing 19,200 pixels is done once for each second of the show, not
    // for each frame.
    if (count % FRAMES_A_SECOND !== 0) continue;
    const active = particles.active.reduce((sum, isActive) => sum + isActive, 0);
    if (active === Math.floor(particles.count / 22)) secondsMelted++;
    const same = frame.pixels.filter((pixel, index) => pixel === first[index]).length;
    // Stays true once reached. It takes more than 60 counted seconds with exactly one particle in
    // 22 active, so the untouched picture at the beginning can't pass for the one that comes back.
    isWholeAgain ||= secondsMelted > 60 && same > first.length * 0.99;
  }
  expect(isWholeAgain).toBe(true);
});

test("without a picture about one cell in 22 is there, each on its way to the logo", () => {
  const layout = creditsLayoutFor(800, 600);
  const { count, willOrbit } = scatteredParticles({
    layout,
    logoPoints: [{ x: 1, y: 2 }],
    random: Math.random,
  });
  // 30,000 / 22 is about 1364, so any count from 1064 to 1663 passes.
  expect(Math.abs(count - 30_000 / 22)).toBeLessThan(300);
  expect(willOrbit.every((isOrbiter) => isOrbiter === 1)).toBe(true);
});
