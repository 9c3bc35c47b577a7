import { useQuery } from "@tanstack/react-query";
import type { OrgConnection } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { orgConnectionsQuery } from "@/client/things/connection/connection-queries";
import { type OrgChannelStatus, resolveOrgChannels } from "./org-channel-status";

type OrgConnectionsStatus =
  | { readonly status: "pending" }
  | { readonly status: "success"; readonly connections: readonly OrgConnection[] }
  | {
      readonly status: "error";
      readonly error: unknown;
      readonly retry: () => void;
      readonly isRetrying: boolean;
    };

/** What the organisation has installed. Once loaded it stays, even if it can't be read anew. */
export function useOrgConnectionsStatus(): OrgConnectionsStatus {
  const { data, error, refetch, isFetching } = useQuery(orgConnectionsQuery);
  if (data) return { status: "success", connections: data.data };
  if (!error) return { status: "pending" };
  return { status: "error", error, retry: () => void refetch(), isRetrying: isFetching };
}

/** All channels for a list of them, which goes without installations that can't be loaded. */
export function useOrgChannelStatuses(): OrgChannelStatus[] {
  const { features } = useFeaturesConfig();
  const org = useOrgConnectionsStatus();
  if (org.status === "pending") return resolveOrgChannels(features, null);
  return resolveOrgChannels(features, org.status === "success" ? org.connections : []);
}
