import type { CurrentUser } from "@/api/types";
import { organizationIconUrl } from "@/client/core/accounts/session-account";
import type { AccountSwitchTarget } from "@/client/core/storage/account-switch";

/** What a window tells of a person's account while it loads anew for it. */
export function switchTarget({ id, email, organization }: CurrentUser): AccountSwitchTarget {
  return {
    userId: id,
    email,
    organizationName: organization?.name,
    organizationIconUrl: organizationIconUrl(organization),
  };
}
