/*
 * Sets what work in the organisation starts from: task tracker, time zone, standing instructions
 * and, where the visibility rules allow it, whether publishing an agent needs approval. It keeps
 * no state of its own: values are read from `org`, and a change goes to `setOrg` with its single
 * field. One reason for being disabled holds for all the rows.
 */
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { Textarea } from "@/client/kit/forms/textarea";
import { TimezoneSelect } from "@/client/kit/pickers/timezone-select";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { organizationSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/organization";
import {
  buildSettingsVisibilityContext,
  isSettingVisible,
} from "@/client/things/setting/search-entries/setting-rules";
import { MAX_STANDING_INSTRUCTIONS_LENGTH } from "@/shared/text-length";
import { OrgFieldRow, type OrgSettings, OrgSwitchRow } from "../org-settings-row";
import { TaskTrackerSelect } from "./task-tracker-select";

/**
 * Given to a row and to its control alike, so that the label and the control belong together. The
 * id of the instructions is their analytics id too.
 */
const IDS = {
  taskTracker: "org-task-tracker",
  timezone: "org-timezone",
  instructions: "org-instructions",
  marketplaceApproval: "org-marketplace-approval",
};

/** With what work begins: its tools, its clock, and what the assistant keeps in mind. */
export function WorkDefaults(settings: OrgSettings) {
  const { org, setOrg, disabledReason } = settings;
  const isDisabled = disabledReason !== null;
  // Both hooks are called up here and not beside the switch, because a hook mustn't depend on a
  // condition. The features and the user together decide whether the approval row is shown.
  const context = buildSettingsVisibilityContext(useFeaturesConfig().features, useSession().user);
  // Instructions are sent on each change and untrimmed, so the value in `org` can go straight back
  // into the field without a draft like the one the name has. This needs `setOrg` to show in `org`
  // at once, or typing would lag. An emptied field is stored as `null`, and `null` is shown as an
  // empty field. For the approval switch a missing value counts as off.
  return (
    <>
      <OrgFieldRow setting={entries.taskTracker} id={IDS.taskTracker} disabledReason={disabledReason}>
        <TaskTrackerSelect {...settings} id={IDS.taskTracker} />
      </OrgFieldRow>
      <OrgFieldRow setting={entries.timezone} id={IDS.timezone} disabledReason={disabledReason}>
        <TimezoneSelect
          id={IDS.timezone}
          value={org.default_timezone}
          onChange={(default_timezone) => void setOrg({ default_timezone })}
          width="full"
          disabled={isDisabled}
        />
      </OrgFieldRow>
      <SettingsRow
        setting={entries.instructions}
        htmlFor={IDS.instructions}
        below={
          <DisabledReason reason={disabledReason} className="w-full">
            <Textarea
              id={IDS.instructions}
              value={org.instructions ?? ""}
              maxLength={MAX_STANDING_INSTRUCTIONS_LENGTH}
              onChange={(event) => void setOrg({ instructions: event.target.value || null })}
              placeholder="We write British English, and dates as 3 March."
              disabled={isDisabled}
              analyticsId={IDS.instructions}
              analyticsCategory="settings"
              className="max-h-80 min-h-20"
            />
          </DisabledReason>
        }
      />
      {isSettingVisible(entries.marketplaceApproval, context) && (
        <OrgSwitchRow
          setting={entries.marketplaceApproval}
          id={IDS.marketplaceApproval}
          checked={org.agent_publication_requires_approval ?? false}
          onChange={(on) => void setOrg({ agent_publication_requires_approval: on })}
          disabledReason={disabledReason}
        />
      )}
    </>
  );
}
