import type { ComponentProps } from "react";
import { Checkbox, type CheckboxProps } from "@/client/kit/forms/checkbox";

interface NotificationCheckboxProps extends Pick<CheckboxProps, "checked" | "disabled"> {
  readonly label: string;
  readonly analyticsId: string;
  readonly onChange: (isEnabled: boolean) => void;
}

/** One box of the grid. A mixed one turns on. */
export function NotificationCheckbox({
  label,
  analyticsId,
  onChange,
  ...props
}: NotificationCheckboxProps & Omit<ComponentProps<typeof Checkbox>, keyof NotificationCheckboxProps>) {
  return (
    <Checkbox
      {...props}
      aria-label={label}
      onCheckedChange={(isChecked) => onChange(isChecked)}
      analyticsId={`settings-notification-${analyticsId}`}
      analyticsCategory="settings"
      // Boxes that wait for an answer fade only when it takes long: a quick one would make whole columns flicker.
      className="data-disabled:transition-opacity data-disabled:delay-300"
    />
  );
}
