import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";

interface ChannelSettingToggleProps {
  readonly id: string;
  readonly label: string;
  readonly description: string;
  /** What the setting leaves as it is. */
  readonly note?: string;
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
}

/** Something that the organisation decides about a channel: admins with the switch, others see how it stands. */
export function ChannelSettingToggle({
  id,
  label,
  description,
  note,
  checked,
  onChange,
}: ChannelSettingToggleProps) {
  const isAdmin = useIsOrgAdmin();
  return (
    <SettingsRow
      htmlFor={id}
      label={label}
      subTitle={
        <>
          <p>{description}</p>
          {note && <p className="mt-1">{note}</p>}
        </>
      }
    >
      <DisabledReason reason={isAdmin ? null : "Only admins can change this setting"} side="left">
        <SettingsSwitch id={id} analyticsId={id} checked={checked} onChange={onChange} disabled={!isAdmin} />
      </DisabledReason>
    </SettingsRow>
  );
}
