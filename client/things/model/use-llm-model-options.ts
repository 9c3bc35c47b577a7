import type { LlmModelOptions } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { joinModelOptions } from "./model-options";

/**
 * The models that people of the signed-in user's organisation choose from. Until the service has answered, those that
 * came with the features configuration.
 */
export function useLlmModelOptions(): LlmModelOptions {
  const { llm_model_options: models = [], llm_model_replacements: model_replacements = {} } =
    useFeaturesConfig().config;
  const { data: answer } = useApiQuery("get", "/organization/llm-models");
  return joinModelOptions(answer?.data ?? { models, model_replacements, image_models: [], org_models: [] });
}
