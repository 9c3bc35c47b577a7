/*
 * Lets a user name the resource that an override is for. A type with an options endpoint gets a
 * search, and one without gets a text field whose hint and example follow from its input type.
 * Both are handed the same `onSelect`, while the existing overrides go only to the search.
 */
import { type FormEvent, useId, useState } from "react";
import type { RestrictionResourceType } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Input } from "@/client/kit/forms/input";
import type { ResourceOverride } from "@/client/things/restriction/policy/restriction-policy";
import { type PickedResource, typedResource } from "./picked-resource";
import { ResourceOptionSearch } from "./resource-option-search";

interface ResourcePickerProps {
  readonly resourceType: RestrictionResourceType;
  readonly existingOverrides: readonly ResourceOverride[];
  readonly onSelect: (picked: PickedResource) => void;
}

/** Finds a resource in what the service lists, or takes it as it is typed. */
export function ResourcePicker(props: ResourcePickerProps) {
  const { resourceType, onSelect } = props;
  if (resourceType.options_endpoint) return <ResourceOptionSearch {...props} />;
  return <FreeformResourceInput resourceType={resourceType} onSelect={onSelect} />;
}

const DOMAIN_EXAMPLE = "*.example.com";
const EMAIL_EXAMPLE = "name@example.com";

function FreeformResourceInput({ resourceType, onSelect }: Omit<ResourcePickerProps, "existingOverrides">) {
  // Ties the label and the hint to this one field, even with several such forms on a page.
  const id = useId();
  const [text, setText] = useState("");
  const name = resourceType.label.toLowerCase();
  // Looked up by input type, so a new input type needs an entry here: taking `hint` from a missing
  // one would throw. A plain string has the lowercased label as its example, so "Channel" gives
  // "e.g. channel".
  const { hint, example } = {
    url_pattern: { hint: `Supports glob patterns (e.g. ${DOMAIN_EXAMPLE})`, example: DOMAIN_EXAMPLE },
    email_address: { hint: "Enter an email address", example: EMAIL_EXAMPLE },
    string: { hint: null, example: name },
  }[resourceType.input_type];

  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load a page.
    event.preventDefault();
    // The form around the popover's button, which hears this too, isn't meant.
    event.stopPropagation();
    // Spaces alone count as nothing, by the same test that disables the button. Those around a
    // name are cut, so " general " is passed on as "general".
    if (text.trim()) onSelect(typedResource(text.trim()));
  };
  return (
    <form onSubmit={submit}>
      <label htmlFor={id} className="font-medium text-sm">
        Enter {name}
      </label>
      {hint && (
        <p id={`${id}-hint`} className="text-secondary-foreground text-xs">
          {hint}
        </p>
      )}
      <div className="mt-2 flex gap-2">
        <Input
          id={id}
          aria-describedby={hint ? `${id}-hint` : undefined}
          size="sm"
          className="flex-1"
          placeholder={`e.g. ${example}`}
          autoComplete="off"
          spellCheck={false}
          value={text}
          onChange={({ target }) => setText(target.value)}
          analyticsId="freeform-resource-input"
          analyticsCategory="restrictions"
        />
        <Button
          type="submit"
          variant="outline"
          size="sm"
          disabled={text.trim() === ""}
          analyticsId="add-freeform-resource"
          analyticsCategory="restrictions"
        >
          Add
        </Button>
      </div>
    </form>
  );
}
