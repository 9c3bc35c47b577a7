import { WindowRecordings, type WindowRecordingsProps } from "@/client/meetings/recording/window-recordings";
import { ComputerUseStopToast } from "./computer-use-stop-toast";

/** What a window of the desktop client does and tells, whatever page it shows. */
export function DesktopWindow({ promptedStart }: WindowRecordingsProps) {
  return (
    <>
      <WindowRecordings promptedStart={promptedStart} />
      <ComputerUseStopToast />
    </>
  );
}
