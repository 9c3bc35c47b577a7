/** The pixels of one frame, row by row. */
export interface FrameBuffer {
  readonly width: number;
  readonly height: number;
  /** Red, green, blue and alpha of each pixel. */
  readonly bytes: Uint8ClampedArray<ArrayBuffer>;
  /** The same memory, a number for each pixel: a square is written in a quarter of the steps. */
  readonly pixels: Uint32Array<ArrayBuffer>;
}

/** Opaque black, in the byte order of every machine that browsers run on. */
const BLACK = 0xff000000;

export function createFrameBuffer(width: number, height: number): FrameBuffer {
  const bytes = new Uint8ClampedArray(width * height * 4);
  const frame = { width, height, bytes, pixels: new Uint32Array(bytes.buffer) };
  clearFrame(frame);
  return frame;
}

export function clearFrame({ pixels }: FrameBuffer): void {
  pixels.fill(BLACK);
}

/** Alpha stays as it is: all pixels are opaque. */
export function fillSquare(
  { width, height, pixels }: FrameBuffer,
  x: number,
  y: number,
  size: number,
  red: number,
  green: number,
  blue: number,
): void {
  const left = Math.trunc(x);
  const top = Math.trunc(y);
  const right = Math.min(width, left + size);
  const bottom = Math.min(height, top + size);
  const color = BLACK | red | (green << 8) | (blue << 16);
  const firstColumn = Math.max(0, left);
  for (let row = Math.max(0, top); row < bottom; row++) {
    const end = row * width + right;
    for (let pixel = row * width + firstColumn; pixel < end; pixel++) pixels[pixel] = color;
  }
}

/** Lays a colour over a pixel. An alpha of 255 replaces what was there. */
export function blendPixel(
  { width, height, bytes }: FrameBuffer,
  x: number,
  y: number,
  red: number,
  green: number,
  blue: number,
  alpha: number,
): void {
  const column = Math.trunc(x);
  const row = Math.trunc(y);
  if (column < 0 || row < 0 || column >= width || row >= height) return;
  const share = alpha / 255;
  const first = (row * width + column) * 4;
  bytes[first] = Math.trunc((bytes[first] ?? 0) * (1 - share) + red * share);
  bytes[first + 1] = Math.trunc((bytes[first + 1] ?? 0) * (1 - share) + green * share);
  bytes[first + 2] = Math.trunc((bytes[first + 2] ?? 0) * (1 - share) + blue * share);
}
