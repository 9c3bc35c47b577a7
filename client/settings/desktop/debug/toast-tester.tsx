/*
 * Renders a debug form that keeps the parts of one toast in state and shows that toast on demand.
 * The controls write to the state through change, and no toast appears until the Show toast button
 * hands the current state to showTestToast, which trims the texts, fills in a blank title and
 * picks the function for the kind. The menus take their choices from the keys of DEFAULT_TITLES
 * and toastDurations, so they follow those objects without further edits here. Field and
 * ChoiceSelect are layout and typing helpers that hold no state of their own.
 */
import { type ReactNode, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import {
  showErrorToast,
  showInfoToast,
  showSuccessToast,
  showWarningToast,
  type TextToastOptions,
} from "@/client/kit/feedback/show-toasts";
import { dismissToast } from "@/client/kit/feedback/toast-manager";
import { toastDurations } from "@/client/kit/feedback/toast-options";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { Switch } from "@/client/kit/forms/switch";
import { Textarea } from "@/client/kit/forms/textarea";
import { DebugSection } from "./debug-section";

/**
 * The keys are also the kinds the menu offers, in this order. A new key needs an entry in the
 * lookup of showTestToast as well.
 */
const DEFAULT_TITLES = {
  info: "This is an info message",
  success: "This is a success message",
  warning: "This is a warning message",
  error: "This is an error message",
};

type ToastKind = keyof typeof DEFAULT_TITLES;
type Duration = keyof typeof toastDurations;

/**
 * Object.keys is typed as string[], so the cast brings back the union of the keys.
 */
const KINDS = Object.keys(DEFAULT_TITLES) as ToastKind[];
const DURATIONS = Object.keys(toastDurations) as Duration[];

interface TestToast {
  readonly kind: ToastKind;
  readonly title: string;
  readonly description: string;
  readonly duration: Duration;
  readonly closable: boolean;
}

/**
 * Used at mount and by the reset button. Its title is the default of its kind, so choosing another
 * kind first thing replaces it.
 */
const FIRST_TOAST: TestToast = {
  kind: "info",
  title: DEFAULT_TITLES.info,
  description: "",
  duration: "DEFAULT",
  closable: true,
};

/** Shows a toast as it is put together here. */
export function ToastTester() {
  const [toast, setToast] = useState(FIRST_TOAST);
  // Builds on the toast of the current render, so fields that change together have to go into one
  // call, as kind and title do in chooseKind.
  const change = (part: Partial<TestToast>) => setToast({ ...toast, ...part });
  const chooseKind = (kind: ToastKind) => {
    // A title counts as typed when it differs from the default of the kind that is still selected.
    // Going from info to error with the title untouched puts in "This is an error message", while
    // "Hello" stays. A title that was emptied counts as typed too and stays empty.
    const isOwnTitle = toast.title !== DEFAULT_TITLES[toast.kind];
    change({ kind, title: isOwnTitle ? toast.title : DEFAULT_TITLES[kind] });
  };
  return (
    <DebugSection title="Toasts">
      <form className="flex w-full flex-col gap-4" onSubmit={(event) => event.preventDefault()}>
        <Field id="toasts-dev-tool-type" label="Toast type">
          <ChoiceSelect
            id="toasts-dev-tool-type"
            placeholder="Select toast type"
            choices={KINDS}
            value={toast.kind}
            onChange={chooseKind}
          />
        </Field>
        <Field id="toasts-dev-tool-title" label="Title">
          <Input
            id="toasts-dev-tool-title"
            size="sm"
            className="w-full"
            placeholder={DEFAULT_TITLES[toast.kind]}
            value={toast.title}
            onChange={({ target }) => change({ title: target.value })}
          />
        </Field>
        <Field id="toasts-dev-tool-description" label="Description">
          <Textarea
            id="toasts-dev-tool-description"
            className="min-h-24"
            placeholder="Optional description shown below the toast title"
            value={toast.description}
            onChange={({ target }) => change({ description: target.value })}
          />
        </Field>
        <Field id="toasts-dev-tool-duration" label="Duration">
          <ChoiceSelect
            id="toasts-dev-tool-duration"
            placeholder="Select duration"
            choices={DURATIONS}
            value={toast.duration}
            onChange={(duration) => change({ duration })}
          />
        </Field>
        <Field id="toasts-dev-tool-closable" label="Closable">
          <span className="flex items-center gap-2 text-secondary-foreground text-xs">
            <Switch
              id="toasts-dev-tool-closable"
              checked={toast.closable}
              onCheckedChange={(closable) => change({ closable })}
            />
            {toast.closable ? "Close button is shown" : "Close button is hidden"}
          </span>
        </Field>
        <div className="flex flex-wrap gap-2">
          <Button size="xs" onClick={() => showTestToast(toast)}>
            Show toast
          </Button>
          <Button variant="outline" size="xs" onClick={() => setToast(FIRST_TOAST)}>
            Reset controls
          </Button>
          <Button variant="destructive" size="xs" onClick={() => dismissToast()}>
            Dismiss all toasts
          </Button>
        </div>
      </form>
    </DebugSection>
  );
}

function showTestToast({ kind, title, description, duration, closable }: TestToast): void {
  // A title of spaces only gives way to the default of the kind, the text the empty input shows as
  // its placeholder.
  const text = title.trim() || DEFAULT_TITLES[kind];
  // Spreading the empty string of a blank description adds no key, so the options then have no
  // description at all.
  const options: TextToastOptions = {
    closable,
    duration,
    ...(description.trim() && { description: description.trim() }),
  };
  // showErrorToast takes one more argument before the options, so it can't share the lookup. The
  // check also narrows kind to the three keys that the lookup has.
  if (kind === "error") showErrorToast(text, undefined, options);
  else ({ info: showInfoToast, success: showSuccessToast, warning: showWarningToast })[kind](text, options);
}

interface FieldProps {
  /**
   * Has to match the id of the control in children, or the label points to nothing.
   */
  readonly id: string;
  readonly label: string;
  readonly children: ReactNode;
}

function Field({ id, label, children }: FieldProps) {
  return (
    <div className="grid items-center gap-x-4 gap-y-2 @lg:grid-cols-[150px_minmax(0,1fr)]">
      <Label htmlFor={id}>{label}</Label>
      <div className="min-w-0">{children}</div>
    </div>
  );
}

interface ChoiceSelectProps<Choice> {
  readonly id: string;
  readonly placeholder: string;
  readonly choices: readonly Choice[];
  readonly value: Choice;
  readonly onChange: (choice: Choice) => void;
}

/**
 * Choice is inferred from the props, so onChange receives the caller's union and not a plain
 * string. Each choice is its own key, value and visible text, so choices must not repeat.
 */
function ChoiceSelect<Choice extends string>({
  id,
  placeholder,
  choices,
  value,
  onChange,
}: ChoiceSelectProps<Choice>) {
  // An empty choice isn't passed on, so the caller keeps the value it has.
  return (
    <Select value={value} onValueChange={(choice) => choice && onChange(choice)}>
      <SelectTrigger id={id} className="w-50">
        <SelectValue placeholder={placeholder} />
      </SelectTrigger>
      <SelectContent>
        {choices.map((choice) => (
          <SelectItem key={choice} value={choice}>
            {choice}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}
