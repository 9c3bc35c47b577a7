/*
 * Draws one connection as a card and decides what a press on it does. The mark, status line and
 * tooltip come from connectionCardState, while the kind of connector and the opens mode choose the
 * cover. In "dialog" mode a cover either sets the card's isOpen state, which shows
 * ConnectionDialog, or serves as the trigger of a ConnectSetupDialog, which leaves that state
 * alone. A link can set the same state through autoOpen, and the parent then hears of it. Dialogs
 * wrapped in KeptDialog are mounted at their first opening and stay mounted after it.
 */
import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import type { Connection, User } from "@/api/types";
import { ConnectSetupDialog } from "@/client/connections/dialog/connection-connect-control";
import { ConnectionDialog } from "@/client/connections/dialog/connection-dialog";
import { RecommendedConnectorMark } from "@/client/connections/dialog/connector/recommended-connector-mark";
import { useConnectTracking } from "@/client/connections/dialog/use-connect-tracking";
import { ManageCalendarsDialog } from "@/client/connections/setup/manage-calendars-dialog";
import { ConnectionUsersAvatar } from "@/client/connections/sharing/received/connection-users-avatar";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { Badge } from "@/client/kit/basics/badge";
import { CoverLink } from "@/client/kit/basics/cover-link";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ConnectionLogo, ConnectionLogoWithOwner } from "@/client/things/connection/cards/connection-logo";
import {
  ConnectorCard,
  ConnectorCardMark,
  CoverButton,
  sharedConnectionHighlight,
} from "@/client/things/connection/cards/connector-card";
import {
  getCalendarAccountId,
  getConnectionSetupUserId,
  getConnectorKind,
  isConnectionSharedWithOrg,
} from "@/client/things/connection/connection";
import { type ConnectionCardState, connectionCardState } from "./connection-card-state";

/** What a press on a card opens: the connector's own page, or a dialog over this one. */
export type CardOpens = "page" | "dialog";

interface ConnectionCardProps {
  readonly connection: Connection;
  /**
   * Decides more than the press: the calendar button and the interactive avatars are there only
   * with "dialog".
   */
  readonly opens: CardOpens;
  /** Without them the card tells nothing of the people who use it. */
  readonly usersById?: ReadonlyMap<string, User> | undefined;
  /** A link asks for its dialog. */
  readonly autoOpen?: boolean;
  /**
   * Called once the dialog state has been set because of autoOpen, not when a person presses the
   * card, so that the parent can drop its request.
   */
  readonly onAutoOpenConsumed?: (() => void) | undefined;
  readonly className?: string | undefined;
}

/** One connector as a row that leads to whatever can be done with it. */
export function ConnectionCard({
  connection,
  opens,
  usersById,
  autoOpen = false,
  onAutoOpenConsumed,
  className,
}: ConnectionCardProps) {
  // Shared by the cover, the link and the dialog's own closing, so whichever acts last decides.
  const [isOpen, setIsOpen] = useState(false);
  // Changes by itself once a connect that was begun here has ended elsewhere.
  useConnectTracking(connection);

  // An effect event sees the latest onAutoOpenConsumed without being a dependency, so a parent
  // that passes a new function at each render does not run the effect again and reopen a closed
  // dialog.
  const followLink = useEffectEvent(() => {
    setIsOpen(true);
    onAutoOpenConsumed?.();
  });
  // Runs on mount and when autoOpen changes. Going back to false does not close the dialog; going
  // from false to true again opens it again.
  useEffect(() => {
    if (autoOpen) followLink();
  }, [autoOpen]);

  const { name, share, is_recommended, connected_user_ids: userIds } = connection;
  const state = connectionCardState(connection);
  // Turned into a user through usersById further down, so without that map the dialog gets no
  // setupBy, even where there is an id.
  const setupUserId = getConnectionSetupUserId(connection);
  const isDialog = opens === "dialog";
  const logo = <ConnectionLogo connection={connection} fallbackUrl={mcpLogoUrl} className="size-7" />;
  // The recommended mark takes the status line's place, so it shows only where there is no status.
  // A recommended connector that is not connected has its description left out of the state and
  // gets the mark; one that must be authorized again has its reason as status and shows that
  // instead.
  const isRecommended = is_recommended && !state.status && !share;
  return (
    <>
      <Tooltip content={state.tooltip}>
        <ConnectorCard
          cover={<CardCover connection={connection} opens={opens} onOpen={() => setIsOpen(true)} />}
          logo={share ? <ConnectionLogoWithOwner logo={logo} owner={share.owner} /> : logo}
          title={
            <>
              <span className="truncate">{share?.label ? `${name} · ${share.label}` : name}</span>
              {isConnectionSharedWithOrg(connection) && (
                <Badge variant="outline" size="sm">
                  Shared with org
                </Badge>
              )}
            </>
          }
          subtitle={
            isRecommended ? (
              <RecommendedConnectorMark className="h-auto border-0 px-0 font-normal text-secondary-foreground text-xs" />
            ) : (
              state.status && (
                <span className={cn(state.mark === "warning" && "text-warning")}>{state.status}</span>
              )
            )
          }
          className={cn(share && sharedConnectionHighlight, className)}
        >
          {usersById && userIds && userIds.length > 0 && (
            <ConnectionUsersAvatar
              userIds={userIds}
              usersById={usersById}
              interactive={isDialog}
              // What can be pointed at lies over the card's own button.
              className={cn("shrink-0 -space-x-1", isDialog && "relative z-1")}
            />
          )}
          {isDialog && <ManageCalendarsButton connection={connection} />}
          <StatusMark state={state} />
        </ConnectorCard>
      </Tooltip>
      <KeptDialog open={isOpen}>
        <ConnectionDialog
          connection={connection}
          setupBy={setupUserId ? usersById?.get(setupUserId) : undefined}
          open={isOpen}
          onOpenChange={setIsOpen}
        />
      </KeptDialog>
    </>
  );
}

interface CardCoverProps {
  readonly connection: Connection;
  readonly opens: CardOpens;
  readonly onOpen: () => void;
}

/**
 * Picks what lies over the card. The order of the checks matters: disabled comes first, then the
 * mode, and only then the kinds that differ in how they connect.
 */
function CardCover({ connection, opens, onOpen }: CardCoverProps) {
  const { name, slug } = connection;
  const kind = getConnectorKind(connection);
  // Stands before the check of the mode, so that a disabled connector gets neither a link nor a
  // button. Its card still has the tooltip with the reason.
  if (kind === "disabled") return null;
  if (opens === "page") {
    return (
      <CoverLink
        to="/customize/connectors/$slug"
        params={{ slug }}
        aria-label={name}
        data-tab-title={name}
        analyticsId="connection-card-open-page"
        analyticsCategory="customize"
      />
    );
  }
  // Only this kind uses the card's own ConnectionDialog. The kinds left after it bring their
  // dialog with them and never call onOpen, which is why findAutoOpened accepts nothing but
  // "details".
  if (kind === "details") return <CoverButton label={name} onClick={onOpen} />;
  return <ConnectSetupDialog kind={kind} connection={connection} trigger={<CoverButton label={name} />} />;
}

/**
 * Keeps an open state of its own, so the calendars and the connection's dialog open and close
 * independently. Without a calendar account it draws nothing; the state hook still has to run
 * before that return, as hooks must be called in the same order at each render.
 */
function ManageCalendarsButton({ connection }: { readonly connection: Connection }) {
  const [isOpen, setIsOpen] = useState(false);
  const accountId = getCalendarAccountId(connection);
  if (!accountId) return null;
  return (
    // Takes no room at rest, so that the people on all cards stand below each other. The Tab key reaches it all the same.
    <span className="not-pointer-coarse:sr-only group-focus-within/connector:not-sr-only group-hover/connector:not-sr-only">
      <IconButton
        label="Manage Calendars"
        size="iconXs"
        analyticsId={`connection-manage-calendars-${connection.name}`}
        analyticsCategory="settings"
        onClick={() => setIsOpen(true)}
      >
        <Icon name="IconCalendar2" className="text-icon-stroke" />
      </IconButton>
      <KeptDialog open={isOpen}>
        <ManageCalendarsDialog accountId={accountId} open={isOpen} onOpenChange={setIsOpen} />
      </KeptDialog>
    </span>
  );
}

/**
 * "connected" and "available" both fall to the default and differ only in isConnected, so a new
 * mark without a case of its own would look like an available one.
 */
function StatusMark({ state: { mark, markLabel } }: { readonly state: ConnectionCardState }) {
  switch (mark) {
    case "warning":
      return <Icon name="IconTriangleExclamation" aria-label={markLabel} className="shrink-0 text-warning" />;
    case "disabled":
      return <Icon name="IconLock" aria-label={markLabel} className="shrink-0 text-icon-stroke" />;
    default:
      return <ConnectorCardMark isConnected={mark === "connected"} />;
  }
}

interface KeptDialogProps {
  readonly open: boolean;
  readonly children: ReactNode;
}

/** A page has many cards and few opened dialogs. Once there, a dialog stays to close as others do. */
function KeptDialog({ open, children }: KeptDialogProps) {
  // Goes from false to true and never back. With open going false, true, false, the children are
  // absent, then mounted, then still mounted with their own open at false, which lets them play
  // their closing.
  const [wasOpen, setWasOpen] = useState(open);
  // Setting state while rendering makes React render this component again at once. The check of
  // wasOpen ends that after one round; without it the render would loop.
  if (open && !wasOpen) setWasOpen(true);
  return wasOpen || open ? children : null;
}
