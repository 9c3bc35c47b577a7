import type { LlmModelOption } from "@/api/types";
import { ModelBadge } from "./model-badges";

interface SettingModelDisplayProps {
  readonly option: LlmModelOption;
  /** Marks the model that applies while the setting is empty. */
  readonly defaultWords?: string | undefined;
}

/** A model's name in a setting, with what there is to know about choosing it. */
export function SettingModelDisplay({ option, defaultWords }: SettingModelDisplayProps) {
  return (
    <>
      <span className="truncate">{option.label}</span>
      {defaultWords && <ModelBadge>{defaultWords}</ModelBadge>}
      {option.custom && <ModelBadge>Custom</ModelBadge>}
      {option.beta && <ModelBadge>Beta</ModelBadge>}
      {option.enabled === false && <ModelBadge>Disabled by admin</ModelBadge>}
      {option.archived && <ModelBadge>Archived</ModelBadge>}
      {option.staff_only && <ModelBadge>Staff</ModelBadge>}
    </>
  );
}
