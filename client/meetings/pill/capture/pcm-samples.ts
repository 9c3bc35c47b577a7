const LOWEST = 32_768;
const HIGHEST = 32_767;

/** One channel of 16-bit samples: the mean of all channels, as long as the shortest. */
export function toPcmSamples(channels: readonly Float32Array[]): Int16Array<ArrayBuffer> {
  const length = Math.min(...channels.map((channel) => channel.length));
  const samples = new Int16Array(length);
  for (let index = 0; index < length; index++) {
    let sum = 0;
    for (const channel of channels) sum += channel[index] ?? 0;
    const mean = Math.max(-1, Math.min(1, sum / channels.length));
    samples[index] = Math.round(mean * (mean < 0 ? LOWEST : HIGHEST));
  }
  return samples;
}
