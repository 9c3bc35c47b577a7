import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { CalendarEventDetailsProps } from "./calendar-event-details";

/** A card must be there at once; the shared document that tells who is in the canvas takes longer. */
const details = lateModule(() => import("./calendar-event-details"));

export function LateEventDetails(props: CalendarEventDetailsProps) {
  const module = useLateModule(details);
  return module && <module.CalendarEventDetails {...props} />;
}
