import type { Organization } from "@/api/types";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import type { UserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";

let lastAddition: Promise<unknown> = Promise.resolve();

/**
 * Lets agents reach one more host, and resolves to whether that was stored. Hosts are added one after the other, each
 * to the list that the one before has left, or another admin.
 */
export function addToAllowlist(
  host: string,
  organization: Organization,
  { setOrg, refreshOrg }: Pick<UserAndOrgSettings, "setOrg" | "refreshOrg">,
): Promise<boolean> {
  const addition = lastAddition.then(async () => {
    await refreshOrg().catch(() => {
      // Saving will fail as well then, and tell why.
    });
    const hosts = (currentOrganization() ?? organization).allowed_url_patterns?.trim() ?? "";
    if (hosts.split("\n").includes(host)) return true;
    return setOrg({ allowed_url_patterns: hosts === "" ? host : `${hosts}\n${host}` });
  });
  lastAddition = addition;
  return addition;
}

/** As the service last answered it, which the session learns a moment later. */
function currentOrganization(): Organization | null | undefined {
  return appQueryClient.getQueryData(apiQueryOptions("get", "/users/me").queryKey)?.data.organization;
}
