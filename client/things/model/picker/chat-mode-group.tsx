/*
 * Offers the answer modes from the features config as a radio group with a separator and a heading
 * above it. The mode in force comes in as a value, and a choice goes out as the whole option, so
 * the group keeps no state of its own.
 */
import type { LlmModeOption } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import {
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
} from "@/client/kit/menus/dropdown-menu-items";

interface ChatModeGroupProps {
  /**
   * Undefined while no mode is chosen. It is handed on as null, which leaves every radio
   * unchecked.
   */
  readonly value: string | undefined;
  readonly disabled: boolean;
  readonly onModeChange: (mode: LlmModeOption) => void;
}

/** The ways in which the assistant can answer. Stands under the models of a menu. */
export function ChatModeGroup({ value, disabled, onModeChange }: ChatModeGroupProps) {
  // Without modes the separator and the heading are left out too, so the menu doesn't end in an
  // empty section.
  const modes = useFeaturesConfig().config.llm_mode_options ?? [];
  if (modes.length === 0) return null;
  return (
    <div className="px-1 pb-1">
      <DropdownMenuSeparator className="mt-0" />
      <DropdownMenuLabel>Mode</DropdownMenuLabel>
      <DropdownMenuRadioGroup
        aria-label="Mode"
        value={value ?? null}
        onValueChange={(chosen) => {
          // The radio group reports a bare value, which is turned back into its option here; a
          // value that matches no mode is ignored.
          const mode = modes.find((each) => each.value === chosen);
          if (mode) onModeChange(mode);
        }}
      >
        {modes.map((mode) => (
          <DropdownMenuRadioItem key={mode.value} value={mode.value} disabled={disabled}>
            {mode.label}
          </DropdownMenuRadioItem>
        ))}
      </DropdownMenuRadioGroup>
    </div>
  );
}
