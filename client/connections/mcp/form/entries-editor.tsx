/*
 * Edits a list of names and values, such as headers or environment variables, with a row for each
 * and a button to add more. The list belongs to the parent: typing, adding and removing each
 * report a complete new array through onChange, and the rows show what comes back in entries. Rows
 * are addressed by their place throughout, because names may be empty or repeated while someone
 * types.
 */
import { type ReactNode, useId } from "react";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Input } from "@/client/kit/forms/input";
import { SecretInput } from "@/client/kit/forms/secret-input";
import { Icon } from "@/client/kit/icons/icon";
import { type KeyValueEntry, withEntry } from "./key-value-entries";

export interface EntriesEditorProps {
  /**
   * An entry marked isStored has a fixed name, and its empty value field reads "(unchanged)".
   * Typing there gives a new value; to rename such an entry, one removes it and adds another.
   */
  readonly entries: readonly KeyValueEntry[];
  /**
   * Receives the list as typed, with blank rows and repeated names, since nothing is checked here.
   * Whoever saves the entries has to deal with those.
   */
  readonly onChange: (entries: KeyValueEntry[]) => void;
  readonly title: string;
  /** Stands beside the title. */
  readonly aside?: ReactNode;
  readonly addLabel: string;
  readonly keyLabel: string;
  readonly valueLabel: string;
  readonly removeLabel: string;
  /**
   * Starts the analytics ids of the controls: "headers" would give "headers-add-button",
   * "headers-key-input" and so on. The ids are the same for each row.
   */
  readonly analyticsPrefix: string;
}

/** Names with their values, a row each. Values may be keys: they show only when somebody asks. */
export function EntriesEditor({
  entries,
  onChange,
  title,
  aside,
  addLabel,
  keyLabel,
  valueLabel,
  removeLabel,
  analyticsPrefix,
}: EntriesEditorProps) {
  // Unique for each editor, so two of them on a page don't share a label.
  const titleId = useId();
  // A new row is added at the end, blank and without isStored, so its name can be typed. Removing
  // filters by place: of A, B and C, removing place 1 leaves A and C, and C moves up to place 1.
  return (
    <fieldset aria-labelledby={titleId} className="flex min-w-0 flex-col gap-2">
      <div className="flex min-h-7 items-center gap-1.5">
        <span id={titleId} className="font-medium text-sm">
          {title}
        </span>
        {aside}
        <Button
          variant="ghost"
          size="compact"
          className="-mr-2 ml-auto"
          onClick={() => onChange([...entries, { key: "", value: "" }])}
          analyticsId={`${analyticsPrefix}-add-button`}
          analyticsCategory="connections"
        >
          <Icon name="IconPlusSmall" className="text-icon-stroke" />
          {addLabel}
        </Button>
      </div>
      {entries.map((entry, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a row is known by its place, its name may be typed anew.
        <div key={index} className="flex min-w-0 items-center gap-2">
          <Input
            aria-label={keyLabel}
            placeholder={keyLabel}
            autoComplete="off"
            spellCheck={false}
            // The stored value belongs to this name.
            readOnly={entry.isStored}
            className="w-0 flex-2 font-mono placeholder:font-sans read-only:text-secondary-foreground"
            value={entry.key}
            onChange={(event) => onChange(withEntry(entries, index, { key: event.target.value }))}
            analyticsId={`${analyticsPrefix}-key-input`}
          />
          <SecretInput
            aria-label={valueLabel}
            placeholder={entry.isStored ? "(unchanged)" : valueLabel}
            className="w-0 flex-3"
            value={entry.value}
            onChange={(event) => onChange(withEntry(entries, index, { value: event.target.value }))}
            analyticsId={`${analyticsPrefix}-value-input`}
          />
          <IconButton
            label={removeLabel}
            size="iconXs"
            onClick={() => onChange(entries.filter((_, place) => place !== index))}
            analyticsId={`${analyticsPrefix}-remove-button`}
            analyticsCategory="connections"
          >
            <Icon name="IconCrossSmall" className="text-icon-stroke" />
          </IconButton>
        </div>
      ))}
    </fieldset>
  );
}
