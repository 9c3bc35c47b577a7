import type { RestrictionPolicyBody, ShareGrantee } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import { isAmongGrantees } from "./groups";
import { mcpServers } from "./mcp-servers";
import type { Person } from "./people";

/** Lets others use somebody's connection, within a policy of its own. */
export interface ConnectionShareRecord extends StoredRecord {
  readonly organization_id: string;
  readonly owner_id: string;
  /** An account or an MCP server. */
  readonly connection_id: string;
  readonly label: string | null;
  readonly grantees: readonly ShareGrantee[];
  /** Who has added it. They keep it when it is no longer shared with them, and can't use it then. */
  readonly installed_user_ids: readonly string[];
  /** Denies everything but what it says of the connection's one system. */
  readonly policy: RestrictionPolicyBody;
  readonly version: number;
}

export const connectionShares = collection<ConnectionShareRecord>("connection-shares");

const sharesIn = lookup(connectionShares, ({ organization_id }) => organization_id);

export const sharesOfOwner = lookup(connectionShares, ({ owner_id }) => owner_id);

export const sharesOfConnection = lookup(connectionShares, ({ connection_id }) => connection_id);

/** While everybody has a server, its shares wait: nobody needs them then, and they hold again once that has ended. */
export function isNeeded(store: Store, { connection_id }: ConnectionShareRecord): boolean {
  return !mcpServers(store).get(connection_id)?.shared_with_org;
}

export function isGranted(store: Store, { grantees }: ConnectionShareRecord, person: Person): boolean {
  return grantees.some((grantee) => isAmongGrantees(store, grantee, person));
}

/** What others share with a person, and what they added before it was taken back. */
export function sharesWith(store: Store, person: Person): ConnectionShareRecord[] {
  return sharesIn(store, person.organization_id).filter(
    (share) =>
      share.owner_id !== person.id &&
      isNeeded(store, share) &&
      (share.installed_user_ids.includes(person.id) || isGranted(store, share, person)),
  );
}
