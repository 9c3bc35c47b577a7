import { appBridge } from "@/client/core/bridge/app-bridge";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

const STOP_LIMIT_MS = 30_000;

type Waiter = (areNotesUnderWay: boolean) => void;

const waiters = new Map<string, Waiter>();

/** True while an account switch waits for its recording to stop. No second one may begin. */
export function isRecordingStopPending(): boolean {
  return waiters.size > 0;
}

/** Told by the recording's own stop flow, which also sees to its notes. */
export function reportRecordingStopResult(recordingId: string, areNotesUnderWay: boolean): void {
  waiters.get(recordingId)?.(areNotesUnderWay);
}

/** Ends the recording; true once its notes are being written. */
export async function stopRecordingBeforeSwitch({
  recordingId,
}: Pick<RecordingData, "recordingId">): Promise<boolean> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  try {
    return await new Promise<boolean>((resolve) => {
      waiters.set(recordingId, resolve);
      timer = setTimeout(() => resolve(false), STOP_LIMIT_MS);
      appBridge.send("stop-transcription", { recordingId, shouldTriggerAgent: true });
    });
  } finally {
    clearTimeout(timer);
    waiters.delete(recordingId);
  }
}
