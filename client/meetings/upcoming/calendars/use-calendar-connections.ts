/*
 * Reads the user's Google and Outlook connections and sums them up for views that don't care which
 * is which. One connected calendar makes the whole connected, while loading or polling in either
 * one counts for both.
 */
import { useUserIntegrationConnection } from "@/client/things/connection/use-integration-connection";

/**
 * Derived from the hook, so a change to what it returns reaches the connect options as well.
 */
export type CalendarConnection = ReturnType<typeof useUserIntegrationConnection>;

export interface CalendarConnections {
  readonly google: CalendarConnection;
  readonly outlook: CalendarConnection;
}

/** The user's calendars, of which one is enough. */
export function useCalendarConnections() {
  const google = useUserIntegrationConnection("google_calendar");
  const outlook = useUserIntegrationConnection("outlook_calendar");
  return {
    google,
    outlook,
    isConnected: Boolean(google.connection?.connected || outlook.connection?.connected),
    isLoadingConnections: google.isLoadingConnections || outlook.isLoadingConnections,
    isConnectionStatusPolling: google.isConnectionStatusPolling || outlook.isConnectionStatusPolling,
    isLoading: google.isLoading || outlook.isLoading,
  };
}
