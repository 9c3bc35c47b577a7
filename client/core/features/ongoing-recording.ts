import { atom, getDefaultStore, useAtomValue } from "jotai";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

/** The recording that runs on this machine. The host keeps it; every window hears of it. */
const ongoingRecordingAtom = atom<RecordingData | null>(null);
let hasHeard = false;

function hear(recording: RecordingData | null): void {
  hasHeard = true;
  getDefaultStore().set(ongoingRecordingAtom, recording);
}

appBridge.on("ongoing-recording-created", hear);
appBridge.on("ongoing-recording-stopped", () => hear(null));
appBridge
  .invoke("get-ongoing-recording")
  .then((recording) => {
    // What was heard meanwhile is newer than this answer.
    if (recording && !hasHeard) hear(recording);
  })
  .catch((error) => appBridge.logger.warn("Could not ask for the ongoing recording", { error }));

export function getOngoingRecording(): RecordingData | null {
  return getDefaultStore().get(ongoingRecordingAtom);
}

export function useOngoingRecording(): RecordingData | null {
  return useAtomValue(ongoingRecordingAtom);
}
