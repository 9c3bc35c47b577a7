/*
 * Narrows the models in two steps, first to those on offer and then to those of the chosen tier,
 * and lists the rest as radio rows. A row under the pointer or with focus reports itself as
 * previewed, which opens the details card beside the menu. A choice is turned from a row's value
 * back into a model and handed to the caller, which owns it; tier and preview are the only state
 * kept here.
 */
import { type ReactNode, useRef, useState } from "react";
import type { LlmModelOption } from "@/api/types";
import {
  DropdownMenuLabel,
  DropdownMenuList,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
} from "@/client/kit/menus/dropdown-menu-items";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import type { DefaultModel } from "@/client/things/model/model-options";
import { LlmModelDetails } from "./llm-model-details";
import { LlmModelOptionItem, type PreviewedModel } from "./llm-model-option-item";
import { LlmModelTierFilter } from "./llm-model-tier-filter";
import { type ModelTierFilter, modelsOfTier } from "./tier-filter";

/**
 * Stands for "No preference" among the radio values, where the rows are told apart by strings. It
 * is turned into null before it leaves the menu, and no model may have it as its value.
 */
const NO_PREFERENCE = "__default__";

interface LlmModelMenuProps {
  readonly models: readonly LlmModelOption[];
  /** Null: no choice was made. Undefined: a model that is gone. */
  readonly chosen: LlmModelOption | null | undefined;
  /**
   * Its option should be an object out of `models`, because the row that gets the default badge is
   * found by identity.
   */
  readonly defaultModel: DefaultModel;
  /**
   * Adds a row that chooses null. With it, an empty choice checks that row; without it, the row of
   * the default model.
   */
  readonly allowNoPreference: boolean;
  /**
   * Blocks the choice of rows, though the tier filter isn't told of it.
   */
  readonly disabled: boolean;
  readonly onModelChange: (model: LlmModelOption | null) => void;
  /** What stands under the models. */
  readonly children?: ReactNode;
}

/** The content of a model menu: the tiers, the models of one, and what there is to know about the one in view. */
export function LlmModelMenu({
  models,
  chosen,
  defaultModel,
  allowNoPreference,
  disabled,
  onModelChange,
  children,
}: LlmModelMenuProps) {
  const containerRef = useRef<HTMLDivElement>(null);
  const [tier, setTier] = useState<ModelTierFilter>("all");
  // Keeps the row's value and element but not the option, which is looked up again on each render.
  const [previewed, setPreviewed] = useState<PreviewedModel | null>(null);

  // An archived model stays on offer while it is the chosen one, so that the menu can still show
  // what is in force. The comparison is by identity: an equal copy of the option would be left
  // out.
  const offered = models.filter((model) => !model.archived || model === chosen);
  const listed = modelsOfTier(offered, tier);
  // Searched among the listed models, so the card goes away when a change of tier hides its row.
  const previewedModel = listed.find(({ value }) => value === previewed?.value);
  // Checked only while `chosen` is null. For a model that is gone, `chosen` is undefined and no
  // row is checked, not even the default's.
  const withoutChoice = allowNoPreference ? NO_PREFERENCE : defaultModel.option?.value;

  const choose = (value: string) => {
    // The placeholder matches no model, so it has to be tested by value before the model is looked
    // at. A disabled model is turned down here as well as in its row.
    const model = offered.find((each) => each.value === value);
    if (value === NO_PREFERENCE) onModelChange(null);
    else if (model && model.enabled !== false) onModelChange(model);
  };

  // The card is a sibling of the container, not a child: it measures its parent element as the
  // menu, and inside the container, crossing to its edge or scrolling would be mixed up with the
  // list.
  return (
    <>
      <div
        ref={containerRef}
        className="flex max-h-(--available-height) flex-col"
        onPointerLeave={() => setPreviewed(null)}
      >
        <div className="flex flex-col gap-1 p-1 pb-0">
          <DropdownMenuLabel>Models</DropdownMenuLabel>
          <LlmModelTierFilter models={offered} value={tier} onValueChange={setTier} />
        </div>
        <DropdownMenuList className="flex min-h-0 flex-col">
          <FadeScroll fadeDistance="sm" className="max-h-80 min-h-0 p-1">
            <DropdownMenuRadioGroup
              aria-label="Models"
              value={(chosen === null ? withoutChoice : chosen?.value) ?? null}
              onValueChange={choose}
            >
              {allowNoPreference && (
                <DropdownMenuRadioItem
                  value={NO_PREFERENCE}
                  disabled={disabled}
                  className="data-checked:bg-accent-strong"
                >
                  No preference
                </DropdownMenuRadioItem>
              )}
              {listed.map((option) => (
                <LlmModelOptionItem
                  key={option.value}
                  option={option}
                  disabled={disabled}
                  defaultWords={option === defaultModel.option ? defaultModel.words : undefined}
                  isPreviewed={option === previewedModel}
                  onPreview={setPreviewed}
                />
              ))}
            </DropdownMenuRadioGroup>
            {offered.length === 0 && (
              <p className="px-2 py-1 text-muted-foreground text-sm">There are no models to choose from.</p>
            )}
          </FadeScroll>
          {children}
        </DropdownMenuList>
      </div>
      {previewed && previewedModel && (
        <LlmModelDetails option={previewedModel} item={previewed.item} containerRef={containerRef} />
      )}
    </>
  );
}
