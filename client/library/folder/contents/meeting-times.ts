import { DateTime } from "luxon";
import type { Canvas } from "@/api/types";

type MeetingCanvas = Pick<Canvas, "calendar_event" | "created_at">;

/** When a meeting took place; without an event of the calendar, when its canvas was made. */
export function meetingDateTime({ calendar_event, created_at }: MeetingCanvas): DateTime {
  return readTime(calendar_event?.period?.start_at) ?? DateTime.fromISO(created_at ?? "");
}

/** "All day", "09:00 - 10:30", "9:00 - 10:30am" or the time at which it began. */
export function formatMeetingTime(canvas: MeetingCanvas, use24HourClock: boolean): string {
  const period = canvas.calendar_event?.period;
  if (period?.type === "full_day") return "All day";
  const [start, end] = [readTime(period?.start_at), readTime(period?.end_at)];
  if (!start || !end) return timeText(meetingDateTime(canvas), use24HourClock);
  const endText = timeText(end, use24HourClock);
  const isSameHalf = start.hour < 12 === end.hour < 12;
  const startText = !use24HourClock && isSameHalf ? start.toFormat("h:mm") : timeText(start, use24HourClock);
  return `${startText} - ${endText}`;
}

export interface MeetingDay<Meeting> {
  /** "Today", "Yesterday", "Mon, Jan 5" or, of another year, "Mon, Jan 5, 2025". */
  readonly label: string;
  readonly meetings: readonly Meeting[];
}

/** Meetings by their days, the latest first. */
export function meetingDays<Meeting extends MeetingCanvas>(
  canvases: readonly Meeting[],
  now: DateTime,
): MeetingDay<Meeting>[] {
  const days = new Map<string, Meeting[]>();
  const dated = canvases.map((canvas) => ({ canvas, time: meetingDateTime(canvas) }));
  for (const { canvas, time } of dated.sort((one, other) => other.time.toMillis() - one.time.toMillis())) {
    const label = dayLabel(time, now);
    const meetings = days.get(label);
    if (meetings) meetings.push(canvas);
    else days.set(label, [canvas]);
  }
  return [...days].map(([label, meetings]) => ({ label, meetings }));
}

function dayLabel(time: DateTime, now: DateTime): string {
  if (time.hasSame(now, "day")) return "Today";
  if (time.hasSame(now.minus({ days: 1 }), "day")) return "Yesterday";
  return time.toFormat(time.hasSame(now, "year") ? "ccc, LLL d" : "ccc, LLL d, yyyy");
}

function timeText(time: DateTime, use24HourClock: boolean): string {
  return use24HourClock ? time.toFormat("HH:mm") : time.toFormat("h:mm") + (time.hour < 12 ? "am" : "pm");
}

function readTime(text: string | undefined): DateTime | undefined {
  const time = DateTime.fromISO(text ?? "");
  return time.isValid ? time : undefined;
}
