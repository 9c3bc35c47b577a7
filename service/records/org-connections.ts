import type { OrgConnection, OrgConnectionData } from "@/api/types";
import type { ServiceContext } from "../context";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";
import { type IndexedCount, indexedData } from "./indexed-data";
import { type Person, userOf } from "./people";

/** An outside tool that an admin installed for the whole organisation. */
export interface OrgConnectionRecord extends StoredRecord {
  readonly organization_id: string;
  readonly name: string;
  readonly created_at: string;
  /** When it was approved again, if it was. */
  readonly authorized_at?: string;
  readonly creator_id?: string;
  /** Why it must be connected again. */
  readonly trouble?: string | null;
  /** What was counted in it last, and when. */
  readonly indexed?: IndexedCount;
  /** When the refresh that runs will have counted anew, or the last one had. */
  readonly refresh_ends_at?: string;
  readonly encrypted_credentials?: string | null;
  readonly data: OrgConnectionData;
}

export const orgConnections = collection<OrgConnectionRecord>("org-connections");

export const orgConnectionsOf = lookup(orgConnections, ({ organization_id }) => organization_id);

export function orgConnectionAnswer(
  service: ServiceContext,
  reader: Person,
  record: OrgConnectionRecord,
): OrgConnection {
  const { id, name, created_at, authorized_at = created_at, creator_id, trouble = null, data } = record;
  return {
    id,
    name,
    created_at,
    authorized_at,
    data,
    editable: reader.role === "admin",
    should_reauthorize: trouble !== null,
    reauthorize_description: trouble,
    creator: userOf(service, creator_id),
    persisted_context: indexedData(service, record),
  };
}
