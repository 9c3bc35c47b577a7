/*
 * Adapts the kit's switch to settings rows: `onChange` gets the new state alone, and the analytics
 * category is fixed.
 */
import { Switch } from "@/client/kit/forms/switch";

interface SettingsSwitchProps {
  readonly id: string;
  readonly analyticsId: string;
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
  readonly disabled?: boolean;
}

/** The switch of a settings row. */
export function SettingsSwitch({ analyticsId, onChange, ...props }: SettingsSwitchProps) {
  // An `analyticsId` of "persist-disk" is sent on as "persist-disk-switch".
  return (
    <Switch
      {...props}
      onCheckedChange={(checked) => onChange(checked)}
      analyticsId={`${analyticsId}-switch`}
      analyticsCategory="settings"
    />
  );
}
