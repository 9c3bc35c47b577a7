import type { LlmConfig } from "@/client/core/chat/llm-config";
import { cn } from "@/client/kit/cn";
import { FIELD_EDGE_CLASSES } from "@/client/kit/forms/field-edge";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { LlmModelSelect } from "@/client/things/model/picker/llm-model-select";

/** The setting itself says which model is chosen: one that couldn't be stored, or was reset, is one no more. */
const NO_CHOICE: LlmConfig = { model: null, mode: null };

interface OrgModelSettingSelectProps {
  readonly value: string | null | undefined;
  readonly onChange: (value: string) => void;
  readonly disabled?: boolean;
  readonly disabledTooltip?: string | null;
}

/** The full model picker as the control of a setting. */
export function OrgModelSettingSelect({
  value,
  onChange,
  disabled = false,
  disabledTooltip,
}: OrgModelSettingSelectProps) {
  return (
    <DisabledReason reason={disabled ? disabledTooltip : null}>
      <LlmModelSelect
        modelOnly
        llmConfig={NO_CHOICE}
        onLLMConfigChange={() => {}}
        selectedModelAlias={value ?? null}
        onModelChange={(model) => model && onChange(model.value)}
        disabled={disabled}
        size="iconSm"
        className={cn(FIELD_EDGE_CLASSES, "w-full justify-start *:last:ml-auto")}
      />
    </DisabledReason>
  );
}
