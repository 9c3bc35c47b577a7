/*
 * Builds notification payloads by hand and sends them to the host, so that its cards can be seen
 * without a real meeting. Calendar events come from the service and applications from the caller.
 * The two choices are kept as an id and a name, and `cardFor` turns what they point to into one
 * payload or none. The two recording warnings and the close button don't depend on the choices.
 */
import { DateTime } from "luxon";
import { useState } from "react";
import type { CalendarEvent, MeetingApp } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { Button } from "@/client/kit/buttons/button";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import type { NotificationPayload } from "@/shared/bridge/payloads/meetings";
import { DebugSection } from "./debug-section";

const DAYS_BACK = 3;
const DAYS_AHEAD = 14;
/**
 * One page of this size is requested, and later pages are not fetched.
 */
const SIZE = 50;
/**
 * Stands for no choice, both in the state and as an option of the lists. An event id or
 * application name must not be equal to it.
 */
const NONE = "none";

interface NotificationWindowTesterProps {
  readonly meetingApps: readonly MeetingApp[];
}

/** Opens the cards of the notification window without a meeting. */
export function NotificationWindowTester({ meetingApps }: NotificationWindowTesterProps) {
  // Worked out once on mount, so the query stays the same between renders, and a refetch asks for
  // the same days even after midnight.
  const [query] = useState(() => eventsAround(DateTime.now()));
  const { data, refetch, isFetching } = useApiQuery("get", "/calendar/events", { params: { query } });
  const events = data?.data ?? [];
  // Just the id is kept and the event is looked up on each render, so after a refetch the payload
  // carries the newest data.
  const [eventId, setEventId] = useState(NONE);
  const [appName, setAppName] = useState(NONE);
  // A choice that the newest list no longer holds counts as none.
  const card = cardFor(
    events.find(({ id }) => id === eventId),
    meetingApps.find(({ name }) => name === appName),
  );

  const open = (card: NotificationPayload) => appBridge.send("notification-window:open", card);
  // Without a choice `card` is undefined, which disables the open button. The check in its click
  // handler also narrows the type for `open`.
  return (
    <DebugSection title="Notification window">
      <div className="text-secondary-foreground text-xs leading-5">
        <p>Notification types:</p>
        <p>1. Incoming calendar event (calendar event is mandatory and trigger process is optional)</p>
        <p>2. Microphone became active (trigger process is mandatory and calendar event is null)</p>
        <p>3. Long running recording warning</p>
      </div>
      <div className="flex flex-wrap gap-2">
        <CardPartSelect
          placeholder="Select a calendar event"
          analyticsPrefix="notification-window-dev-tool-calendar-event-select"
          options={events.map((event) => ({ value: event.id, label: describeEvent(event) }))}
          value={eventId}
          onChange={setEventId}
        />
        <CardPartSelect
          placeholder="Select a trigger process"
          analyticsPrefix="notification-window-dev-tool-trigger-process-select"
          options={meetingApps.map(({ name, display_name }) => ({ value: name, label: display_name }))}
          value={appName}
          onChange={setAppName}
        />
      </div>
      <div className="flex flex-wrap gap-2">
        <Button size="sm" className="w-50" disabled={!card} onClick={() => card && open(card)}>
          Open notification
        </Button>
        <Button
          variant="destructiveSubtle"
          size="sm"
          className="w-50"
          onClick={() => appBridge.send("notification-window:close")}
        >
          Close notification
        </Button>
        <Button
          variant="outline"
          size="sm"
          className="w-50"
          aria-busy={isFetching}
          onClick={() => void refetch()}
        >
          Refetch calendar events
        </Button>
        <Button variant="outline" size="sm" onClick={() => open({ type: "should-stop-recording" })}>
          Open long running recording warning
        </Button>
        <Button variant="outline" size="sm" onClick={() => open({ type: "recording-will-auto-stop" })}>
          Open recording will autostop
        </Button>
      </div>
    </DebugSection>
  );
}

/**
 * Whole days around today: opened on 10 June, the range reaches from the start of 7 June to the
 * end of 24 June. Later renders don't move it, as the caller keeps the first result.
 */
function eventsAround(now: DateTime<true>) {
  const today = now.startOf("day");
  return {
    time_min: today.minus({ days: DAYS_BACK }).toISO(),
    time_max: today.plus({ days: DAYS_AHEAD }).endOf("day").toISO(),
    size: SIZE,
  };
}

function cardFor(
  calendarEvent?: CalendarEvent,
  triggerProcess?: MeetingApp,
): NotificationPayload | undefined {
  // An event decides the kind even when an application is chosen too. The application is spread in
  // only if there is one, so the payload has no `triggerProcess` key that holds undefined.
  if (calendarEvent) {
    return { type: "incoming-calendar-event", calendarEvent, ...(triggerProcess && { triggerProcess }) };
  }
  // Gives undefined when neither is chosen, which the caller takes as nothing to open.
  return triggerProcess && { type: "microphone-became-active", triggerProcess };
}

function describeEvent({ title, start_at, period }: CalendarEvent): string {
  // The start in `period` goes before the event's own, and is shown in the short format of the
  // person's locale.
  const start = DateTime.fromISO(period?.start_at ?? start_at).toLocaleString(DateTime.DATETIME_SHORT);
  return `${start} - ${title ?? ""}`;
}

interface CardPartSelectProps {
  readonly placeholder: string;
  readonly analyticsPrefix: string;
  readonly options: readonly { readonly value: string; readonly label: string }[];
  readonly value: string;
  readonly onChange: (value: string) => void;
}

/**
 * The select gets null in place of `NONE`, so that its placeholder shows instead of "None", and a
 * null choice goes back up as `NONE`. "None" is put at the head of the list, so a choice can be
 * undone.
 */
function CardPartSelect({ placeholder, analyticsPrefix, options, value, onChange }: CardPartSelectProps) {
  return (
    <Select
      items={options}
      value={value === NONE ? null : value}
      onValueChange={(choice) => onChange(choice ?? NONE)}
    >
      <SelectTrigger className="w-50" aria-label={placeholder} analyticsId={`${analyticsPrefix}-trigger`}>
        <SelectValue placeholder={placeholder} />
      </SelectTrigger>
      <SelectContent>
        {[{ value: NONE, label: "None" }, ...options].map(({ value, label }) => (
          <SelectItem key={value} value={value} analyticsId={`${analyticsPrefix}-item-${value}`}>
            {label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}
