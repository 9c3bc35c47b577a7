import type { ActionItem, ActionItemAction } from "@/api/types";

/** Where changes have the words by which people know them. */
const NAMES = [
  "title",
  "name",
  "ref_label",
  "tool_title",
  "original_action_title",
  "subject",
  "pr_title",
] as const;
/** Where changes name the thing that they are about. */
const THINGS = ["issue_reference", "project", "initiative", "document", "customer"] as const;

/** A proposed change as it begins. One without words of its own has no title: its card says what it does. */
export function newItem(id: string, action: ActionItemAction, analyzedAt: string): ActionItem {
  const title = ownTitle(action);
  return { id, ...(title && { title }), action, analyzed_at: analyzedAt };
}

/** What a change is called where its card isn't in sight. */
export function titleOf(action: ActionItemAction): string {
  const words = action.type.replaceAll("_", " ");
  return ownTitle(action) ?? words.charAt(0).toUpperCase() + words.slice(1);
}

function ownTitle(action: ActionItemAction): string | undefined {
  const things = THINGS.map((name) => Object(action[name]) as Record<string, unknown>);
  const names = [action, ...things].flatMap((thing) => NAMES.map((name) => thing[name]));
  return names.find((name): name is string => typeof name === "string" && name.trim() !== "");
}
