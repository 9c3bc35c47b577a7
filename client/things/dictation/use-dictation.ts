/*
 * Runs one dictation at a time from idle through recording to transcribing. The recorder and the
 * abort controller live in refs, because the asynchronous steps must see the present value and not
 * that of their render. The controller stands for one dictation: once the microphone or the
 * transcript arrives, its signal tells whether anybody still waits for it. Cancelling is also the
 * common way back to idle after success, failure and unmounting.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { notifyComposerInteraction } from "@/client/core/ui/composer-interaction";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { lateModule } from "@/client/kit/late-module";
import { type MicrophoneRecording, recordMicrophone, stopTracks } from "./microphone-recording";

const transcription = lateModule(() => import("./transcribe-dictation"));

type DictationStatus = "idle" | "recording" | "transcribing";

const LEVELS = 50;
const FRAMES_PER_LEVEL = 3;
const CLOCK_MS = 250;
const SILENCE: readonly number[] = Array.from({ length: LEVELS }, () => 0);

interface DictationOptions {
  /** Words that are likely to be heard. */
  readonly keyterms?: readonly string[] | undefined;
  /** Gets the words wherever the dictation was ended. */
  readonly onTranscript?: (text: string) => void;
}

/** Records what is said and has it written down. What is cancelled, or whose view has gone, reaches nobody. */
export function useDictation({ keyterms = [], onTranscript }: DictationOptions) {
  const { features } = useFeaturesConfig();
  const [status, setStatus] = useState<DictationStatus>("idle");
  const [waveform, setWaveform] = useState(SILENCE);
  const [recordingElapsedSeconds, setElapsed] = useState(0);
  const recording = useRef<MicrophoneRecording>(undefined);
  /** Of the present dictation, from the wish for a microphone to the transcript. */
  const current = useRef<AbortController>(undefined);
  const tell = useEffectEvent((text: string) => onTranscript?.(text));

  const cancelDictation = () => {
    // Must be checked before the ref is cleared: the interaction is reported as over only if a
    // dictation was under way, so cancelling while idle reports nothing.
    if (current.current) notifyComposerInteraction(false);
    current.current?.abort();
    current.current = undefined;
    recording.current?.cancel();
    recording.current = undefined;
    setStatus("idle");
    setWaveform(SILENCE);
  };
  const cancelWithView = useEffectEvent(cancelDictation);
  useEffect(() => () => cancelWithView(), []);

  useEffect(() => {
    if (status !== "recording") return undefined;
    const start = performance.now();
    let frames = 0;
    let frame = requestAnimationFrame(function look() {
      frame = requestAnimationFrame(look);
      frames += 1;
      // Takes a level on every third frame. At 60 frames a second that makes 20 levels a second,
      // so the 50 in the waveform cover the last 2.5 seconds.
      if (frames % FRAMES_PER_LEVEL !== 0) return;
      const level = recording.current?.level() ?? 0;
      setWaveform((levels) => [...levels.slice(1), level]);
    });
    // Computed from the start time and not by counting ticks, so late timers add up to no error.
    const clock = setInterval(() => setElapsed(Math.floor((performance.now() - start) / 1000)), CLOCK_MS);
    return () => {
      cancelAnimationFrame(frame);
      clearInterval(clock);
      setElapsed(0);
    };
  }, [status]);

  const stopAndTranscribe = async (): Promise<string | undefined> => {
    const running = recording.current;
    const dictation = current.current;
    if (!running || !dictation) return undefined;
    // Emptied before the first wait, so that a second call returns at the check above and a cancel
    // doesn't reach for a recorder that is already being stopped.
    recording.current = undefined;
    setStatus("transcribing");
    try {
      const audio = await running.stop();
      const { transcribeDictation } = await transcription.load();
      const transcript = await transcribeDictation(await audio.arrayBuffer(), {
        useEuEndpoint: features.deepgram_eu_endpoint ?? false,
        mimeType: audio.type,
        keyterms,
        signal: dictation.signal,
      });
      // A recording without words ends quietly, with neither a callback nor a toast.
      if (dictation.signal.aborted || transcript === "") return undefined;
      tell(transcript);
      return transcript;
    } catch (error) {
      if (dictation.signal.aborted) return undefined;
      appBridge.logger.error("Dictation: transcription failed", { error });
      showErrorToast(error, "Transcription failed. Please try again.");
      return undefined;
    } finally {
      // Another dictation may have begun meanwhile and put its own controller in the ref. The
      // comparison keeps the end of this one from cancelling it.
      if (current.current === dictation) cancelDictation();
    }
  };

  /** Answers whether it records or did so, and nothing when it was cancelled meanwhile. */
  const toggleDictation = async (): Promise<boolean | undefined> => {
    if (status === "transcribing") return false;
    if (status === "recording") {
      await stopAndTranscribe();
      return true;
    }
    // While the microphone is being asked for, the status is still idle, so a second call lands
    // here and replaces the first request.
    current.current?.abort();
    const dictation = new AbortController();
    current.current = dictation;
    // The system may ask for the microphone in a window of its own.
    notifyComposerInteraction(true);
    let stream: MediaStream | undefined;
    try {
      stream = await navigator.mediaDevices.getUserMedia({ audio: true });
      // The microphone was granted after a cancel. No recording owns the stream yet, so its tracks
      // must be stopped here or the microphone would stay open.
      if (dictation.signal.aborted) {
        stopTracks(stream);
        return undefined;
      }
      recording.current = recordMicrophone(stream);
      // Loads the module while the user speaks, which shortens the wait afterwards. A failure is
      // ignored here, because stopAndTranscribe calls load itself and reports what that throws.
      transcription.load().catch(() => {});
      setStatus("recording");
      return true;
    } catch (error) {
      // Setting up the recorder can fail after the stream was opened, and nothing else would stop
      // its tracks then.
      if (stream) stopTracks(stream);
      if (dictation.signal.aborted) return undefined;
      cancelDictation();
      appBridge.logger.error("Dictation: microphone access failed", { error });
      showErrorToast(error, "Microphone access failed. Check your permissions.");
      return false;
    }
  };

  return {
    status,
    toggleDictation,
    cancelDictation,
    stopAndTranscribe,
    waveform,
    recordingElapsedSeconds,
  };
}
