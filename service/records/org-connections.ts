import type { OrgConnectionData } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";

/** An outside tool that an admin installed for the whole organisation. */
export interface OrgConnectionRecord extends StoredRecord {
  readonly organization_id: string;
  readonly name: string;
  readonly created_at: string;
  readonly data: OrgConnectionData;
}

export const orgConnections = collection<OrgConnectionRecord>("org-connections");

export const orgConnectionsOf = lookup(orgConnections, ({ organization_id }) => organization_id);
