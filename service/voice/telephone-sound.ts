/** Every browser can speak to us so, without a decoder: one byte a sample, quiet sounds finer than loud ones. */
export const TELEPHONE_RATE = 8000;

const BIAS = 132;
const LOUDEST = 32_635;

const SAMPLES = Float32Array.from({ length: 256 }, (_, code) => {
  const bits = ~code & 0xff;
  const size = ((((bits & 0x0f) << 3) + BIAS) << ((bits >> 4) & 7)) - BIAS;
  return (bits & 0x80 ? -size : size) / 32_768;
});

export function readTelephoneSound(bytes: Uint8Array): Float32Array {
  return Float32Array.from(bytes, (code) => SAMPLES[code] ?? 0);
}

export function writeTelephoneSound(samples: Float32Array): Buffer {
  return Buffer.from(Uint8Array.from(samples, encode));
}

function encode(sample: number): number {
  const size = Math.min(LOUDEST, Math.abs(Math.round(sample * 32_768))) + BIAS;
  const exponent = 24 - Math.clz32(size);
  const bits = (sample < 0 ? 0x80 : 0) | (exponent << 4) | ((size >> (exponent + 3)) & 0x0f);
  return ~bits & 0xff;
}
