import type { ExternalChannelType, IndexedDataItem, OrgConnectionData, PersistedContext } from "@/api/types";
import type { ServiceContext } from "../context";
import { channelsOfInstallation } from "./channels";
import type { OrgConnectionRecord } from "./org-connections";

export interface IndexedCount {
  readonly count: number;
  readonly refreshed_at: string;
}

const REFRESH_MS = 8000;

/** What is counted in each tool. A single one is shown without its label's last letter. */
const INDEXED: Partial<Record<OrgConnectionData["type"], readonly [ExternalChannelType, string]>> = {
  slack: ["slack_channel", "channels"],
  github_installation: ["github_repo", "repos"],
  linear: ["linear_team", "teams"],
  discord: ["discord_channel", "channels"],
  microsoft_teams: ["microsoft_teams_channel", "channels"],
};

/** What is known of a tool's content. Before the first count has ended there is nothing to show. */
export function indexedData(service: ServiceContext, record: OrgConnectionRecord): PersistedContext | null {
  const [type, label] = INDEXED[record.data.type] ?? [];
  if (!type || !label) return null;
  const counted = lastCount(service, record);
  const items: IndexedDataItem[] = counted ? [{ type, label, count: counted.count }] : [];
  return { items, refreshed_at: counted?.refreshed_at ?? null };
}

/** What changes in a tool's record when it is counted anew. Until that has ended the last count stands. */
export function startRefresh(
  service: ServiceContext,
  record: OrgConnectionRecord,
): Pick<OrgConnectionRecord, "indexed" | "refresh_ends_at"> {
  const now = service.clock.now();
  if (record.refresh_ends_at && Date.parse(record.refresh_ends_at) > now) return {};
  const counted = lastCount(service, record);
  return { ...(counted && { indexed: counted }), refresh_ends_at: new Date(now + REFRESH_MS).toISOString() };
}

function lastCount(
  { store, clock }: ServiceContext,
  { id, indexed, refresh_ends_at: end }: OrgConnectionRecord,
): IndexedCount | undefined {
  if (!end || Date.parse(end) > clock.now()) return indexed;
  return { count: channelsOfInstallation(store, id).length, refreshed_at: end };
}
