/*
 * Lists the person's defaults: coding agent, model, time zone, clock and transcription language.
 * Each control shows a value from `user` and writes its change at once through `setUser`, with
 * only the one property it is about, so there is no save step and no local draft. The organisation
 * is needed for just one row, where its default model is shown as the inherited one.
 */
import { TimezoneSelect } from "@/client/kit/pickers/timezone-select";
import { TranscriptionLanguageSelect } from "@/client/things/model/languages/transcription-language-select";
import { SettingsField, SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSectionContent } from "@/client/things/setting/layout/settings-section";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import { profileSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/profile";
import type { UserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { DefaultCodingAgentField } from "./default-coding-agent-field";
import { DefaultModelField } from "./default-model-field";

/**
 * Each id is given to the row as `htmlFor` and to its control, and the two must agree for the
 * label to work. The model row has none, as its field takes no id.
 */
const IDS = {
  codingAgent: "default-coding-agent",
  timezone: "user-timezone",
  clock: "use-24-hour-clock",
  language: "transcription-language",
};

/** What holds for the person wherever nothing else is chosen. */
export function ProfileDefaults({
  user,
  setUser,
  org,
}: Pick<UserAndOrgSettings, "user" | "setUser" | "org">) {
  // Missing values are settled here, before the controls see them. The clock counts as 24-hour
  // until the person has said otherwise, and `??` keeps a stored `false`, which `||` would turn
  // back into true. Model and language become null, which their fields take for no choice.
  return (
    <SettingsSectionContent>
      <SettingsRow setting={entries.defaultCodingAgent} htmlFor={IDS.codingAgent}>
        <SettingsField>
          <DefaultCodingAgentField
            id={IDS.codingAgent}
            value={user.default_coding_agent}
            onChange={(default_coding_agent) => void setUser({ default_coding_agent })}
          />
        </SettingsField>
      </SettingsRow>
      <SettingsRow setting={entries.defaultModel}>
        <SettingsField>
          <DefaultModelField
            value={user.default_model ?? null}
            organizationDefault={org.default_model ?? null}
            onChange={(default_model) => void setUser({ default_model })}
          />
        </SettingsField>
      </SettingsRow>
      <SettingsRow setting={entries.timezone} htmlFor={IDS.timezone}>
        <SettingsField>
          <TimezoneSelect
            id={IDS.timezone}
            value={user.timezone}
            onChange={(timezone) => void setUser({ timezone })}
            width="full"
          />
        </SettingsField>
      </SettingsRow>
      <SettingsRow setting={entries.use24HourClock} htmlFor={IDS.clock}>
        <SettingsSwitch
          id={IDS.clock}
          analyticsId={IDS.clock}
          checked={user.use_24h_clock ?? true}
          onChange={(use_24h_clock) => void setUser({ use_24h_clock })}
        />
      </SettingsRow>
      <SettingsRow setting={entries.transcriptionLanguage} htmlFor={IDS.language}>
        <SettingsField>
          <TranscriptionLanguageSelect
            id={IDS.language}
            value={user.default_transcription_language ?? null}
            onChange={(default_transcription_language) => void setUser({ default_transcription_language })}
          />
        </SettingsField>
      </SettingsRow>
    </SettingsSectionContent>
  );
}
