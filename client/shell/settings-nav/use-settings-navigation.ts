/*
 * Joins session, switches and router into what a list of settings commands needs: whether a
 * settings page is open, the entries, and a function that goes to one. The entries are built anew
 * on each render.
 */
import { useLocation, useNavigate } from "@tanstack/react-router";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { isSettingsPath } from "@/client/core/navigation/settings-area";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { buildSettingsCommandItems } from "./settings-command-items";

/** The settings pages as commands, and the way to them. */
export function useSettingsNavigation(onNavigate: () => void) {
  const navigate = useNavigate();
  const path = useLocation({ select: ({ pathname }) => pathname });
  const { user } = useSession();
  const { features } = useFeaturesConfig();
  return {
    isOnSettingsPage: isSettingsPath(path),
    settingsCommandItems: buildSettingsCommandItems({
      features,
      userEmail: user?.email ?? "",
      userIsAdmin: isOrgAdmin(user),
    }),
    // onNavigate runs as soon as the navigation has been started, without waiting for the page to
    // load.
    navigateToSettingsPage: (to: string) => {
      void navigate({ to });
      onNavigate();
    },
  };
}
