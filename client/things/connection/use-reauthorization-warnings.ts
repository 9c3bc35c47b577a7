import { useQuery } from "@tanstack/react-query";
import type { Connection, OrgConnection } from "@/api/types";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { formatReauthorizeDescription } from "./connection";
import { brokenConnectionsQuery, orgConnectionsQuery } from "./connection-queries";
import type { ReauthorizationWarning } from "./reauthorization-warnings";
import { splitByOwner } from "./use-connection-lists";

const NOTHING: readonly ReauthorizationWarning[] = [];

/** The user's own connections that must be connected again. */
export function useUserConnectionReauthorizationWarnings(): readonly ReauthorizationWarning[] {
  const { user } = useSession();
  const { data } = useQuery({ ...brokenConnectionsQuery, enabled: user !== null });
  return data ? toWarnings(splitByOwner(data.data, user?.id).personalConnections) : NOTHING;
}

/** The organization's, for those who can do something about them. */
export function useOrgConnectionSummary(enabled = false): readonly ReauthorizationWarning[] {
  const { data } = useQuery({ ...orgConnectionsQuery, enabled });
  return enabled && data ? toWarnings(data.data) : NOTHING;
}

/** How many connections wait for the signed-in person: their own, and for admins the organization's too. */
export function useReauthorizationWarningCount(): number {
  const own = useUserConnectionReauthorizationWarnings();
  const org = useOrgConnectionSummary(useIsOrgAdmin());
  return own.length + org.length;
}

function toWarnings(connections: readonly (Connection | OrgConnection)[]): ReauthorizationWarning[] {
  return connections
    .filter(({ should_reauthorize }) => should_reauthorize)
    .map(({ name, reauthorize_description }) => ({
      name,
      description: formatReauthorizeDescription(reauthorize_description),
    }));
}
