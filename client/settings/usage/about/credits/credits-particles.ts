import { logoGradientColor, paletteColor, type Rgb } from "./credits-colors";
import { type CreditsLayout, contentCentre } from "./credits-layout";
import type { Point } from "./logo-points";

/** One cell in so many gathers on the logo. */
const ORBITER_RATIO = 22;

/** A square that moves. Lengths are pixels of the drawing, angles radians; what is true or false is 1 or 0. */
const INITIAL = {
  x: 0,
  y: 0,
  vx: 0,
  vy: 0,
  startX: 0,
  startY: 0,
  /** Its point on the logo. */
  targetX: 0,
  targetY: 0,
  /** Its point in the text, on the page that scrolls. */
  creditsTargetX: 0,
  creditsTargetY: 0,
  /** The line that it helps to write; −1 for none. */
  creditsLineIndex: -1,
  /** Its way to that point is a curve. */
  creditsBezierStartX: 0,
  creditsBezierStartY: 0,
  creditsBezierControlX: 0,
  creditsBezierControlY: 0,
  creditsBezierProgress: 1,
  gravityMult: 1,
  orbitAngle: 0,
  /** For each sixtieth of a second. */
  orbitSpeed: 0,
  orbitRadius: 0,
  /** Seconds between coming loose and leaving for the logo. */
  logoTransitionDelay: 0,
  targetOrbitAngle: 0,
  colorR: 0,
  colorG: 0,
  colorB: 0,
  originalColorR: 0,
  originalColorG: 0,
  originalColorB: 0,
  logoColorR: 0,
  logoColorG: 0,
  logoColorB: 0,
  /** From 0, the colour it began with, to 1, that on the logo. */
  colorTransition: 0,
  mouseColorShift: 0,
  size: 1,
  active: 1,
  willOrbit: 0,
  /** Ticks until it comes loose. */
  startDelay: 0,
  isFloating: 0,
  floatPhase: 0,
  /** Seconds into the show. */
  inactiveSince: 0,
};

export type CreditsParticle = typeof INITIAL;

/** All particles, with an array for each field: a frame moves tens of thousands of them. Orbiters come first. */
export type CreditsParticles = { readonly count: number } & {
  readonly [Field in keyof CreditsParticle]: Float32Array<ArrayBuffer>;
};

interface Scene {
  readonly layout: CreditsLayout;
  readonly logoPoints: readonly Point[];
  readonly random: () => number;
}

/** Every cell of the picture becomes a particle. The bright ones near the middle tend to become orbiters. */
export function particlesFromPicture(bytes: Uint8ClampedArray, scene: Scene): CreditsParticles {
  const { layout, random } = scene;
  const { canvasWidth, canvasHeight, chunkSize } = layout;
  const columns = Math.ceil(canvasWidth / chunkSize);
  const count = columns * Math.ceil(canvasHeight / chunkSize);
  const centre = contentCentre(layout);
  const farthest = distanceBetween(0, 0, centre);

  const colors = new Uint8Array(count * 3);
  const scores = new Float64Array(count);
  for (let cell = 0; cell < count; cell++) {
    const x = (cell % columns) * chunkSize;
    const y = Math.floor(cell / columns) * chunkSize;
    const [red, green, blue] = averageColor(bytes, layout, x, y);
    colors.set([red, green, blue], cell * 3);
    const brightness = 1 + ((0.299 * red + 0.587 * green + 0.114 * blue) / 255) * 3;
    const nearness = 1 - Math.min(1, distanceBetween(x, y, centre) / farthest);
    scores[cell] = brightness * (1 + nearness * 4) * (0.5 + random());
  }

  const particles = createParticles(count);
  const orbiters = highestScores(scores, Math.floor(count / ORBITER_RATIO));
  // The others follow as they stand in the picture: what is drawn side by side lies side by side in memory.
  const isOrbiter = new Uint8Array(count);
  for (const cell of orbiters) isOrbiter[cell] = 1;
  const others = Array.from(scores.keys()).filter((cell) => isOrbiter[cell] === 0);
  [...orbiters, ...others].forEach((cell, index) => {
    const row = Math.floor(cell / columns);
    const color: Rgb = [colors[cell * 3] ?? 0, colors[cell * 3 + 1] ?? 0, colors[cell * 3 + 2] ?? 0];
    placeParticle(particles, index, scene, (cell % columns) * chunkSize, row * chunkSize, color);
    if (index < orbiters.length) sendToLogo(particles, index, scene);
    else particles.startDelay[index] = row * 0.3 + random() * 8;
  });
  return particles;
}

/** The cells of the highest scores, the best first. */
function highestScores(scores: Float64Array, count: number): number[] {
  const least = scores.toSorted()[scores.length - count] ?? Number.POSITIVE_INFINITY;
  const cells = Array.from(scores.keys()).filter((cell) => (scores[cell] ?? 0) >= least);
  return cells.sort((a, b) => (scores[b] ?? 0) - (scores[a] ?? 0));
}

/** Without a picture only the orbiters are there, in colours of their own. */
export function scatteredParticles(scene: Scene): CreditsParticles {
  const { layout, random } = scene;
  const { canvasWidth, canvasHeight, chunkSize } = layout;
  const corners: Point[] = [];
  for (let y = 0; y < canvasHeight; y += chunkSize) {
    for (let x = 0; x < canvasWidth; x += chunkSize) {
      if (random() < 1 / ORBITER_RATIO) corners.push({ x, y });
    }
  }
  const particles = createParticles(corners.length);
  corners.forEach(({ x, y }, index) => {
    placeParticle(particles, index, scene, x, y, paletteColor(random()));
    sendToLogo(particles, index, scene);
  });
  return particles;
}

function createParticles(count: number): CreditsParticles {
  const fields = Object.entries(INITIAL).map(([field, value]) => [
    field,
    new Float32Array(count).fill(value),
  ]);
  // Its keys are those of a particle.
  return { count, ...(Object.fromEntries(fields) as Omit<CreditsParticles, "count">) };
}

function placeParticle(
  particles: CreditsParticles,
  index: number,
  { layout, random }: Scene,
  x: number,
  y: number,
  [red, green, blue]: Rgb,
): void {
  const centre = contentCentre(layout);
  const distance = distanceBetween(x, y, centre);
  particles.x[index] = particles.startX[index] = x;
  particles.y[index] = particles.startY[index] = y;
  particles.gravityMult[index] = 0.85 + random() * 0.3;
  particles.orbitAngle[index] = Math.atan2(y - centre.y, x - centre.x);
  particles.orbitSpeed[index] = (0.004 + random() * 0.006) * (random() > 0.5 ? 1 : -1);
  particles.orbitRadius[index] = 15 + random() * 35;
  particles.logoTransitionDelay[index] =
    0.6 + (1 - distance / (0.7 * layout.contentWidth)) * 0.8 + random() * 0.2;
  particles.targetOrbitAngle[index] = random() * 2 * Math.PI;
  particles.colorR[index] = particles.originalColorR[index] = particles.logoColorR[index] = red;
  particles.colorG[index] = particles.originalColorG[index] = particles.logoColorG[index] = green;
  particles.colorB[index] = particles.originalColorB[index] = particles.logoColorB[index] = blue;
  particles.size[index] = layout.chunkSize + 1;
  particles.floatPhase[index] = random() * 2 * Math.PI;
}

/** Orbiters share the logo's points in turn. */
function sendToLogo(particles: CreditsParticles, index: number, { layout, logoPoints, random }: Scene): void {
  const target = logoPoints[index % logoPoints.length] ?? contentCentre(layout);
  const { contentX, contentY, contentWidth, contentHeight } = layout;
  const [red, green, blue] = logoGradientColor(
    target.x - contentX,
    target.y - contentY,
    contentWidth,
    contentHeight,
  );
  particles.willOrbit[index] = 1;
  particles.targetX[index] = target.x;
  particles.targetY[index] = target.y;
  particles.logoColorR[index] = red;
  particles.logoColorG[index] = green;
  particles.logoColorB[index] = blue;
  particles.startDelay[index] = random() * 3;
}

/** Of the cell's pixels that lie inside the picture. */
function averageColor(
  bytes: Uint8ClampedArray,
  { canvasWidth, canvasHeight, chunkSize }: CreditsLayout,
  x: number,
  y: number,
): Rgb {
  const right = Math.min(canvasWidth, x + chunkSize);
  const bottom = Math.min(canvasHeight, y + chunkSize);
  let [red, green, blue] = [0, 0, 0];
  for (let row = y; row < bottom; row++) {
    for (let first = (row * canvasWidth + x) * 4; first < (row * canvasWidth + right) * 4; first += 4) {
      red += bytes[first] ?? 0;
      green += bytes[first + 1] ?? 0;
      blue += bytes[first + 2] ?? 0;
    }
  }
  const pixels = (right - x) * (bottom - y);
  return [Math.trunc(red / pixels), Math.trunc(green / pixels), Math.trunc(blue / pixels)];
}

/** Asked for every cell, where `Math.hypot` is several times slower. */
function distanceBetween(x: number, y: number, point: Point): number {
  return Math.sqrt((x - point.x) ** 2 + (y - point.y) ** 2);
}
