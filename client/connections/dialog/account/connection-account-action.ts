/*
 * Works out which actions an account allows and returns them as plain data, for a component to
 * draw. Each action carries its text, its analytics ids and the handler to call, so whoever draws
 * it needn't look at the connection again. They come in a fixed order: calendars, reconnecting,
 * disconnecting.
 */
import type { Connection } from "@/api/types";
import { canDisconnectConnection, getCalendarAccountId } from "@/client/things/connection/connection";

interface AccountAction {
  readonly label: string;
  readonly analyticsId: string;
  readonly onSelect: () => void;
}

/** What can be done with the account behind a connection. Reconnecting goes on at an outside address. */
export type ConnectionAccountAction =
  | (AccountAction & { readonly kind: "manage_calendars" | "disconnect" })
  | (AccountAction & {
      /**
       * Tells the two shapes apart, so the address and the description can be read only after
       * checking for this kind.
       */
      readonly kind: "reconnect";
      readonly description: string;
      readonly href: string;
      readonly linkAnalyticsId: string;
    });

interface AccountActionHandlers {
  readonly connectAddress: string;
  readonly onManageCalendars: () => void;
  /** Called when somebody follows the connect address. */
  readonly onReconnect: () => void;
  readonly onDisconnect: () => void;
}

export function connectionAccountActions(
  connection: Connection,
  { connectAddress, onManageCalendars, onReconnect, onDisconnect }: AccountActionHandlers,
): ConnectionAccountAction[] {
  const { connected, name, should_reauthorize, reauthorize_description } = connection;
  // A connector that is merely offered has no account to act on, whatever its other fields say.
  if (!connected) return [];
  const actions: ConnectionAccountAction[] = [];
  if (getCalendarAccountId(connection)) {
    actions.push({
      kind: "manage_calendars",
      label: "Manage Calendars",
      analyticsId: `connection-dialog-manage-calendars-${name}`,
      onSelect: onManageCalendars,
    });
  }
  // Needs both the demand and an address. With `should_reauthorize` set but `connectAddress`
  // empty, the action is left out, as its link would lead nowhere. An empty description falls back
  // to "Reconnect" too.
  if (should_reauthorize && connectAddress) {
    actions.push({
      kind: "reconnect",
      label: "Reconnect",
      description: reauthorize_description || "Reconnect",
      href: connectAddress,
      analyticsId: `connection-dialog-reconnect-button-${name}`,
      linkAnalyticsId: `connection-dialog-reconnect-${name}`,
      onSelect: onReconnect,
    });
  }
  if (canDisconnectConnection(connection)) {
    actions.push({
      kind: "disconnect",
      label: "Disconnect",
      analyticsId: `connection-dialog-disconnect-${name}`,
      onSelect: onDisconnect,
    });
  }
  return actions;
}
