import type { ActionItem } from "@/api/types";
import { isInteractionRunning } from "@/client/action-items/activity/interaction-rules";

interface DiscardState {
  readonly tooltip: string;
  readonly isDisabled: boolean;
}

/** Whether a card can be taken away. What is being done with its item would go on, and nobody would see how it ends. */
export function discardState(
  { interaction }: Pick<ActionItem, "interaction">,
  loadingText: string | null | undefined,
  now = Date.now(),
): DiscardState {
  const isDisabled = Boolean(loadingText) || isInteractionRunning(interaction, now);
  return { tooltip: isDisabled ? "Can't be discarded while it is being worked on" : "Discard", isDisabled };
}
