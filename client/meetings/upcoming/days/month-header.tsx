import { DateTime } from "luxon";
import { useToday } from "@/client/core/ui/use-today";

/** "March", with its year unless that is the current one. */
export function MonthHeader({ date }: { readonly date: DateTime }) {
  const today = useToday();
  const isThisYear = date.hasSame(DateTime.fromJSDate(today), "year");
  return (
    <h3 className="text-secondary-foreground text-sm">{date.toFormat(isThisYear ? "LLLL" : "LLLL yyyy")}</h3>
  );
}
