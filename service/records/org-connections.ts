import type { ExternalChannelType, OrgConnection, OrgConnectionData } from "@/api/types";
import type { ServiceContext } from "../context";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import { channels } from "./channels";
import { type Person, people, userAnswer } from "./people";

/** An outside tool that an admin installed for the whole organisation. */
export interface OrgConnectionRecord extends StoredRecord {
  readonly organization_id: string;
  readonly name: string;
  readonly created_at: string;
  readonly creator_id?: string;
  /** Why it must be connected again. */
  readonly trouble?: string | null;
  /** When what it holds was last counted. */
  readonly refreshed_at?: string;
  readonly encrypted_credentials?: string | null;
  readonly data: OrgConnectionData;
}

export const orgConnections = collection<OrgConnectionRecord>("org-connections");

export const orgConnectionsOf = lookup(orgConnections, ({ organization_id }) => organization_id);

const INDEXED: Partial<Record<OrgConnectionData["type"], readonly [ExternalChannelType, string]>> = {
  slack: ["slack_channel", "channels"],
  github_installation: ["github_repo", "repositories"],
  linear: ["linear_team", "teams"],
  discord: ["discord_channel", "channels"],
  microsoft_teams: ["microsoft_teams_channel", "channels"],
};

export function orgConnectionAnswer(
  service: ServiceContext,
  reader: Person,
  {
    organization_id,
    creator_id,
    trouble,
    refreshed_at,
    encrypted_credentials,
    ...record
  }: OrgConnectionRecord,
): OrgConnection {
  const creator = people(service.store).get(creator_id ?? "");
  const indexed = INDEXED[record.data.type];
  return {
    ...record,
    editable: reader.role === "admin",
    should_reauthorize: Boolean(trouble),
    reauthorize_description: trouble ?? null,
    creator: creator ? userAnswer(service, creator) : null,
    persisted_context: indexed
      ? {
          items: [countOf(service.store, organization_id, indexed)],
          refreshed_at: refreshed_at ?? record.created_at,
        }
      : null,
  };
}

function countOf(
  store: Store,
  organizationId: string,
  [type, label]: readonly [ExternalChannelType, string],
) {
  const own = channels(store)
    .list()
    .filter((channel) => channel.organization_id === organizationId && channel.type === type);
  return { type, label, count: own.length };
}
