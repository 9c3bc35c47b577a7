/*
 * Holds components that draw nothing and only run effects, each behind a feature of its own: one
 * sends the unread count to the desktop client, the other refreshes the inbox when the client
 * reports a change.
 */
import { useQuery } from "@tanstack/react-query";
import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useUserFeatures } from "@/client/core/features/features-store";
import { refreshInbox, unreadCountQueryOptions } from "./use-inbox";

/** Keeps the desktop client's badge and the inbox in step with the service. */
export function DesktopNotificationSync() {
  const features = useUserFeatures();
  return (
    <>
      <DesktopBadgeCountSync enabled={features?.desktop_notifications ?? false} />
      {features?.desktop_event_stream && <InboxChangedSync />}
    </>
  );
}

export function DesktopBadgeCountSync({ enabled }: { readonly enabled: boolean }) {
  const { data } = useQuery({ ...unreadCountQueryOptions(), enabled });
  // Switched off counts as 0, so a number sent earlier is replaced. While the count is loading it
  // is undefined, and nothing is sent.
  const count = enabled ? data?.data.unread_count : 0;
  useEffect(() => {
    if (count !== undefined) appBridge.send("desktop-notification:set-badge-count", { count });
  }, [count]);
  return null;
}

export function InboxChangedSync() {
  useEffect(() => appBridge.on("user-events:inbox-changed", refreshInbox), []);
  return null;
}
