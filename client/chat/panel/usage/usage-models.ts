import type { LlmModelOption, LlmModelOptions } from "@/api/types";
import { resolveModelOption } from "@/client/core/queries/model-options";
import { humanizeModelId } from "./usage-formats";

/** The language or image model of that id, or the one that took its place. */
export function resolveUsageModel(options: LlmModelOptions, id: string | null): LlmModelOption | null {
  const { models, image_models = [], model_replacements } = options;
  return resolveModelOption([...models, ...image_models], id, model_replacements);
}

export function modelDisplayName(options: LlmModelOptions, id: string | null): string {
  return resolveUsageModel(options, id)?.label ?? humanizeModelId(id);
}
