import type { LlmModelOption } from "@/api/types";
import { DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";
import { ModelBadge, ModelBadges } from "@/client/things/model/model-badges";
import { ModelLogo } from "@/client/things/model/model-logo";
import { DETAILS_CARD_ID } from "./llm-model-details";

/** The row under the pointer or the keyboard, of which the details card speaks. */
export interface PreviewedModel {
  readonly value: string;
  readonly item: HTMLElement;
}

interface LlmModelOptionItemProps {
  readonly option: LlmModelOption;
  readonly disabled: boolean;
  /** Marks the model that answers when nothing is chosen. */
  readonly defaultWords?: string | undefined;
  readonly isPreviewed: boolean;
  readonly onPreview: (previewed: PreviewedModel) => void;
}

export function LlmModelOptionItem({
  option,
  disabled,
  defaultWords,
  isPreviewed,
  onPreview,
}: LlmModelOptionItemProps) {
  const preview = (item: HTMLElement) => onPreview({ value: option.value, item });
  return (
    <DropdownMenuRadioItem
      value={option.value}
      textValue={option.label}
      disabled={disabled || option.enabled === false}
      aria-describedby={isPreviewed ? DETAILS_CARD_ID : undefined}
      onPointerEnter={(event) => preview(event.currentTarget)}
      onFocus={(event) => preview(event.currentTarget)}
      // What a disabled model is, and why it can't be chosen, is told all the same.
      className="data-checked:bg-accent-strong data-disabled:pointer-events-auto"
    >
      <ModelLogo option={option} />
      <span className="truncate">{option.label}</span>
      <ModelBadges option={option} />
      {defaultWords && <ModelBadge>{defaultWords}</ModelBadge>}
    </DropdownMenuRadioItem>
  );
}
