/*
 * The dialog is open exactly while the parent passes an event, and closing only calls `onClose`,
 * so the parent has to take the event away.
 */
import type { CalendarEvent } from "@/api/types";
import { useLastShown } from "@/client/kit/overlays/use-last-shown";
import { MeetingSettingsDialog } from "@/client/meetings/event-settings/meeting-settings-dialog";

interface ConfiguredEventDialogProps {
  /** The one whose settings the address asks for. */
  readonly event: CalendarEvent | undefined;
  readonly onClose: () => void;
}

export function ConfiguredEventDialog({ event, onClose }: ConfiguredEventDialogProps) {
  const shown = useLastShown(event);
  if (!shown) return null;
  return (
    <MeetingSettingsDialog
      event={shown}
      open={event !== undefined}
      onOpenChange={(isOpen) => {
        // Opening isn't passed on, as only an event from the parent can open it.
        if (!isOpen) onClose();
      }}
    />
  );
}
