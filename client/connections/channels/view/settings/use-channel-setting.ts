/*
 * Turns a boolean field of the organisation into the state and the change handler of a switch,
 * reading and writing through the same hook.
 */
import type { OrganizationUpdate } from "@/api/types";
import { useFreshOrgSettings } from "@/client/things/setting/use-fresh-org-settings";

type ChannelSettingField = keyof OrganizationUpdate &
  (
    | `slack_${"auto_join_channels" | "send_channel_join_message" | "ai_progress_blocks_enabled"}`
    | "linear_write_as_org"
    | `github_${"prs_as_user" | "require_user_account" | "review_can_approve" | "review_can_request_changes"}`
  );

/** Gives the switch of a field of the organisation what it shows and does. */
export function useChannelSetting() {
  const { org, setOrg } = useFreshOrgSettings();
  // Only exactly true counts as on, so a missing or null field shows as off.
  return (field: ChannelSettingField) => ({
    checked: org[field] === true,
    onChange: (checked: boolean) => {
      // Holds just the one field.
      const changes: Partial<Record<ChannelSettingField, boolean>> = { [field]: checked };
      void setOrg(changes);
    },
  });
}
