import { appBridge } from "@/client/core/bridge/app-bridge";

const MEDIA_TYPES: readonly string[] = ["audio/webm;codecs=opus", "audio/webm", "audio/mp4"];
const DEFAULT_TYPE = "audio/webm";
const WINDOW_SAMPLES = 256;
const GAIN = 10;

/** What the microphone hears, kept until it is stopped. */
export interface MicrophoneRecording {
  /** How loud it is now, from 0 to 1. */
  level(): number;
  /** Ends the recording and gives it whole. */
  stop(): Promise<Blob>;
  /** Ends the recording and drops it. */
  cancel(): void;
}

/** Records from an open microphone, whose tracks end with the recording. */
export function recordMicrophone(stream: MediaStream): MicrophoneRecording {
  const mimeType = MEDIA_TYPES.find((type) => MediaRecorder.isTypeSupported(type));
  const recorder = new MediaRecorder(stream, mimeType ? { mimeType } : {});
  const chunks: Blob[] = [];
  recorder.ondataavailable = ({ data }) => {
    if (data.size > 0) chunks.push(data);
  };

  const analysis = new AudioContext();
  const analyser = analysis.createAnalyser();
  analyser.fftSize = WINDOW_SAMPLES;
  analysis.createMediaStreamSource(stream).connect(analyser);
  const samples = new Uint8Array(WINDOW_SAMPLES);

  recorder.start();
  const end = () => {
    if (recorder.state !== "inactive") recorder.stop();
    stopTracks(stream);
    if (analysis.state === "closed") return;
    analysis.close().catch((error) => {
      appBridge.logger.error("Dictation: audio context cleanup failed", { error });
    });
  };
  return {
    level() {
      analyser.getByteTimeDomainData(samples);
      const power = samples.reduce((sum, byte) => sum + ((byte - 128) / 128) ** 2, 0);
      return Math.min(1, Math.sqrt(power / samples.length) * GAIN);
    },
    stop: () =>
      new Promise((resolve) => {
        // The last piece comes before this event.
        recorder.onstop = () => resolve(new Blob(chunks, { type: recorder.mimeType || DEFAULT_TYPE }));
        end();
      }),
    cancel() {
      recorder.ondataavailable = null;
      end();
    },
  };
}

export function stopTracks(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}
