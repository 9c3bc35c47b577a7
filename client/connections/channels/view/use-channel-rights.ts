import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { isChannelFeatureEnabled } from "./channel-state";
import { useOrgChannelContext } from "./org-channel-context";

/** What the signed-in person may do with the channel that is shown. */
export function useChannelRights() {
  const { availability } = useOrgChannelContext().channel;
  const { features } = useFeaturesConfig();
  const isAdmin = useIsOrgAdmin();
  return {
    isAdmin,
    /** Nobody connects or disconnects a channel that is switched off. */
    canManage: isAdmin && isChannelFeatureEnabled(availability, features),
    adminReason: isAdmin ? null : "Only admins can manage organization connections",
  };
}
