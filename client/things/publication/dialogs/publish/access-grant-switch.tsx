/*
 * Draws the switch that lets an automation lend its access to those who install it, with a text on
 * what that means. The value is the caller's: the switch shows what it is given and reports a
 * change.
 */
import { useId } from "react";
import { Label } from "@/client/kit/forms/label";
import { Switch } from "@/client/kit/forms/switch";
import { PUBLISHING_CATEGORY } from "@/client/things/publication/publishing-category";

interface AccessGrantSwitchProps {
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
  readonly disabled: boolean;
}

export function AccessGrantSwitch({ checked, onChange, disabled }: AccessGrantSwitchProps) {
  const id = useId();
  // A second id, so that screen readers announce the explanation as the description of the switch
  // and not as part of its label.
  const aboutId = useId();
  return (
    <div className="flex items-start gap-4">
      <div className="flex min-w-0 flex-1 flex-col gap-0.5">
        <Label htmlFor={id}>Let installers use this automation's access</Label>
        <p id={aboutId} className="text-secondary-foreground text-xs">
          Its runs may then do what their own restrictions don't allow. An admin always reviews that.
        </p>
      </div>
      <Switch
        id={id}
        aria-describedby={aboutId}
        checked={checked}
        onCheckedChange={onChange}
        disabled={disabled}
        analyticsId="publish-agent-template-grant-access"
        analyticsCategory={PUBLISHING_CATEGORY}
      />
    </div>
  );
}
