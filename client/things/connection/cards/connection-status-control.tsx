/*
 * Chooses between a connect button, a locked button and a menu for one connection, going by the
 * flags its caller passes. A connection in working order gets the menu alone; one that needs
 * signing in again keeps a connect button and may get the menu beside it in a compact form. No
 * state is held here: presses go out through the callbacks, and the view changes when new flags
 * come in.
 */
import type { ReactNode } from "react";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ConnectionButton, DisabledConnectionButton } from "./connection-button";

interface ConnectionStatusControlProps {
  /** Whether this person may connect and disconnect here. */
  readonly enabled: boolean;
  readonly disabledReason?: string | null | undefined;
  readonly isConnected: boolean;
  readonly needsReauth?: boolean;
  readonly isLoading?: boolean;
  readonly href?: string | null | undefined;
  readonly onConnect?: () => void;
  readonly onDisconnect?: () => void;
  /** Whether disconnecting is offered at all, and whether this person may do it. */
  readonly showDisconnect?: boolean;
  readonly canDisconnect?: boolean;
  /** False for what somebody else looks after. */
  readonly canManage?: boolean;
  /** Further entries of a connected one's menu. */
  readonly extraDropdownItems?: ReactNode;
  readonly analyticsId: string;
  /** In place of "Connect" and "Reconnect". */
  readonly children?: ReactNode;
}

/** Connects, reconnects or disconnects one connection, whichever there is to do. */
export function ConnectionStatusControl({
  needsReauth = false,
  children = needsReauth ? "Reconnect" : "Connect",
  ...props
}: ConnectionStatusControlProps) {
  const { enabled, disabledReason, isConnected, isLoading, href, onConnect, analyticsId } = props;
  // Comes before the look at `enabled`, so that somebody who may not connect still sees a working
  // connection. The menu looks at `enabled` itself.
  if (isConnected && !needsReauth) return <ConnectedMenu {...props} />;
  if (!enabled)
    return <DisabledConnectionButton reason={disabledReason}>{children}</DisabledConnectionButton>;
  return (
    <span className="inline-flex items-center gap-1">
      <ConnectionButton href={href} analyticsId={analyticsId} onConnect={onConnect} isLoading={isLoading}>
        {needsReauth && <Icon name="IconTriangleExclamation" className="text-warning" />}
        {children}
      </ConnectionButton>
      {isConnected && <ConnectedMenu {...props} isCompact />}
    </span>
  );
}

type ConnectedMenuProps = Omit<ConnectionStatusControlProps, "needsReauth" | "children"> & {
  /** Stands beside the button that reconnects. */
  readonly isCompact?: boolean;
};

function ConnectedMenu({
  enabled,
  disabledReason,
  canManage = true,
  canDisconnect = true,
  showDisconnect = true,
  isLoading,
  onDisconnect,
  extraDropdownItems,
  analyticsId,
  isCompact = false,
}: ConnectedMenuProps) {
  // All three must hold. With `canManage` false and extra entries given, the menu opens, but its
  // Disconnect is greyed out.
  const mayDisconnect = enabled && canManage && canDisconnect;
  const offersDisconnect = showDisconnect && onDisconnect !== undefined;
  // A menu needs something to choose. Extra entries are enough; Disconnect counts only if this
  // person may use it. With no extras, `onDisconnect` given and `canDisconnect` false, the result
  // is a locked "Connected" with the reason; without `onDisconnect` it is plain text.
  if (!extraDropdownItems && !(offersDisconnect && mayDisconnect)) {
    // The button that reconnects already stands there, so a second word on the state would
    // contradict it.
    if (isCompact) return null;
    if (offersDisconnect) {
      return <DisabledConnectionButton reason={disabledReason}>Connected</DisabledConnectionButton>;
    }
    return <span className="text-secondary-foreground text-sm">Connected</span>;
  }
  // From here on a Disconnect that can't be chosen has other entries for company. While loading
  // the menu still opens, and only Disconnect is held back.
  return (
    <DropdownMenu>
      {/* Why its entry that disconnects can't be chosen. */}
      <Tooltip content={mayDisconnect ? null : disabledReason}>
        <DropdownMenuTrigger
          variant="outline"
          size={isCompact ? "iconSm" : "sm"}
          aria-busy={isLoading}
          aria-label={isCompact ? "More actions" : undefined}
          analyticsId={`${analyticsId}-menu`}
          analyticsCategory="settings"
        >
          {isLoading && <Spinner />}
          {!isCompact && "Connected"}
          {!(isCompact && isLoading) && (
            <Icon name={isCompact ? "IconDotGrid1x3Horizontal" : "IconChevronDownSmall"} />
          )}
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent align="end">
        {extraDropdownItems}
        {offersDisconnect && (
          <DropdownMenuItem
            variant="danger"
            disabled={!mayDisconnect || isLoading}
            analyticsId={`${analyticsId}-disconnect`}
            analyticsCategory="settings"
            onSelect={onDisconnect}
          >
            Disconnect
          </DropdownMenuItem>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
