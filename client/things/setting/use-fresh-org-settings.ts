import { useEffect, useEffectEvent } from "react";
import { type UserAndOrgSettings, useUserAndOrgSettings } from "./use-user-and-org-settings";

/**
 * The settings for a page on which admins change the organisation. Others change it, too, and some lists are stored as a
 * whole: the organisation is read when the page opens, and when somebody comes back to it.
 */
export function useFreshOrgSettings(): UserAndOrgSettings {
  const settings = useUserAndOrgSettings();
  const refresh = useEffectEvent(() => {
    settings.refreshOrg().catch(() => {
      // The page goes on with what the session knows.
    });
  });
  useEffect(() => {
    const read = () => refresh();
    read();
    window.addEventListener("focus", read);
    return () => window.removeEventListener("focus", read);
  }, []);
  return settings;
}
