import { resolveModelOption } from "@/client/core/queries/model-options";
import { useLlmModelOptions } from "@/client/things/model/use-llm-model-options";

/** The name of the model that an automation always works with. */
export function ModelLabel({ model }: { readonly model: string | null | undefined }) {
  const { models, model_replacements } = useLlmModelOptions();
  if (!model) return "No model pinned";
  return resolveModelOption(models, model, model_replacements)?.label ?? model;
}
