export type Rgb = readonly [red: number, green: number, blue: number];

const PALETTE = [
  [255, 0, 200],
  [160, 32, 240],
  [80, 80, 255],
  [0, 180, 255],
] as const satisfies readonly Rgb[];

/** The palette along the diagonal of a box, at an offset from its corner. */
export function logoGradientColor(dx: number, dy: number, width: number, height: number): Rgb {
  const place = ((dx / width + dy / height) / 2) * (PALETTE.length - 1);
  return between(Math.min(PALETTE.length - 2, Math.floor(place)), place - Math.floor(place));
}

/** The palette as a ring, once around from 0 to 1. */
export function paletteColor(u: number): Rgb {
  const place = (u - Math.floor(u)) * PALETTE.length;
  return between(Math.floor(place), place - Math.floor(place));
}

function between(index: number, fraction: number): Rgb {
  const from = colorAt(index);
  const to = colorAt(index + 1);
  const channel = (c: 0 | 1 | 2) => Math.trunc(from[c] + (to[c] - from[c]) * fraction);
  return [channel(0), channel(1), channel(2)];
}

function colorAt(index: number): Rgb {
  return PALETTE[((index % PALETTE.length) + PALETTE.length) % PALETTE.length] ?? PALETTE[0];
}
