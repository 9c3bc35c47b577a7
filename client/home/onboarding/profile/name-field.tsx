/*
 * Draws one labelled name input that its parent controls, and explains itself when locked. It
 * holds no text of its own: each change goes up through onChange and comes back as value.
 */
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { MAX_NAME_LENGTH } from "@/shared/name-length";

interface NameFieldProps {
  readonly id: string;
  readonly label: string;
  readonly autoComplete: "given-name" | "family-name";
  /**
   * Null and undefined are drawn as an empty string, which keeps the input controlled by React.
   */
  readonly value: string | null | undefined;
  readonly onChange: (name: string) => void;
  /** The organisation's directory keeps it. */
  readonly isLocked: boolean | undefined;
}

/**
 * An undefined lock counts as open. When locked, the same flag disables the input and supplies the
 * reason.
 */
export function NameField({ id, label, autoComplete, value, onChange, isLocked = false }: NameFieldProps) {
  return (
    <div className="grid gap-2">
      <Label htmlFor={id}>{label}</Label>
      <DisabledReason
        reason={isLocked ? "Managed by your identity provider via directory sync" : null}
        className="w-full"
      >
        <Input
          id={id}
          value={value ?? ""}
          onChange={(event) => onChange(event.target.value)}
          maxLength={MAX_NAME_LENGTH}
          autoComplete={autoComplete}
          disabled={isLocked}
          analyticsId={id}
          analyticsCategory="onboarding"
          className="w-full"
        />
      </DisabledReason>
    </div>
  );
}
