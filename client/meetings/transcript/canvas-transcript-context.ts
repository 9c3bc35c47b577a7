import { createContext, use } from "react";
import type { TranscriptItem } from "@/api/types";
import type { TranscriptStore } from "./live/transcript-store";
import { useTranscript } from "./live/use-transcript-items";

interface TranscriptItemName {
  readonly recordingId: string;
  readonly transcriptItemId: string;
}

export interface BulkDeletion {
  readonly requested: number;
  readonly deleted: number;
  readonly skippedMissing: number;
  readonly failed: number;
  readonly failedRecordingIds: readonly string[];
}

/** What was said in the recordings of a canvas, and what can be done with it. */
export interface CanvasTranscript {
  /** Stored ones, those on their way to the service, and those being spoken. */
  readonly transcriptItems: readonly TranscriptItem[];
  readonly updateTranscriptItem: (
    change: TranscriptItemName & { readonly text: string },
  ) => Promise<TranscriptItem>;
  readonly deleteTranscriptItem: (item: TranscriptItemName) => Promise<void>;
  readonly deleteTranscriptItemsBulk: (options: {
    readonly transcriptItems: readonly TranscriptItem[];
  }) => Promise<BulkDeletion>;
  readonly isUpdatingTranscriptItem: boolean;
  readonly isDeletingTranscriptItem: boolean;
  readonly isBulkDeletingTranscriptItems: boolean;
}

/** One copy for all views of a canvas's page. */
export const CanvasTranscriptContext = createContext<TranscriptStore | null>(null);

export function useCanvasTranscript(): CanvasTranscript {
  const store = use(CanvasTranscriptContext);
  if (!store) throw new Error("useCanvasTranscript must be used within CanvasTranscriptProvider");
  return useTranscript(store);
}
