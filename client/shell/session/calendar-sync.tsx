import { useSession } from "@/client/core/session/session";
import { lateModule, useLateModule } from "@/client/kit/late-module";

const calendarConnections = lateModule(() => import("@/client/things/connection/calendar-connection-sync"));

/** Keeps the desktop host's calendar in step with the signed-in person's connections. It draws nothing. */
export function CalendarSync() {
  const { user } = useSession();
  const module = useLateModule(calendarConnections);
  // Whoever signs in next is told of anew.
  return user && module ? <module.CalendarConnectionSync key={user.id} /> : null;
}
