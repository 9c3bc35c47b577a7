import type { NativeConnectionUser, NativeConnectionWorkspace } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** Somebody's account in an outside service. */
export interface ConnectionAccount extends StoredRecord {
  readonly organization_id: string;
  readonly user_id: string;
  readonly connector_key: string;
  readonly connected_at: string;
  /** What the outside service calls it. */
  readonly label: string | null;
  readonly account?: NativeConnectionUser | null;
  readonly workspace?: NativeConnectionWorkspace | null;
  /** Why it must be connected again before it can be used. */
  readonly trouble?: string | null;
  /** The key or token, made unreadable for this record's id. */
  readonly encrypted_credentials: string | null;
  /** Of a calendar account: what it holds, and what of it is synced. */
  readonly calendars?: readonly CalendarRecord[];
}

export interface CalendarRecord {
  readonly id: string;
  readonly name: string;
  readonly description: string | null;
  readonly background_color: string | null;
  readonly selected: boolean;
}

export const connectionAccounts = collection<ConnectionAccount>("connection-accounts");

export const accountsOf = lookup(connectionAccounts, ({ user_id }) => user_id);

const accountsIn = lookup(connectionAccounts, ({ organization_id, connector_key }) =>
  placeKey(organization_id, connector_key),
);

/** Everybody's accounts of one connector. */
export function accountsAt(store: Store, organizationId: string, connectorKey: string) {
  return accountsIn(store, placeKey(organizationId, connectorKey));
}

function placeKey(organizationId: string, connectorKey: string): string {
  return `${organizationId}/${connectorKey}`;
}
