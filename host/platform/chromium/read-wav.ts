/**
 * Decodes a WAV file into its samples, sample rate and channel count. The reader checks the file's
 * header, then walks from chunk to chunk: the format chunk has to come first, since a data chunk
 * met before it is skipped, and the first data chunk after it ends the walk. Samples in another
 * format, or none at all, lead to an error.
 */
export interface Wav {
  /** Those of several channels alternate. */
  readonly samples: Int16Array;
  readonly sampleRate: number;
  readonly channelsCount: number;
}

const PLAIN_SAMPLES = 1;
const RIFF_HEADER_BYTES = 12;
const CHUNK_HEADER_BYTES = 8;
const FORMAT_BYTES = 16;

/** Reads a WAV file of 16-bit samples. Throws when it is anything else. */
export function readWav(file: Uint8Array): Wav {
  // The bytes may be a view into a larger buffer, so its offset and length have to be passed on.
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  const nameAt = (place: number) => String.fromCharCode(...file.subarray(place, place + 4));
  if (nameAt(0) !== "RIFF" || nameAt(8) !== "WAVE") throw new Error("The sound isn't a WAV file.");

  let format: { readonly sampleRate: number; readonly channelsCount: number } | undefined;
  for (let place = RIFF_HEADER_BYTES; place + CHUNK_HEADER_BYTES <= file.length; ) {
    const content = place + CHUNK_HEADER_BYTES;
    // A file whose writer was interrupted holds less than it says.
    const length = Math.min(view.getUint32(place + 4, true), file.length - content);
    // The length check keeps the reads below, up to 16 bytes in, inside the chunk.
    if (nameAt(place) === "fmt " && length >= FORMAT_BYTES) {
      const isPlain = view.getUint16(content, true) === PLAIN_SAMPLES;
      if (!isPlain || view.getUint16(content + 14, true) !== 16) break;
      format = {
        channelsCount: view.getUint16(content + 2, true),
        sampleRate: view.getUint32(content + 4, true),
      };
    }
    if (nameAt(place) === "data" && format) {
      const { channelsCount, sampleRate } = format;
      // Counts whole frames only: 10 bytes of stereo give 2 frames, and the last 2 bytes are
      // dropped. No channels gives 0 rather than a division by zero.
      const frames = channelsCount && Math.floor(length / 2 / channelsCount);
      if (!frames || !sampleRate) break;
      const samples = new Int16Array(frames * channelsCount);
      for (let index = 0; index < samples.length; index++) {
        // WAV stores the low byte first, whatever the machine's own order is.
        samples[index] = view.getInt16(content + index * 2, true);
      }
      return { samples, ...format };
    }
    // Each begins at an even place.
    place = content + length + (length % 2);
  }
  throw new Error("The WAV file holds no 16-bit samples.");
}
