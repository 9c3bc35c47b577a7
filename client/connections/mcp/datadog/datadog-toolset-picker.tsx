/*
 * Shows a checkbox for each Datadog toolset and a link that selects or clears them all. It keeps
 * no state of its own: the chosen ids come in through selected, and every click reports a whole
 * new list through onChange, which the parent must store for the boxes to change. Names and
 * descriptions come from datadogToolsets, in that list's order, whatever the order of the choice.
 */
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Button } from "@/client/kit/buttons/button";
import { toggled } from "@/client/kit/filters/selections";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { Label } from "@/client/kit/forms/label";
import { allToolsets, datadogToolsets } from "./datadog-server";

interface DatadogToolsetPickerProps {
  /**
   * Ids in the order of choosing. A box that is cleared and ticked again moves its id to the end.
   */
  readonly selected: readonly string[];
  readonly onChange: (toolsets: readonly string[]) => void;
}

/** Chooses what Korvel can look up and do at Datadog. */
export function DatadogToolsetPicker({ selected, onChange }: DatadogToolsetPickerProps) {
  // Counting is enough because the ids are unique and come from the same list. With 12 of 13
  // chosen the link still says "Select all"; with 13 it says "Deselect all" and reports an empty
  // list.
  const isComplete = selected.length === allToolsets.length;
  return (
    <fieldset aria-labelledby="datadog-toolsets" className="flex min-w-0 flex-col gap-1">
      <div className="flex items-center justify-between">
        <span id="datadog-toolsets" className="font-medium text-sm">
          Toolsets
        </span>
        <Button
          variant="link"
          size="fitContent"
          className="text-xs"
          onClick={() => onChange(isComplete ? [] : allToolsets)}
          analyticsId="datadog-mcp-toggle-all-toolsets"
          analyticsCategory="connections"
        >
          {isComplete ? "Deselect all" : "Select all"}
        </Button>
      </div>
      {datadogToolsets.map(({ id, name, description }) => (
        <Label
          key={id}
          htmlFor={`toolset-${id}`}
          className="-mx-2 min-h-7 min-w-0 gap-2.5 rounded-md px-2 font-normal hover:bg-accent"
        >
          <Checkbox
            id={`toolset-${id}`}
            checked={selected.includes(id)}
            onCheckedChange={() => onChange(toggled(selected, id))}
            analyticsId={`datadog-mcp-toolset-${id}`}
            analyticsCategory="connections"
          />
          <span className="w-36 shrink-0">{name}</span>
          <TruncatedText className="flex-1 text-secondary-foreground text-xs">{description}</TruncatedText>
        </Label>
      ))}
    </fieldset>
  );
}
