import type { ActionItemInteraction } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";

type Interaction = ActionItemInteraction | null | undefined;

/** Work that began longer ago has ended without a word. */
const LONGEST_WORK_MS = 30 * MINUTE_MS;

/** A failure that a card shows until somebody tries again. */
export interface InteractionError {
  /** What failed, such as "accept". */
  readonly operation: string;
  readonly message: string;
  readonly headline: string;
}

const PROGRESS_TEXTS: Readonly<Record<string, string>> = {
  accept: "Accepting...",
  reject: "Rejecting...",
  undo: "Undoing...",
};

const HEADLINES: Readonly<Record<string, string>> = {
  accept: "The change couldn't be made",
  reject: "The change couldn't be rejected",
  undo: "The change couldn't be undone",
};

/** Whether an agent works on the item at this moment. */
export function isInteractionRunning(interaction: Interaction, now = Date.now()): boolean {
  return getInteractionRefreshDelay(interaction, now) !== null;
}

/** What a card says while an agent works on its item. */
export function getInteractionProgressText({ operation }: Pick<ActionItemInteraction, "operation">): string {
  return PROGRESS_TEXTS[operation ?? "accept"] ?? "Working...";
}

/** In how many milliseconds a card changes by itself; null when it doesn't. */
export function getInteractionRefreshDelay(interaction: Interaction, now = Date.now()): number | null {
  if (interaction?.state !== "running") return null;
  const startedAt = Date.parse(interaction.started_at ?? "");
  const leftMs = Number.isNaN(startedAt) ? LONGEST_WORK_MS : startedAt + LONGEST_WORK_MS - now;
  return leftMs > 0 ? leftMs : null;
}

/** The failure to show; none while something new is being done with the item. */
export function getInteractionError(
  interaction: Interaction,
  loadingText: string | null | undefined,
): InteractionError | null {
  if (interaction?.state !== "error" || loadingText) return null;
  const operation = interaction.operation ?? "accept";
  return {
    operation,
    message: interaction.message ?? "",
    headline: HEADLINES[operation] ?? "Something went wrong",
  };
}

/** Whether there is an agent's work to look at, or somebody to name as who started it. */
export function hasInteractionActivity(interaction: Interaction): interaction is ActionItemInteraction {
  return Boolean(interaction?.user);
}
