import type { ActionItem } from "@/api/types";

/**
 * Actions that make something which belongs to its maker, unless the action names what was there before at this path.
 */
const MAKING: Readonly<Record<string, string | null>> = {
  canvas_create: null,
  skill_create: null,
  skill_install_github: null,
  // Only its owner may delete a skill or bring it back.
  skill_delete: null,
  folder_upsert: "folder_reference",
  agent_upsert: "agent_reference",
  wiki_claims_upsert: "wiki_reference",
};

/** Whether nobody but whoever accepted an item may take back what it has made, and this isn't them. */
export function isOthersToUndo({ action, result }: ActionItem, userId: string | undefined): boolean {
  if (result?.status !== "accepted" || !result.user || !userId || result.user.id === userId) return false;
  const present = Object.hasOwn(MAKING, action.type) ? MAKING[action.type] : undefined;
  return present === null || (present !== undefined && !action[present]);
}
