import { useEffect } from "react";
import type { UserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";

/** Gives people without a time zone the one of their browser. Nobody waits for it, so that its failure is silent. */
export function useBrowserTimezone({ user, setUser }: Pick<UserAndOrgSettings, "user" | "setUser">): void {
  useEffect(() => {
    if (user.timezone) return;
    const timezone = Intl.DateTimeFormat().resolvedOptions().timeZone;
    if (timezone) void setUser({ timezone }, { failSilently: true });
  });
}
