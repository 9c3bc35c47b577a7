import type { ActionItem } from "@/api/types";

/** Marks a fenced block as an action item. */
export const ACTION_ITEM_INFO = "json:issue";

const SHORTEST_FENCE = 4;
const BLOCK = /(?<!`)(`{4,})json:issue\s*([\s\S]*?)\1/g;

/** Writes an action item as a fenced block that nothing inside it can close. */
export function serializeActionItem(item: ActionItem): string {
  const json = JSON.stringify(item, null, 2);
  const longestRun = Math.max(0, ...(json.match(/`+/g) ?? []).map((run) => run.length));
  const fence = "`".repeat(Math.max(SHORTEST_FENCE, longestRun + 1));
  return `${fence}${ACTION_ITEM_INFO}\n${json}\n${fence}`;
}

export function serializeActionItems(items: readonly ActionItem[]): string {
  return items.map((item) => serializeActionItem(item)).join("\n\n");
}

/** Reads one action item, with its fence or without; null for anything else. */
export function parseActionItemJson(text = ""): ActionItem | null {
  const lines = text.split("\n");
  if (/^`{4,}json:issue/.test(lines[0] ?? "")) lines.shift();
  if (/^`{4,}$/.test(lines.at(-1) ?? "")) lines.pop();
  const json = lines.join("\n");
  if (json.trim() === "") return null;
  try {
    return JSON.parse(json);
  } catch (error) {
    console.error(`Error deserializing action item: ${error}`);
    return null;
  }
}

/** Whether a value can be shown as a proposed change: whoever proposes one may have left out what it is about. */
export function isActionItem(value: unknown): value is ActionItem {
  const { id, action } = Object(value) as { id?: unknown; action?: unknown };
  return typeof id === "string" && id !== "" && typeof Object(action).type === "string";
}

/** All action items of a text; what can't be read is left out. */
export function parseActionItemsMarkdown(markdown: string): ActionItem[] {
  return [...markdown.matchAll(BLOCK)]
    .map(([, , json]) => parseActionItemJson(json))
    .filter((item) => item !== null && typeof item === "object");
}

/** Replaces, adds or removes one action item. Text between the items isn't carried over. */
export function upsertActionItemInMarkdown(
  markdown: string,
  { action_item_id, data }: { readonly action_item_id: string; readonly data?: string | null },
): string {
  const items = parseActionItemsMarkdown(markdown);
  const changed: ActionItem | null = data ? JSON.parse(data) : null;
  if (!changed) return serializeActionItems(items.filter(({ id }) => id !== action_item_id));
  const place = items.findIndex(({ id }) => id === action_item_id);
  if (place < 0) return serializeActionItems([...items, changed]);
  const others = (item: ActionItem) => item.id !== changed.id;
  return serializeActionItems([
    ...items.slice(0, place).filter(others),
    changed,
    ...items.slice(place + 1).filter(others),
  ]);
}
