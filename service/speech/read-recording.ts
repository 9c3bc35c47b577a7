/** Enough for every pitch of a word, and a sixth of the work. */
const SAMPLE_RATE = 8000;

/** A part of a sound, with one channel. */
export interface Sound {
  readonly sampleRate: number;
  readonly samples: Float32Array;
}

/** A recording can't be taken apart. */
export class UnreadableRecording extends Error {}

/** Loads what takes recordings apart before somebody waits for it. It takes too long for the service's start. */
export async function prepareReading(): Promise<void> {
  await import("mediabunny");
  (await openDecoder(1)).free();
}

/** The sound of what a browser recorded, in pieces. */
export async function* readRecording(bytes: Uint8Array): AsyncGenerator<Sound> {
  const { ALL_FORMATS, BufferSource, EncodedPacketSink, Input } = await import("mediabunny");
  const input = new Input({ formats: ALL_FORMATS, source: new BufferSource(bytes) });
  const track = await input.getPrimaryAudioTrack().catch(() => null);
  if (track?.codec !== "opus") throw new UnreadableRecording("Only recordings with Opus sound can be read.");
  const decoder = await openDecoder(track.numberOfChannels);
  try {
    for await (const { data } of new EncodedPacketSink(track).packets()) {
      const { channelData } = decoder.decodeFrame(data);
      yield { sampleRate: SAMPLE_RATE, samples: channelData[0] ?? new Float32Array() };
    }
  } catch {
    throw new UnreadableRecording("The recording is damaged.");
  } finally {
    decoder.free();
  }
}

async function openDecoder(channels: number) {
  const { OpusDecoder } = await import("opus-decoder");
  const decoder = new OpusDecoder({ sampleRate: SAMPLE_RATE, channels });
  await decoder.ready;
  return decoder;
}

/** The first channel of plain samples with 16 bits each. */
export function readPlainSamples(bytes: Uint8Array, sampleRate: number, channels: number): Sound {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const samples = new Float32Array(Math.floor(bytes.byteLength / 2 / channels));
  for (let index = 0; index < samples.length; index++) {
    samples[index] = view.getInt16(index * channels * 2, true) / 32768;
  }
  return { sampleRate, samples };
}
