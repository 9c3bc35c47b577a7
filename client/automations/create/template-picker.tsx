/*
 * Puts the prompt box above a filterable grid of templates and routes what the user does there.
 * Sending a text or taking the blank card calls createFromScratch, with and without a description;
 * taking a template only reports it through onChoose, and nothing is created yet. The chosen
 * category is the one piece of state held here. Both the tabs and the filtered list are derived
 * from the query's data on each render.
 */
import { useState } from "react";
import type { AutomationTemplate } from "@/api/types";
import type { useApiQuery } from "@/client/core/api/queries";
import { DialogDescription, DialogTitle } from "@/client/kit/overlays/dialog";
import { FilterTab } from "@/client/kit/table/filter-tabs";
import { PromptBox } from "./prompt-box";
import { analyticsName, TemplateGrid } from "./template-grid";
import type { AutomationCreation } from "./use-automation-creation";

interface TemplatePickerProps {
  readonly templates: ReturnType<typeof useApiQuery<"get", "/automation-templates">>;
  /**
   * Changes just the wording; whether a new automation is made or an existing one changed is
   * decided inside creation.
   */
  readonly isEditing: boolean;
  readonly creation: AutomationCreation;
  readonly onChoose: (template: AutomationTemplate) => void;
}

/** The first step: describe the automation, or take one that somebody has thought through. */
export function TemplatePicker({ templates, isEditing, creation, onChoose }: TemplatePickerProps) {
  // Undefined stands for all templates, and is also the value that the first tab sets.
  const [category, setCategory] = useState<string>();
  // Empty while loading or after a failure, which hides the tabs; the grid tells these cases apart
  // by the query itself.
  const all = templates.data?.data ?? [];
  // A Set keeps the order of first appearance. It is built from all templates, not the filtered
  // ones, or choosing a tab would make the others vanish.
  const categories = [...new Set(all.map((template) => template.category))];
  // One pending flag covers both ways to create, so a running request blocks the prompt box and
  // the cards alike.
  const { isPending, createFromScratch } = creation;

  return (
    <div className="flex flex-col gap-5">
      <DialogTitle className="sr-only">{isEditing ? "Update automation" : "Create automation"}</DialogTitle>
      <DialogDescription className="sr-only">
        Choose a template to get started quickly, or {isEditing ? "update" : "create"} from scratch
      </DialogDescription>
      <PromptBox
        draftKey={creation.draftKey()}
        isPending={isPending}
        onSend={(text) => void createFromScratch(text)}
      />
      <div className="flex flex-col gap-3">
        {categories.length > 0 && (
          // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's look and role.
          <div role="group" aria-label="Categories" className="-mx-2 flex flex-wrap gap-1">
            {[undefined, ...categories].map((each) => {
              // The first entry is undefined and needs a text of its own, which then serves as
              // key, label and analytics name.
              const label = each ?? "All templates";
              return (
                <FilterTab
                  key={label}
                  label={label}
                  isActive={each === category}
                  analyticsId={`category-filter-${analyticsName(label)}`}
                  analyticsCategory="agents"
                  onClick={() => setCategory(each)}
                />
              );
            })}
          </div>
        )}
        <TemplateGrid
          query={templates}
          templates={all.filter((template) => !category || template.category === category)}
          disabled={isPending}
          onChoose={onChoose}
          onChooseBlank={() => void createFromScratch()}
        />
      </div>
    </div>
  );
}
