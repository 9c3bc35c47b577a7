import { useEffect, useState } from "react";
import type { CalendarEvent } from "@/api/types";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useSession } from "@/client/core/session/session";
import { useMinuteClock } from "@/client/meetings/upcoming/days/minute-clock";
import { upcomingMeetings } from "./upcoming-meetings";

/** The meetings among a calendar's events that are still to come, as far as they are searched for. */
export function useUpcomingMeetingEvents(
  events: readonly CalendarEvent[],
  searchText = "",
): readonly CalendarEvent[] {
  const { user } = useSession();
  const now = useMinuteClock();
  const showsNonMeetings = useShowsNonMeetings();
  return upcomingMeetings(events, { now, searchText, showsNonMeetings, userEmail: user?.email });
}

/** An option of the desktop client, which is off until the host answers. */
function useShowsNonMeetings(): boolean {
  const [isOn, setIsOn] = useState(false);
  useEffect(() => {
    let isWanted = true;
    appBridge.invoke("get-show-non-meeting-events").then(
      (answer) => {
        if (isWanted) setIsOn(answer === true);
      },
      () => {
        // Without an answer it stays off.
      },
    );
    return () => {
      isWanted = false;
    };
  }, []);
  return isOn;
}
