/*
 * Turns a channel's action into a single control: a skeleton, a status control, a disabled button
 * with the reason, or a button that connects or enables. The checks run in that order, so loading
 * comes before rights, and "disconnect" is done with before the button's text is chosen. The
 * callbacks come with the action, while rights, surface and loading status come from hooks.
 */
import { useOrgConnectionsStatus } from "@/client/connections/channels/catalogue/use-org-channel-statuses";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { Spinner } from "@/client/kit/feedback/spinner";
import {
  ConnectionButton,
  DisabledConnectionButton,
} from "@/client/things/connection/cards/connection-button";
import { ConnectionStatusControl } from "@/client/things/connection/cards/connection-status-control";
import type { ChannelAction } from "./channel-state";
import { useOrgChannelContext } from "./org-channel-context";
import { useChannelRights } from "./use-channel-rights";

interface ChannelActionControlProps {
  readonly action: ChannelAction;
  /** There is a connection already. */
  readonly isConnected: boolean;
}

/** Connects a channel, connects one workspace more, or disconnects what has no row of its own. */
export function ChannelActionControl({ action, isConnected }: ChannelActionControlProps) {
  const isPage = useOrgChannelContext().surface.kind === "page";
  const { isAdmin, canManage, adminReason } = useChannelRights();
  const { status } = useOrgConnectionsStatus();
  // Since neither is reassigned, checking kind also narrows action for TypeScript. That is what
  // lets the branches read onDisconnect, label or onEnable.
  const { kind, isLoading, analyticsId } = action;
  // Until the connections are known, a missing one can't be told from one not yet loaded, so no
  // button is offered.
  if (status === "pending") {
    return <Skeleton role="status" aria-label="Loading connection" className="h-8 w-20" />;
  }
  // Disconnecting asks for an admin, whereas the buttons further down ask for canManage.
  if (kind === "disconnect") {
    return (
      <ConnectionStatusControl
        isConnected
        enabled={isAdmin}
        disabledReason={adminReason}
        canDisconnect={isAdmin}
        onDisconnect={action.onDisconnect}
        isLoading={isLoading}
        analyticsId={analyticsId}
      />
    );
  }
  // An "add" action without a connection still reads "Connect" and is primary on a page. Once
  // there is a connection, it shows its own label and is outlined.
  const isFurther = kind === "add" && isConnected;
  const text = isFurther ? action.label : "Connect";
  if (!canManage) return <DisabledConnectionButton reason={adminReason}>{text}</DisabledConnectionButton>;
  // Enabling has no address to open, so href is null and the callback does the work. On a page a
  // "connect" action's id gains a suffix: "x" is reported as "x-connect" there, but as "x" on a
  // card.
  return (
    <ConnectionButton
      href={kind === "enable" ? null : action.href}
      onConnect={kind === "enable" ? action.onEnable : action.onConnect}
      isLoading={isLoading}
      variant={isPage && !isFurther ? "primary" : "outline"}
      analyticsId={isPage && kind === "connect" ? `${analyticsId}-connect` : analyticsId}
    >
      {text}
      {isLoading && <Spinner size="xs" className="text-current" />}
    </ConnectionButton>
  );
}
