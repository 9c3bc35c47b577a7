/*
 * Fits the general model picker to a setting that holds a single alias. The alias goes in as the
 * selected model and comes back through `onChange`, with null for no preference; the
 * organisation's default is passed along as the inherited one.
 */
import { useState } from "react";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import { cn } from "@/client/kit/cn";
import { FIELD_EDGE_CLASSES } from "@/client/kit/forms/field-edge";
import { LlmModelSelect } from "@/client/things/model/picker/llm-model-select";

interface DefaultModelFieldProps {
  readonly value: string | null;
  /** Holds while the person has none. */
  readonly organizationDefault: string | null;
  readonly onChange: (alias: string | null) => void;
}

/** Chooses the model of one's own chats and automations. */
export function DefaultModelField({ value, organizationDefault, onChange }: DefaultModelFieldProps) {
  // The picker wants a config and its setter as well. This one lives and dies with the field and
  // never reaches `onChange`.
  const [llmConfig, setLlmConfig] = useState<LlmConfig>({ model: null, mode: null });
  return (
    <LlmModelSelect
      modelOnly
      allowNoPreference
      showManageModelsLink
      llmConfig={llmConfig}
      onLLMConfigChange={setLlmConfig}
      selectedModelAlias={value}
      onModelChange={(model) => onChange(model?.value ?? null)}
      inheritedDefaultModel={organizationDefault}
      inheritedDefaultLabel="Organization default"
      size="iconSm"
      className={cn("w-full justify-start px-3 [&>svg:last-child]:ml-auto", FIELD_EDGE_CLASSES)}
    />
  );
}
