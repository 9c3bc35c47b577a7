/*
 * Draws a labelled switch for sharing with the organization, with a line on what that means. The
 * caller holds the value and gets each change through `onChange`.
 */
import { Label } from "@/client/kit/forms/label";
import { Switch } from "@/client/kit/forms/switch";

interface ShareWithOrgFieldProps {
  /**
   * Must be unique on the page, as the help text derives its own from it: "share" gives
   * "share-help", by which screen readers tie the text to the switch.
   */
  readonly id: string;
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
  readonly analyticsId: string;
}

/** Whether everyone in the organization may use the server. */
export function ShareWithOrgField({ id, checked, onChange, analyticsId }: ShareWithOrgFieldProps) {
  return (
    <div className="flex items-center justify-between gap-3">
      <div className="flex min-w-0 flex-col gap-0.5">
        <Label htmlFor={id}>Share with organization</Label>
        <p id={`${id}-help`} className="text-pretty text-secondary-foreground text-xs">
          Everyone can use it, with your keys and your sign-in.
        </p>
      </div>
      <Switch
        id={id}
        aria-describedby={`${id}-help`}
        checked={checked}
        onCheckedChange={(next) => onChange(next)}
        analyticsId={analyticsId}
        analyticsCategory="connections"
      />
    </div>
  );
}
