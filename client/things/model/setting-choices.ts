import type { LlmModelOption, LlmModelOptions } from "@/api/types";
import { resolveModelOption } from "@/client/core/queries/model-options";
import { defaultModelOf } from "./model-options";

/** Stands for leaving the setting empty. */
export const DEFAULT_ENTRY = "__default__";

/** A wider setting that applies where this one is empty, and the word that names its level, such as "User". */
export interface InheritedSetting {
  readonly tierLabel: string;
  readonly value: string | null | undefined;
}

interface ModelSetting {
  readonly value: string | null;
  readonly inheritsFrom: readonly InheritedSetting[];
  readonly allowNoPreference: boolean;
  readonly explicitDefaultOption: boolean;
}

export interface SettingChoices {
  readonly offered: readonly LlmModelOption[];
  /** Null: the default entry. */
  readonly selected: LlmModelOption | null;
  /** The text of the entry that leaves the setting empty, where there is one. */
  readonly defaultEntry: string | null;
  /** The model whose choice leaves the setting empty, and the words that mark it. */
  readonly marked: { readonly value: string; readonly words: string } | null;
}

export function settingChoices(options: LlmModelOptions, setting: ModelSetting): SettingChoices {
  const { value, inheritsFrom, allowNoPreference, explicitDefaultOption } = setting;
  const { models, model_replacements } = options;
  const { option: effective, words } = defaultModelOf(
    options,
    inheritsFrom.map(({ tierLabel, value }) => ({ value, words: `${tierLabel} default` })),
  );
  const hasDefaultEntry = allowNoPreference && explicitDefaultOption;
  const stored = resolveModelOption(models, value, model_replacements);
  return {
    offered: models.filter(({ archived }) => !archived),
    selected: stored ?? (hasDefaultEntry ? null : (effective ?? models[0] ?? null)),
    defaultEntry: hasDefaultEntry ? (effective ? `${words} (${effective.label})` : words) : null,
    marked: allowNoPreference && !hasDefaultEntry && effective ? { value: effective.value, words } : null,
  };
}

/** What to store for a chosen entry; nothing where it can't be chosen. */
export function storedChoice(choices: SettingChoices, entry: string | null): string | null | undefined {
  if (!entry) return undefined;
  if (entry === DEFAULT_ENTRY) return null;
  const model = choices.offered.find(({ value }) => value === entry);
  if (!model || model.enabled === false) return undefined;
  // The setting goes on following the wider one.
  return choices.marked?.value === entry ? null : entry;
}
