/*
 * Draws a settings row for a yes-or-no setting of the host. The row itself is there from the
 * start, and a flip of its switch goes to the setting's change. It keeps no state of its own.
 */
import type { IconName } from "@/client/kit/icons/registry";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import type { SettingsSearchEntry } from "@/client/things/setting/search-entries/settings-search-entry";
import type { HostSetting } from "./use-host-setting";

interface HostSwitchRowProps {
  readonly setting: SettingsSearchEntry;
  readonly icon: IconName;
  /**
   * Goes to the row as htmlFor and to the switch as its id, so it must be unique on the page.
   */
  readonly id: string;
  /** The switch's id, unless given. */
  readonly analyticsId?: string;
  readonly state: HostSetting<boolean>;
  readonly disabled?: boolean;
  readonly className?: string | undefined;
}

/** Something that the host does or doesn't do. Its switch shows once the host has told. */
export function HostSwitchRow({
  setting,
  icon,
  id,
  analyticsId = id,
  state,
  disabled = false,
  className,
}: HostSwitchRowProps) {
  // A value of false still draws the switch, unchecked; only undefined leaves it out.
  return (
    <SettingsRow setting={setting} Icon={icon} htmlFor={id} className={className}>
      {state.value !== undefined && (
        <SettingsSwitch
          id={id}
          analyticsId={analyticsId}
          checked={state.value}
          disabled={disabled}
          onChange={state.change}
        />
      )}
    </SettingsRow>
  );
}
