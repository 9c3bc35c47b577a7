/*
 * Turns connection details and a count of unconfirmed changes into the content of a small status
 * card. The status picks the icon and label, while the plainer isConnected picks the colour, the
 * time shown and the message. A reload is offered only when disconnected, and the hook behind it
 * asks first if changes would be lost. Nothing is kept here: each render follows from the props
 * and the session.
 */
import { DateTime } from "luxon";
import { formatDateLabel } from "@/client/core/format/format-dates";
import { countOf } from "@/client/core/format/words";
import { useSession } from "@/client/core/session/session";
import { Separator } from "@/client/kit/basics/separator";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import type { ConnectionDetails } from "./connection-details";
import { useForceReload } from "./use-force-reload";

interface CanvasSyncStatusDetailsProps {
  readonly connectionDetails: ConnectionDetails;
  readonly unsyncedMessages: number;
  /** False where the browser keeps no copy of the document. */
  readonly isKeptLocally?: boolean;
}

/**
 * The satisfies clause makes a status without an entry a type error, and as const keeps the icon
 * names literal.
 */
const STATUS = {
  connecting: { icon: "IconCloud", label: "Connecting" },
  connected: { icon: "IconCloud", label: "Connected" },
  disconnected: { icon: "IconCloudOff", label: "Offline" },
} as const satisfies Record<ConnectionDetails["status"], { icon: IconName; label: string }>;

/** Says how a canvas is connected, since when, and what becomes of changes meanwhile. */
export function CanvasSyncStatusDetails({
  connectionDetails: { status, isConnected, connectedAt, disconnectedAt },
  unsyncedMessages,
  isKeptLocally = true,
}: CanvasSyncStatusDetailsProps) {
  // Without a user, or without a setting, the 24-hour clock is used.
  const use24HourClock = useSession().user?.use_24h_clock ?? true;
  // Changes are lost by a reload only if some are unconfirmed and the browser has no copy. With 3
  // changes and a local copy, the page reloads without asking.
  const forceReload = useForceReload({ losesChanges: unsyncedMessages > 0 && !isKeptLocally });
  // Null during a first connection, and then no time is drawn. When the service answers after a
  // loss, the status is "connecting" but disconnectedAt is kept, so the time still tells when the
  // loss began.
  const since = isConnected ? connectedAt : disconnectedAt;
  const { icon, label } = STATUS[status];
  return (
    <div className="flex min-w-64 max-w-80 flex-col gap-2.5 text-sm">
      <div className="flex items-center gap-2">
        <Icon name={icon} className={isConnected ? "text-success" : "text-destructive"} />
        <span className="font-medium">{label}</span>
        {since && (
          <time className="ml-auto text-muted-foreground text-xs tabular-nums" dateTime={since.toISOString()}>
            {formatDateLabel(DateTime.fromJSDate(since), use24HourClock)}
          </time>
        )}
      </div>
      <Separator />
      <p className="text-secondary-foreground">{messageOf(isConnected, unsyncedMessages, isKeptLocally)}</p>
      {status === "disconnected" && (
        <>
          <Separator />
          <Button
            variant="outline"
            size="sm"
            className="w-full"
            analyticsId="force-reload"
            analyticsCategory="canvas-sync-status"
            onClick={() => void forceReload()}
          >
            Force reload
          </Button>
        </>
      )}
    </div>
  );
}

/**
 * Picks one of four sentences, and "connecting" counts as not connected. With 2 changes and no
 * local copy it gives "2 changes not saved yet. Keep this page open: changes will be saved when
 * reconnected."; with 0 the first sentence drops out.
 */
function messageOf(isConnected: boolean, changes: number, isKeptLocally: boolean): string {
  if (isConnected) return "Changes will save automatically.";
  const what = countOf(changes, "change");
  if (!isKeptLocally) {
    const state = changes > 0 ? `${what} not saved yet. ` : "";
    return `${state}Keep this page open: changes will be saved when reconnected.`;
  }
  if (changes > 0) return `${what} saved locally. Will sync when reconnected.`;
  return "Changes will be saved locally and synced when reconnected.";
}
