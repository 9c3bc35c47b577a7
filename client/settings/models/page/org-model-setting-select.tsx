import { useState } from "react";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import { cn } from "@/client/kit/cn";
import { FIELD_EDGE_CLASSES } from "@/client/kit/forms/field-edge";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { LlmModelSelect } from "@/client/settings/models/picker/llm-model-select";

interface OrgModelSettingSelectProps {
  readonly value: string | null | undefined;
  readonly onChange: (value: string) => void;
  readonly disabled?: boolean;
  readonly disabledTooltip?: string | null;
  readonly className?: string;
}

/** The full model picker as the control of a setting. */
export function OrgModelSettingSelect({
  value,
  onChange,
  disabled = false,
  disabledTooltip,
  className,
}: OrgModelSettingSelectProps) {
  const [llmConfig, setLlmConfig] = useState<LlmConfig>({ model: null, mode: null });
  return (
    <DisabledReason reason={disabled ? disabledTooltip : null}>
      <LlmModelSelect
        modelOnly
        llmConfig={llmConfig}
        onLLMConfigChange={setLlmConfig}
        selectedModelAlias={value ?? null}
        onModelChange={(model) => model && onChange(model.value)}
        disabled={disabled}
        size="iconSm"
        className={cn(FIELD_EDGE_CLASSES, className)}
      />
    </DisabledReason>
  );
}
