/*
 * Draws a labelled text area whose text lives with the caller: an edit goes up through the
 * callback and comes back as the value.
 */
import { useId } from "react";
import { Label } from "@/client/kit/forms/label";
import { Textarea } from "@/client/kit/forms/textarea";
import { PUBLISHING_CATEGORY } from "@/client/things/publication/publishing-category";

interface ReasonFieldProps {
  /**
   * Kept as typed, outer spaces included; the unpublish dialog trims it on sending.
   */
  readonly value: string;
  readonly onChange: (reason: string) => void;
  readonly disabled: boolean;
}

/** Why something was taken back, for its history. */
export function ReasonField({ value, onChange, disabled }: ReasonFieldProps) {
  // Ties the label to its text area without a fixed id that two fields could share.
  const id = useId();
  return (
    <div className="flex flex-col gap-1.5">
      <Label htmlFor={id}>Reason (optional)</Label>
      <Textarea
        id={id}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        disabled={disabled}
        analyticsId="agent-template-reason"
        analyticsCategory={PUBLISHING_CATEGORY}
        className="min-h-16 disabled:min-h-16"
      />
    </div>
  );
}
