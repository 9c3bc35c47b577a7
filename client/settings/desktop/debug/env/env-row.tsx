/*
 * Draws one environment value with its name, a control that suits it and a reset button.
 * `EnvControl` picks the control from the name and the kind of value. Addresses get
 * `AddressField`, which holds a draft until it is complete, while the other controls report a
 * change at once. Changes go up through `onChange`, and the row shows what comes back as `value`.
 */
import { type KeyboardEvent, useId, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { Switch } from "@/client/kit/forms/switch";
import { type EnvValue, isAddress } from "@/shared/env/overrides";
import { isEnvKeyOverridable } from "@/shared/env/page-env";
import type { EnvKey } from "@/shared/env/record";
import { ProbabilitySlider } from "./probability-slider";

interface EnvRowProps {
  readonly name: EnvKey;
  readonly value: EnvValue | undefined;
  /** Null goes back to the default. */
  readonly onChange: (value: EnvValue) => void;
}

export function EnvRow({ name, value, onChange }: EnvRowProps) {
  const id = useId();
  // A key that can't be overridden is still listed, and its button says so.
  const canChange = isEnvKeyOverridable(name);
  return (
    <div className="grid grid-cols-[minmax(0,1fr)_auto] items-center gap-x-3 gap-y-1.5">
      <Label id={`${id}-name`} htmlFor={id} className="col-span-2 min-w-0 font-mono text-xs">
        <span className="truncate">{name}</span>
      </Label>
      <EnvControl id={id} name={name} value={value} disabled={!canChange} onChange={onChange} />
      <Button
        variant="outline"
        size="sm"
        className="min-w-18"
        aria-describedby={`${id}-name`}
        disabled={!canChange}
        onClick={() => onChange(null)}
      >
        {canChange ? "Reset" : "Can not override"}
      </Button>
    </div>
  );
}

interface EnvControlProps extends EnvRowProps {
  readonly id: string;
  readonly disabled: boolean;
}

function EnvControl({ id, name, value, disabled, onChange }: EnvControlProps) {
  if (name === "SSE_DROP_PROBABILITY") {
    // The slider works with numbers and the override is passed on as text: 0.25 goes up as "0.25".
    return <ProbabilitySlider id={id} value={Number(value)} onChange={(moved) => onChange(String(moved))} />;
  }
  // A boolean may also be held as text. The switch compares the text, since "false" as a non-empty
  // string would count as true.
  if (typeof value === "boolean" || value === "true" || value === "false") {
    return (
      <Switch
        id={id}
        checked={String(value) === "true"}
        disabled={disabled}
        onCheckedChange={onChange}
        analyticsId={`env-overrides-dev-tool-switch-${name}`}
      />
    );
  }
  const text = String(value ?? "");
  if (isForAddress(name))
    return <AddressField id={id} value={text} disabled={disabled} onChange={onChange} />;
  return (
    <Input
      id={id}
      size="sm"
      placeholder="Not set"
      value={text}
      disabled={disabled}
      onChange={({ target }) => onChange(target.value)}
    />
  );
}

function isForAddress(name: EnvKey): boolean {
  // Goes by the end of the name: `BASE_URL` matches, `LOG_LEVEL` doesn't.
  return /_(URL|DSN)$/.test(name);
}

interface AddressFieldProps {
  readonly id: string;
  readonly value: string;
  readonly disabled: boolean;
  readonly onChange: (address: string) => void;
}

/** Takes an address once it is whole: the next request, with the person's session, would go to half of one. */
function AddressField({ id, value, disabled, onChange }: AddressFieldProps) {
  // Null means that there is no draft and the field shows `value`. An empty text is a draft of its
  // own, so the field can be cleared while typing.
  const [draft, setDraft] = useState<string | null>(null);
  // An empty draft passes, so an address can also be removed.
  const isUsable = !draft || isAddress(draft);
  const apply = () => {
    // Runs on blur as well, where an unusable draft is dropped without a report. One equal to the
    // current value is not reported either.
    if (draft !== null && draft !== value && isUsable) onChange(draft);
    // With the draft gone after Enter, leaving the field later doesn't report the same address
    // again.
    setDraft(null);
  };
  const handleKeyDown = (event: KeyboardEvent) => {
    // Enter on an unusable draft does nothing, so the text stays there to be corrected.
    if (event.key === "Enter" && isUsable) apply();
    // It leaves the field as well, which mustn't apply what was given up.
    if (event.key === "Escape") setDraft(null);
  };
  return (
    <Input
      id={id}
      size="sm"
      placeholder="Not set"
      value={draft ?? value}
      aria-invalid={!isUsable}
      disabled={disabled}
      onChange={({ target }) => setDraft(target.value)}
      onKeyDown={handleKeyDown}
      onBlur={apply}
    />
  );
}
