import type { ReactNode } from "react";
import { Input, type InputProps } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";

export const ORG_MODELS_CATEGORY = "org-models";

interface OrgModelFieldProps {
  /** Of the control, which is also what analytics calls it. */
  readonly id: string;
  readonly label: string;
  readonly help?: ReactNode;
  readonly children: ReactNode;
}

/** A field of the dialogs in which models are set up, with its name over it and its help below. */
export function OrgModelField({ id, label, help, children }: OrgModelFieldProps) {
  return (
    <div className="flex min-w-0 flex-1 flex-col gap-1.5">
      <Label htmlFor={id}>{label}</Label>
      {children}
      {help && (
        <p id={helpId(id)} className="text-pretty text-secondary-foreground text-xs">
          {help}
        </p>
      )}
    </div>
  );
}

/** What describes the control of a field that has a help text. */
export function helpId(id: string): string {
  return `${id}-help`;
}

interface OrgModelInputProps
  extends Omit<OrgModelFieldProps, "children">,
    Pick<InputProps, "placeholder" | "type" | "inputMode" | "disabled" | "ref" | "aria-invalid"> {
  readonly value: string;
  readonly onChange?: (value: string) => void;
}

export function OrgModelInput({ id, label, help, onChange, ...props }: OrgModelInputProps) {
  return (
    <OrgModelField id={id} label={label} help={help}>
      <Input
        {...props}
        id={id}
        aria-describedby={help ? helpId(id) : undefined}
        autoComplete="off"
        spellCheck={false}
        onChange={(event) => onChange?.(event.target.value)}
        analyticsId={id}
        analyticsCategory={ORG_MODELS_CATEGORY}
      />
    </OrgModelField>
  );
}
