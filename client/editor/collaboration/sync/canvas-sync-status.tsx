/*
 * Shows the other people in a canvas and, after a lasting loss of connection, an offline icon with
 * details on hover. Collaborators are merged into one entry a person for display, but the unmerged
 * list is kept to find a caret, since carets belong to windows and not to people. The connection
 * state comes from the live provider and passes through a delay before anything is drawn. With
 * nobody to show and no lasting loss, it renders nothing.
 */
import { useEffect, useState } from "react";
import { useCurrentContentEditor } from "@/client/editor/canvas-editor/current-editors";
import { useCanvasCollaborators } from "@/client/editor/collaboration/carets/use-canvas-collaborators";
import { useLiveCanvasProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { CanvasSyncStatusDetails } from "./canvas-sync-status-details";
import { collaboratingPeople } from "./collaborating-people";
import { CollaboratorAvatars } from "./collaborator-avatars";
import { useCollaborationConnectionStatus } from "./use-collaboration-connection-status";

interface CanvasSyncStatusProps {
  readonly canvasId: string;
  readonly orgId: string | null | undefined;
  /** The signed-in user's id. */
  readonly userId: string | null | undefined;
  /** Somebody whom the bar already shows, recording. */
  readonly recordingPillUserId?: string | null | undefined;
  /** Shows a number in place of the avatars while the bar, an `@container`, is narrow. */
  readonly collapseOnNarrow?: boolean;
}

/** A connection that comes back sooner was never missed. */
const OFFLINE_AFTER_MS = 2000;

/** Who else is in a canvas, and whether it has lost its connection. */
export function CanvasSyncStatus({
  canvasId,
  orgId,
  userId,
  recordingPillUserId,
  collapseOnNarrow = false,
}: CanvasSyncStatusProps) {
  const collaborators = useCanvasCollaborators({ canvasId, orgId, userId });
  const people = collaboratingPeople(collaborators, recordingPillUserId);
  const provider = useLiveCanvasProvider(canvasId, orgId);
  const status = useCollaborationConnectionStatus(provider);
  // Without a provider there is no connection to miss. "Connecting" counts as not connected too,
  // so going from disconnected to connecting doesn't start the wait again, and a first connection
  // that takes over 2000 ms also shows the icon.
  const isOffline = useHasLasted(
    provider !== null && !status.connectionDetails.isConnected,
    OFFLINE_AFTER_MS,
  );
  const editor = useCurrentContentEditor(canvasId);

  // Moves this window's caret to that of another person, and does nothing if no usable place is
  // known.
  const goTo = (personId: string) => {
    // A person may have several windows, each with its own client id and awareness state. Some may
    // have no cursor, so the first head that is defined is taken.
    const heads = collaborators
      .filter(({ id }) => id === personId)
      .map(({ clientId }) => provider?.getClientAwarenessState(clientId)?.cursor?.absHead);
    const head = heads.find((place) => place !== undefined);
    // Position 0 is a valid place, hence the comparison with undefined. The other window may have
    // text that hasn't arrived here, so a head of 120 in a document of size 100 is ignored rather
    // than focused.
    const isPlace = editor && head !== undefined && head <= editor.state.doc.content.size;
    if (isPlace) editor.commands.focus(head);
  };

  // This return has to stay below the hooks, which must run in the same order on each render.
  if (people.length === 0 && !isOffline) return null;
  return (
    <div className="flex items-center gap-2">
      {isOffline && (
        <Popover>
          <PopoverTrigger
            variant="icon"
            size="iconXs"
            openOnHover
            delay={100}
            aria-label="Offline"
            analyticsId="open"
            analyticsCategory="canvas-sync-status"
          >
            <Icon name="IconCloudOff" className="animate-pulse text-destructive" />
          </PopoverTrigger>
          <PopoverContent align="end" className="w-auto p-3">
            <CanvasSyncStatusDetails {...status} isKeptLocally={provider?.persistence?.isKept ?? false} />
          </PopoverContent>
        </Popover>
      )}
      {people.length > 0 && (
        <CollaboratorAvatars people={people} goTo={goTo} collapseOnNarrow={collapseOnNarrow} />
      )}
    </div>
  );
}

/** Whether `condition` has been true without a break for `durationMs`. */
function useHasLasted(condition: boolean, durationMs: number): boolean {
  // Turns true only when the timer runs out. A condition that ends after 1500 of 2000 ms clears
  // the timer, and the result was never true.
  const [hasLasted, setHasLasted] = useState(false);
  useEffect(() => {
    if (!condition) return undefined;
    const timer = setTimeout(() => setHasLasted(true), durationMs);
    // Runs when the condition ends, the duration changes or the component goes. Resetting here
    // makes the next loss wait its full time again.
    return () => {
      clearTimeout(timer);
      setHasLasted(false);
    };
  }, [condition, durationMs]);
  return hasLasted;
}
