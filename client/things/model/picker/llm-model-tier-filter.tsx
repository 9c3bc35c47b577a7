/*
 * Draws a segmented control with one segment per entry of MODEL_TIER_FILTERS and disables a
 * segment whose tier none of the given models has. It keeps no state: the caller holds the chosen
 * tier and narrows its own list.
 */
import type { LlmModelOption } from "@/api/types";
import { SegmentedControl, SegmentedControlItem } from "@/client/kit/forms/segmented-control";
import { MODEL_TIER_FILTERS, type ModelTierFilter, modelsOfTier } from "./tier-filter";

interface LlmModelTierFilterProps {
  /**
   * The list before any narrowing. Given only light models, "capable" and "frontier" would count
   * zero and be disabled.
   */
  readonly models: readonly LlmModelOption[];
  readonly value: ModelTierFilter;
  readonly onValueChange: (value: ModelTierFilter) => void;
}

/** Narrows a menu's models to those of one tier. */
export function LlmModelTierFilter({ models, value, onValueChange }: LlmModelTierFilterProps) {
  return (
    <SegmentedControl
      aria-label="Filter models"
      className="w-full"
      value={value}
      onValueChange={onValueChange}
    >
      {MODEL_TIER_FILTERS.map((filter) => (
        <SegmentedControlItem
          key={filter.value}
          id={`model-filter-${filter.value}`}
          value={filter.value}
          label={filter.label}
          size="md"
          disabled={modelsOfTier(models, filter.value).length === 0}
          analyticsId={`model-filter-${filter.value}`}
          analyticsCategory="model-select"
        />
      ))}
    </SegmentedControl>
  );
}
