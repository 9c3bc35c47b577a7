import { useEffect, useState } from "react";
import type { ActionItemInteraction } from "@/api/types";
import { getInteractionRefreshDelay } from "@/client/action-items/activity/interaction-rules";

/** Work that has just passed its time must not count once more. */
const DELAY_MS = 100;

/** Whether an agent seems to be at work still. It is watched while `isActive`. */
export function useRecentActivityFlag(interaction: ActionItemInteraction, isActive: boolean): boolean {
  const [isRecent, setIsRecent] = useState(() => getInteractionRefreshDelay(interaction) !== null);
  useEffect(() => {
    const remainingMs = getInteractionRefreshDelay(interaction);
    setIsRecent(remainingMs !== null);
    if (!isActive || remainingMs === null) return undefined;
    const timer = setTimeout(() => setIsRecent(false), remainingMs + DELAY_MS);
    return () => clearTimeout(timer);
  }, [interaction, isActive]);
  return isRecent;
}
