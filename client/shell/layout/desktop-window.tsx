/*
 * Gathers what the desktop client's window runs apart from its pages into one module, which
 * LateDesktopWindow imports dynamically. Only the recordings take a prop: promptedStart, which the
 * caller may have received before this code was there.
 */
import { DesktopNotificationSync } from "@/client/home/inbox/desktop-notification-sync";
import { WindowRecordings, type WindowRecordingsProps } from "@/client/meetings/recording/window-recordings";
import { MainWindowCommandHandler } from "@/client/shell/boot/commands/main-window-command-handler";
import { CalendarSync } from "@/client/shell/session/calendar-sync";
import { ComputerUseStopToast } from "./computer-use-stop-toast";

/** What a window of the desktop client does and tells, whatever page it shows. */
export function DesktopWindow({ promptedStart }: WindowRecordingsProps) {
  return (
    <>
      <WindowRecordings promptedStart={promptedStart} />
      <ComputerUseStopToast />
      <MainWindowCommandHandler />
      <DesktopNotificationSync />
      <CalendarSync />
    </>
  );
}
