/*
 * A controlled field of several lines for a secret's value: the text goes to onChange untouched,
 * so checking it is up to the form that holds the state.
 */
import { Textarea } from "@/client/kit/forms/textarea";
import { SECRETS_CATEGORY, SecretField } from "./secret-form";

interface SecretValueFieldProps {
  readonly id: string;
  readonly analyticsId: string;
  readonly label: string;
  readonly placeholder: string;
  readonly value: string;
  readonly onChange: (value: string) => void;
}

/** Takes a credential as it is pasted, line breaks and spaces included. */
export function SecretValueField({ id, label, value, onChange, ...props }: SecretValueFieldProps) {
  // The remaining props, placeholder and analyticsId, are spread first, so the attributes written
  // after them win if names ever collide.
  return (
    <SecretField id={id} label={label} isRequired>
      <Textarea
        {...props}
        id={id}
        aria-required
        rows={4}
        spellCheck={false}
        autoComplete="off"
        className="min-h-24 font-mono text-xs md:text-xs"
        value={value}
        onChange={(event) => onChange(event.target.value)}
        analyticsCategory={SECRETS_CATEGORY}
      />
    </SecretField>
  );
}
