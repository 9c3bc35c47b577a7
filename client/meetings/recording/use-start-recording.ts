import type { Canvas } from "@/api/types";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

export interface StartRecordingOptions {
  readonly triggerProcess?: RecordingData["triggerProcess"];
  readonly chatId?: string;
  readonly canvas: Pick<Canvas, "id">;
  readonly forceStopOngoingRecordings?: boolean;
  readonly startedFromNotification?: boolean;
  readonly language?: string | null;
}

/** Starts a recording on a canvas and answers whether it runs. This client can't record yet, so none ever does. */
export function useStartRecording(_options?: { readonly shouldThrow?: boolean }) {
  return async (_recording: StartRecordingOptions): Promise<boolean> => false;
}
