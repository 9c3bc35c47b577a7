/*
 * Draws a settings row in which apps are picked from a searchable list. The choices come from the
 * features config, the picked names from the host's setting, and each change hands the new list to
 * that setting. Only the search text is kept here.
 */
import { useState } from "react";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { MultiSelect } from "@/client/kit/forms/multi-select";
import type { IconName } from "@/client/kit/icons/registry";
import type { HostSetting } from "@/client/settings/desktop/host/use-host-setting";
import { SettingsField, SettingsRow } from "@/client/things/setting/layout/settings-row";
import type { SettingsSearchEntry } from "@/client/things/setting/search-entries/settings-search-entry";

interface MeetingAppsRowProps {
  readonly setting: SettingsSearchEntry;
  readonly icon: IconName;
  /** Names as people know them. */
  readonly state: HostSetting<string[]>;
  readonly disabled?: boolean;
  readonly className?: string | undefined;
}

/** Some of the applications that meetings are held with. */
export function MeetingAppsRow({ setting, icon, state, disabled = false, className }: MeetingAppsRowProps) {
  const [searchText, setSearchText] = useState("");
  const apps = useFeaturesConfig().config.microphone_activity_processes ?? [];
  // Names that the config doesn't list stay selected: with ["Old Phone"] from the host, it is
  // shown as chosen though it isn't among the items.
  const chosen = state.value ?? [];
  return (
    <SettingsRow setting={setting} Icon={icon} className={className}>
      <SettingsField>
        <MultiSelect
          items={apps.map(({ display_name }) => toItem(display_name))}
          selectedValues={chosen.map(toItem)}
          onSelectedValuesChange={state.change}
          searchValue={searchText}
          onSearchValueChange={setSearchText}
          placeholder="Select apps..."
          emptyMessage="No apps found."
          // A choice made before the host has told its list would replace that.
          disabled={disabled || !state.value}
        />
      </SettingsField>
    </SettingsRow>
  );
}

function toItem(name: string) {
  // The name is the value too, so the select reports plain names, just what the setting's change
  // takes.
  return { value: name, label: name };
}
