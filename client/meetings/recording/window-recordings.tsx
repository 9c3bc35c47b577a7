import { useEffect, useEffectEvent } from "react";
import { CollaboratorStopToast, MeetingNotesReadyToast } from "./recording-toasts";
import { RecordingStopQueue } from "./stop/recording-stop-queue";
import { type PromptedStart, useStartRecordingFromPill } from "./use-start-recording-from-pill";

export interface WindowRecordingsProps {
  /** The latest answer to the pill's question. */
  readonly promptedStart: PromptedStart | undefined;
}

/** What a window of the desktop client does for recordings, whatever page it shows. */
export function WindowRecordings({ promptedStart }: WindowRecordingsProps) {
  const start = useEffectEvent(useStartRecordingFromPill());
  useEffect(() => {
    if (promptedStart) void start(promptedStart);
  }, [promptedStart]);
  return (
    <>
      <RecordingStopQueue />
      <MeetingNotesReadyToast />
      <CollaboratorStopToast />
    </>
  );
}
