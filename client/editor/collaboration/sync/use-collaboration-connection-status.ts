/*
 * Follows a provider's events and turns them into connection details and a count of unconfirmed
 * changes for React to draw. The pure functions of connection-details decide each next state from
 * the last one, so repeated events keep the first time noted.
 */
import { useEffect, useState } from "react";
import type { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/collaboration-provider";
import { CONNECTING, type ConnectionDetails, connected, disconnected, reached } from "./connection-details";

export interface CollaborationConnectionStatus {
  readonly connectionDetails: ConnectionDetails;
  /** How many of this window's changes the service hasn't confirmed; followed while there is no connection. */
  readonly unsyncedMessages: number;
}

export function useCollaborationConnectionStatus(
  provider: KorvelCollaborationProvider | null | undefined,
): CollaborationConnectionStatus {
  const [connectionDetails, setDetails] = useState(CONNECTING);
  const [unsyncedMessages, setUnsyncedMessages] = useState(0);

  useEffect(() => {
    if (!provider) return undefined;
    // A provider may have connected before this hook saw it, and its events won't come again, so
    // the state is read once. In that case connectedAt is the time of this look.
    const isReady = provider.synced && provider.isAuthenticated && provider.isAttached;
    setDetails(isReady ? { ...connected(CONNECTING, new Date()), disconnectedAt: null } : CONNECTING);

    // Two events lead here; the second finds the state connected and keeps its connectedAt.
    const followConnected = () => {
      setDetails((details) => connected(details, new Date()));
      setUnsyncedMessages(provider.unsyncedChanges);
    };
    // One loss may raise several of these events. The first sets disconnectedAt and later ones
    // leave it.
    const followDisconnected = () => {
      setDetails((details) => disconnected(details, new Date()));
      setUnsyncedMessages(provider.unsyncedChanges);
    };
    const listeners = {
      synced: followConnected,
      authenticated: followConnected,
      disconnect: followDisconnected,
      close: followDisconnected,
      authenticationFailed: followDisconnected,
      // Changes the status alone, so disconnectedAt still tells when the loss began.
      connect: () => setDetails(reached),
      unsyncedChanges({ number }: { number: number }) {
        // With a connection each key press is confirmed in a moment: no reason to draw anything twice.
        if (!provider.synced) setUnsyncedMessages(number);
      },
    };
    for (const [event, listener] of Object.entries(listeners)) provider.on(event, listener);
    // Comes after the listeners are added, so that events it leads to are heard.
    provider.forceSync();
    return () => {
      for (const [event, listener] of Object.entries(listeners)) provider.off(event, listener);
    };
  }, [provider]);

  return { connectionDetails, unsyncedMessages };
}
