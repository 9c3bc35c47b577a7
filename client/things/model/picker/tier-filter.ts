/*
 * Holds the tiers a model list can be narrowed to, and does the narrowing.
 */
import type { LlmModelOption } from "@/api/types";

export type ModelTierFilter = "all" | NonNullable<LlmModelOption["tier"]>;

export const MODEL_TIER_FILTERS: readonly { readonly value: ModelTierFilter; readonly label: string }[] = [
  { value: "all", label: "All" },
  { value: "light", label: "Light" },
  { value: "capable", label: "Capable" },
  { value: "frontier", label: "Frontier" },
];

/**
 * Returns a new array in the given order. A model without a tier passes only "all".
 */
export function modelsOfTier(models: readonly LlmModelOption[], filter: ModelTierFilter): LlmModelOption[] {
  return models.filter((model) => filter === "all" || model.tier === filter);
}
