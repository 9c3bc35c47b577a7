/*
 * Draws placeholder rows under the real month header, the first beside today's real label and the
 * others beside a grey bar. The whole starts transparent and its fade waits 300 ms, so a quick
 * load shows no flash of grey. The status role and its label tell screen readers about the wait.
 */
import { DateTime } from "luxon";
import { useToday } from "@/client/core/ui/use-today";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { DayLabel } from "@/client/meetings/upcoming/days/day-label";
import { MonthHeader } from "@/client/meetings/upcoming/days/month-header";

/** Widths of the titles, as uneven as those that come. */
const ROWS = ["w-40", "w-56", "w-32"];

/** Keeps the place of the events while they load. */
export function UpcomingMeetingsSkeleton() {
  const today = DateTime.fromJSDate(useToday());
  return (
    <div
      role="status"
      aria-label="Loading meetings"
      className="transition-opacity delay-300 starting:opacity-0"
    >
      <MonthHeader date={today} />
      {ROWS.map((width, index) => (
        <div key={width} className="flex">
          {index === 0 ? (
            <DayLabel date={today} />
          ) : (
            <div className="flex h-12 w-22 shrink-0 items-center">
              <Skeleton className="h-4 w-12" />
            </div>
          )}
          <div className="flex h-12 flex-col justify-center gap-1.5 px-3">
            <Skeleton className={`h-3.5 ${width}`} />
            <Skeleton className="h-3 w-24" />
          </div>
        </div>
      ))}
    </div>
  );
}
