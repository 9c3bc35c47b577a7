/*
 * Folds two calendar connections into one yes or no, and sends the host a message only when that
 * answer changes.
 */
import { useEffect, useRef } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useUserIntegrationConnection } from "./use-integration-connection";

/** Tells the desktop host whether there is a calendar to follow. It draws nothing. */
export function CalendarConnectionSync() {
  const google = useUserIntegrationConnection("google_calendar");
  const outlook = useUserIntegrationConnection("outlook_calendar");
  const isLoading = google.isLoading || outlook.isLoading;
  const isConnected = Boolean(google.connection?.connected || outlook.connection?.connected);
  // Starting at false means that a first load without calendars sends nothing. A ref suffices,
  // since nothing drawn depends on it.
  const lastTold = useRef(false);
  useEffect(() => {
    if (isLoading || isConnected === lastTold.current) return;
    lastTold.current = isConnected;
    appBridge.send(isConnected ? "calendar-connected" : "calendar-disconnected");
  }, [isLoading, isConnected]);
  return null;
}
