/*
 * Shows an event's details in a popover and leads from there to a dialog for the meeting's
 * settings. The outer component owns the state of both: the edit button inside the details calls
 * back up, which closes the popover and opens the dialog beside it. The dialog lives outside the
 * popover's content, so it survives when that content is removed. Its code is loaded separately,
 * and a change made in it is reported to the owner through onPreferencesUpdated.
 */
import { type ComponentProps, type ReactElement, type ReactNode, useRef, useState } from "react";
import type { CalendarEvent } from "@/api/types";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Icon } from "@/client/kit/icons/icon";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { MeetingSettingsDialog } from "@/client/meetings/event-settings/meeting-settings-dialog";
import { CalendarEventDescription } from "./calendar-event-description";
import { CalendarEventField } from "./calendar-event-field";
import { CalendarGuestList } from "./calendar-guest-list";
import { eventTime } from "./event-time";
import { MeetingSettings } from "./meeting-settings";
import { textWithLinks } from "./parse-event-description";

/**
 * The import at the top brings only the dialog's type and leaves nothing at run time. Importing
 * its value there as well would put the dialog's code into this module's own load.
 */
const settingsDialog = lateModule(() => import("@/client/meetings/event-settings/meeting-settings-dialog"));

interface CalendarEventPopoverProps {
  readonly event: CalendarEvent;
  /** The button that opens the popover. */
  readonly children: ReactElement;
  /** A control beside the event's title. */
  readonly headerAction?: ReactNode;
  /** Called after this person has changed how the meeting is treated. */
  readonly onPreferencesUpdated?: () => void;
}

/** The calendar event that a canvas was made for, and how this person wants the meeting to be treated. */
export function CalendarEventPopover({
  event,
  children,
  headerAction,
  onPreferencesUpdated,
}: CalendarEventPopoverProps) {
  // The popover's own element, used as the target of the first focus as well.
  const popup = useRef<HTMLDivElement>(null);
  // Held here rather than left to the popover, because the edit button has to close it from
  // within.
  const [isOpen, setIsOpen] = useState(false);
  const [isEditing, setIsEditing] = useState(false);
  // Goes from false to true once and never back. The dialog is therefore not mounted before the
  // first edit, and stays mounted after it closes, when only isEditing turns false; tying the
  // mount to isEditing would tear the dialog out at the moment it closes.
  const [wasEdited, setWasEdited] = useState(false);
  // React applies the three changes in one render, so the popover closes as the dialog is asked to
  // open.
  const editSettings = () => {
    setIsOpen(false);
    setIsEditing(true);
    setWasEdited(true);
  };
  return (
    <>
      <Popover open={isOpen} onOpenChange={setIsOpen}>
        <Tooltip content="Calendar event">
          <PopoverTrigger
            render={children}
            analyticsId="open"
            analyticsCategory="canvas-topbar-calendar-event"
          />
        </Tooltip>
        <PopoverContent
          ref={popup}
          align="end"
          // On its first link the focus would open the description.
          initialFocus={popup}
          data-slot="calendar-event-details-content"
          aria-label={event.title ?? "Calendar event"}
          className="max-h-[min(70dvh,var(--available-height))] w-84 max-w-[calc(100vw-1rem)] overflow-y-auto overscroll-contain p-0"
        >
          <EventDetails event={event} headerAction={headerAction} onEditSettings={editSettings} />
        </PopoverContent>
      </Popover>
      {wasEdited && (
        <LateSettingsDialog
          event={event}
          open={isEditing}
          onOpenChange={setIsEditing}
          onUpdated={onPreferencesUpdated}
        />
      )}
    </>
  );
}

/**
 * Draws nothing until the module has arrived. By then isEditing is usually true already, so the
 * dialog appears without a second click; if the popover's owner is gone first, nothing is drawn.
 */
function LateSettingsDialog(props: ComponentProps<typeof MeetingSettingsDialog>) {
  const dialog = useLateModule(settingsDialog);
  return dialog && <dialog.MeetingSettingsDialog {...props} />;
}

interface EventDetailsProps extends Pick<CalendarEventPopoverProps, "event" | "headerAction"> {
  readonly onEditSettings: () => void;
}

/** Drawn only while the popover is open. */
function EventDetails({ event, headerAction, onEditSettings }: EventDetailsProps) {
  // The clock setting matters only to events with a time of day; eventTime leaves it aside for
  // whole days.
  const time = eventTime(event, useUses24HourClock());
  // Guests that are left out count as an empty list, which hides their section just as a missing
  // description or location hides its own.
  const { description, location, guests = [] } = event;
  return (
    <>
      <div className="posthog-sensitive flex flex-col gap-3 p-4">
        <header className="flex items-center justify-between gap-2">
          <h2 className="min-w-0 truncate font-medium">{event.title || "Untitled event"}</h2>
          {headerAction}
        </header>
        <CalendarEventField
          label={time.label}
          value={
            <span className="flex items-center gap-1.5 tabular-nums">
              {time.start}
              {time.end && <Icon name="IconArrowRight" size={12} className="text-icon-stroke" />}
              {time.end}
            </span>
          }
        />
        {description && (
          <CalendarEventField
            label="Description"
            value={
              <CalendarEventDescription
                description={description}
                format={event.provider === "google" ? "html" : "text"}
              />
            }
          />
        )}
        {location && (
          <CalendarEventField
            label="Location"
            value={<p className="whitespace-pre-wrap wrap-anywhere">{textWithLinks(location)}</p>}
          />
        )}
        {guests.length > 0 && (
          <CalendarEventField label="Guests" value={<CalendarGuestList guests={guests} />} />
        )}
      </div>
      <MeetingSettings event={event} onEdit={onEditSettings} />
    </>
  );
}
