/*
 * Opens the microphone and the system's sound, turns both into 16-bit mono chunks and sends them
 * to the host, along with whether headphones are in use. Whatever gets opened hands its clean-up
 * to keep, and one shared flag, isOver, decides whether that is stored or run at once. The end
 * comes from the caller or from fail, and both go through the same function.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import { hasHeadphones } from "./headphones";
import { toPcmSamples } from "./pcm-samples";

/** The host's echo canceller takes nothing else. */
const SAMPLE_RATE_HZ = 16_000;
/**
 * At 16,000 frames a second, one buffer holds 256 ms of sound. Script processors take powers of
 * two from 256 to 16,384 here.
 */
const BUFFER_FRAMES = 4096;

/** Sends the host what the microphone hears and what the machine plays, until the function that it gives is called. */
export function captureSound(): () => void {
  const cleanUps: (() => void)[] = [];
  let isOver = false;
  const end = () => {
    // Set before the clean-ups run, so that late arrivals are closed as well. Emptying the list
    // makes a second call harmless.
    isOver = true;
    for (const cleanUp of cleanUps.splice(0)) cleanUp();
  };
  /** What arrives after the end is closed at once. */
  const keep = (cleanUp: () => void) => {
    if (isOver) cleanUp();
    else cleanUps.push(cleanUp);
  };
  const fail = (error: unknown) => {
    // The first failure ends the capture, so later ones, and those after a normal end, aren't
    // reported.
    if (isOver) return;
    end();
    appBridge.logger.error("Capturing sound failed", { error });
    appBridge.send("windows-audio-capture-error", { error: messageOf(error) });
  };

  const start = async () => {
    // When one of the two fails, the other may still be opening; its stream then reaches keep
    // after the end and is stopped.
    const [microphone, system] = await Promise.all([openMicrophone(keep), openSystemSound(keep)]);
    if (isOver) return;
    keep(reportHeadphones());
    keep(sendSound(microphone, "microphone", fail));
    keep(sendSound(system, "system", fail));
  };
  start().catch(fail);
  return end;
}

type Keep = (cleanUp: () => void) => void;

async function openMicrophone(keep: Keep): Promise<MediaStream> {
  const stream = await navigator.mediaDevices.getUserMedia({
    audio: { echoCancellation: true, noiseSuppression: true, autoGainControl: true },
  });
  keep(() => stopTracks(stream.getTracks()));
  return stream;
}

async function openSystemSound(keep: Keep): Promise<MediaStream> {
  // Sound alone can't be asked for.
  const stream = await navigator.mediaDevices.getDisplayMedia({ audio: true, video: true });
  // Registered before the check for audio, so a stream without sound is also stopped when the
  // error below leads to fail.
  keep(() => stopTracks(stream.getTracks()));
  stopTracks(stream.getVideoTracks());
  if (stream.getAudioTracks().length === 0) {
    throw new Error("No system audio track found from display capture");
  }
  return stream;
}

function stopTracks(tracks: readonly MediaStreamTrack[]): void {
  for (const track of tracks) track.stop();
}

function reportHeadphones(): () => void {
  const report = () =>
    void hasHeadphones().then((headphonesConnected) =>
      appBridge.send("windows-audio-output-state", { headphonesConnected }),
    );
  report();
  navigator.mediaDevices.addEventListener("devicechange", report);
  return () => navigator.mediaDevices.removeEventListener("devicechange", report);
}

function sendSound(stream: MediaStream, source: AudioSource, fail: (error: unknown) => void): () => void {
  const context = new AudioContext({ sampleRate: SAMPLE_RATE_HZ });
  context.resume().catch(fail);
  const input = context.createMediaStreamSource(stream);
  const processor = context.createScriptProcessor(BUFFER_FRAMES, input.channelCount, 1);
  processor.onaudioprocess = ({ inputBuffer }) => {
    // The callback runs long after start has settled, so its errors would miss the catch there and
    // have to reach fail from here.
    try {
      const count = Math.max(1, inputBuffer.numberOfChannels);
      const channels = Array.from({ length: count }, (_, channel) => inputBuffer.getChannelData(channel));
      const chunk = new Uint8Array(toPcmSamples(channels).buffer);
      if (chunk.length === 0) return;
      const { sampleRate } = inputBuffer;
      appBridge.send("windows-audio-capture-chunk", { chunk, sampleRate, channelsCount: 1, source });
    } catch (error) {
      fail(error);
    }
  };
  input.connect(processor);
  // A processor that leads nowhere is never asked for sound.
  processor.connect(context.destination);
  // The handler goes first, so no chunk is sent while the nodes are taken apart.
  return () => {
    processor.onaudioprocess = null;
    processor.disconnect();
    input.disconnect();
    context.close().catch((error) => appBridge.logger.warn("Closing a captured sound failed", { error }));
  };
}

function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}
