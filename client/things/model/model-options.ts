import type { LlmModelOption, LlmModelOptions, OrgLlmModel } from "@/api/types";
import { resolveModelOption } from "@/client/core/queries/model-options";

/** The service's answer with the organisation's own models standing before the built-in ones. */
export function joinModelOptions(answer: LlmModelOptions): LlmModelOptions {
  const ownModels = answer.org_models?.map(orgModelToOption) ?? [];
  return { ...answer, models: [...ownModels, ...(answer.models ?? [])] };
}

export function orgModelToOption(model: OrgLlmModel): LlmModelOption {
  const { value, label, enabled, archived, context_window, logo_url, logo_url_dark, kind, base_alias } =
    model;
  const isBuiltIn = kind === "builtin_key" && base_alias;
  return {
    value,
    label,
    enabled,
    archived,
    context_window,
    logo_url,
    logo_url_dark,
    custom: true,
    description: isBuiltIn
      ? `Runs ${base_alias} on your organization's own API key.`
      : "Organization-defined model running on your organization's own API key.",
  };
}

/** A wider setting that holds where a narrower one is left empty. */
export interface InheritedModel {
  readonly value: string | null | undefined;
  /** Such as "User default". */
  readonly words: string;
}

export interface DefaultModel {
  readonly option: LlmModelOption | null;
  readonly words: string;
}

/** The model that answers when nothing is chosen. Settings that name a model that is gone are passed over. */
export function defaultModelOf(
  { models, model_replacements }: LlmModelOptions,
  inherited: readonly InheritedModel[],
): DefaultModel {
  for (const { value, words } of inherited) {
    const option = resolveModelOption(models, value, model_replacements);
    if (option) return { option, words };
  }
  return { option: models.find((option) => option.default) ?? null, words: "Default" };
}
