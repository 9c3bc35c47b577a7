/*
 * Lets an organisation choose its default, image and subagent models, reset those choices, and set
 * whether models are enabled by default. Values are read from org and each change goes out through
 * setOrg as a patch of the touched fields, so the component holds no draft. One disabledReason
 * locks every control and is shown as the explanation. The selects show what org says, so a choice
 * appears once the caller passes the updated org.
 */
import type { LlmModelOption, LlmModelOptions } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { UserFacingModelSelect } from "@/client/things/model/user-facing-model-select";
import { SettingsField, SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSectionContent } from "@/client/things/setting/layout/settings-section";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import { modelSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/models";
import type { UserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { OrgModelSettingSelect } from "./org-model-setting-select";

/**
 * Both the patch that Reset sends and the source of the setting names below. A field added here is
 * cleared by Reset, counts towards enabling it, and becomes a setting that settingSelect accepts.
 * The default-enabled switch isn't part of it, so Reset leaves that alone.
 */
const NO_SELECTION = {
  default_model: null,
  default_image_model: null,
  default_subagent_model: null,
  high_capacity_subagent_model: null,
};
/**
 * Object.keys is typed as string[], so the cast brings back the exact field names needed to index
 * org.
 */
const SELECTIONS = Object.keys(NO_SELECTION) as (keyof typeof NO_SELECTION)[];

/**
 * Shared by the row's htmlFor and the switch's id, which must match for the label to belong to the
 * switch.
 */
const DEFAULT_ENABLED_ID = "org-llm-models-default-enabled";

interface ModelSettingsProps extends Pick<UserAndOrgSettings, "org" | "setOrg"> {
  /** The organisation's own models before the built-in ones. */
  readonly options: LlmModelOptions;
  /** Why the signed-in person can't change them. */
  readonly disabledReason: string | null;
}

/** Which model does what for the whole organisation. */
export function ModelSettings({ org, setOrg, options, disabledReason }: ModelSettingsProps) {
  // An answer without image models gives the image select an empty list rather than undefined.
  const { models, image_models = [] } = options;
  const isDisabled = disabledReason !== null;
  // One chosen model is enough to enable Reset; null and undefined both count as no choice.
  const hasSelection = SELECTIONS.some((setting) => org[setting]);
  // Builds the three plain selects; the default model has its own picker. For the two subagent
  // rows, offered holds copies whose default flag is replaced by the flag for that role. A model
  // with default true but no subagent_default is thus passed with default false, so the general
  // default isn't marked as the subagent one.
  const settingSelect = (id: string, setting: keyof typeof NO_SELECTION, offered: LlmModelOption[]) => (
    <SettingsField>
      <UserFacingModelSelect
        id={id}
        analyticsPrefix={id}
        value={org[setting] ?? null}
        onChange={(model) => void setOrg({ [setting]: model })}
        options={offered}
        disabled={isDisabled}
        disabledTooltip={disabledReason ?? undefined}
        showManageModelsLink={false}
      />
    </SettingsField>
  );
  return (
    <SettingsSectionContent>
      <SettingsRow
        setting={entries.defaultModel}
        subTitle={<span className="whitespace-pre-line">{entries.defaultModel.description}</span>}
      >
        <SettingsField>
          <OrgModelSettingSelect
            value={org.default_model}
            onChange={(model) => void setOrg({ default_model: model })}
            disabled={isDisabled}
            disabledTooltip={disabledReason}
          />
        </SettingsField>
      </SettingsRow>
      <SettingsRow setting={entries.imageModel} htmlFor="org-image-model">
        {settingSelect("org-image-model", "default_image_model", image_models)}
      </SettingsRow>
      <SettingsRow setting={entries.subagentModel} htmlFor="org-subagent-model">
        {settingSelect(
          "org-subagent-model",
          "default_subagent_model",
          models.map((model) => ({ ...model, default: model.subagent_default ?? false })),
        )}
      </SettingsRow>
      <SettingsRow setting={entries.highCapacitySubagentModel} htmlFor="org-high-capacity-subagent-model">
        {settingSelect(
          "org-high-capacity-subagent-model",
          "high_capacity_subagent_model",
          models.map((model) => ({ ...model, default: model.high_capacity_subagent_default ?? false })),
        )}
      </SettingsRow>
      <SettingsRow setting={entries.reset}>
        <DisabledReason reason={disabledReason}>
          <Button
            variant="outline"
            size="sm"
            disabled={isDisabled || !hasSelection}
            // Pressed, it has nothing more to reset.
            focusableWhenDisabled={!isDisabled}
            onClick={() => void setOrg(NO_SELECTION)}
            analyticsId="org-models-reset"
            analyticsCategory="settings"
          >
            Reset
          </Button>
        </DisabledReason>
      </SettingsRow>
      <SettingsRow setting={entries.defaultEnabled} htmlFor={DEFAULT_ENABLED_ID}>
        <DisabledReason reason={disabledReason}>
          <SettingsSwitch
            id={DEFAULT_ENABLED_ID}
            analyticsId={DEFAULT_ENABLED_ID}
            checked={org.llm_models_default_enabled ?? true}
            onChange={(isEnabled) => void setOrg({ llm_models_default_enabled: isEnabled })}
            disabled={isDisabled}
          />
        </DisabledReason>
      </SettingsRow>
    </SettingsSectionContent>
  );
}
