import { connectAddress } from "@/client/connections/dialog/connect-address";
import { ASSETS } from "@/client/core/logos/logos";
import type { CalendarConnection, CalendarConnections } from "./use-calendar-connections";

export interface CalendarConnectOption {
  readonly id: "google" | "outlook";
  readonly analyticsId: string;
  readonly label: string;
  readonly menuLabel: string;
  readonly logoUrl: string;
  /** Where connecting goes on, outside the client; empty where there is no such address. */
  readonly href: string;
  readonly isLoading: boolean;
  /** Waits for the new connection. */
  readonly onClick: () => void;
}

const LOGOS = `${ASSETS}/logos/connectors`;

/** The ways to connect a calendar, in the order in which they are offered. */
export function useCalendarConnectOptions({
  google,
  outlook,
}: CalendarConnections): readonly CalendarConnectOption[] {
  return [
    {
      id: "google",
      analyticsId: "connect-google-calendar",
      label: "Connect Google Calendar",
      menuLabel: "Google Calendar",
      logoUrl: `${LOGOS}/google_calendar.svg`,
      ...connectProps(google),
    },
    {
      id: "outlook",
      analyticsId: "connect-outlook-calendar",
      label: "Connect Outlook Calendar",
      menuLabel: "Microsoft Outlook",
      logoUrl: `${LOGOS}/outlook.svg`,
      ...connectProps(outlook),
    },
  ];
}

function connectProps(calendar: CalendarConnection) {
  const { connection, isConnectionStatusPolling, startConnectionStatusPolling } = calendar;
  return {
    href: connection ? connectAddress(connection) : "",
    isLoading: isConnectionStatusPolling,
    onClick: () => void startConnectionStatusPolling(),
  };
}
