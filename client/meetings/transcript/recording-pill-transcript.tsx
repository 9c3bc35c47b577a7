/*
 * Loads one canvas's transcript and shares it through a context with whatever is drawn inside the
 * provider. The provider goes on polling for new lines, and the hook hands the current ones to its
 * readers.
 */
import { createContext, type ReactNode, use } from "react";
import type { TranscriptItem } from "@/api/types";
import { useTranscriptItems } from "./live/use-transcript-items";

interface RecordingPillTranscript {
  readonly transcriptItems: readonly TranscriptItem[];
}

/**
 * Null stands for no provider, which differs from a transcript that has no lines yet.
 */
const RecordingPillTranscriptContext = createContext<RecordingPillTranscript | null>(null);

interface RecordingPillTranscriptProviderProps {
  readonly canvasId: string;
  /** The service is asked only while somebody looks. */
  readonly shouldFetch: boolean;
  readonly children: ReactNode;
}

/** The transcript beside a recording's controls, to be read only. */
export function RecordingPillTranscriptProvider(props: RecordingPillTranscriptProviderProps) {
  // The next recording may be another canvas's.
  return <OneCanvas key={props.canvasId} {...props} />;
}

/**
 * Keyed by canvas above, so another canvas mounts it anew and no state of the former one is
 * carried over. The children are mounted anew as well.
 */
function OneCanvas({ canvasId, shouldFetch, children }: RecordingPillTranscriptProviderProps) {
  const { transcriptItems } = useTranscriptItems({ canvasId, shouldPoll: true, shouldFetch });
  return (
    <RecordingPillTranscriptContext value={{ transcriptItems }}>{children}</RecordingPillTranscriptContext>
  );
}

export function useRecordingPillTranscript(): RecordingPillTranscript {
  const transcript = use(RecordingPillTranscriptContext);
  // Fails loudly, since an empty list would look like a recording in which nothing was said.
  if (!transcript) {
    throw new Error("useRecordingPillTranscript must be used within RecordingPillTranscriptProvider");
  }
  return transcript;
}
