import type { Connection } from "@/api/types";
import { claudeCodeGridItem } from "@/client/things/connection/connection";

export type ConnectionsGridFilter = "all" | "connected" | "available";

export type GridItem = Connection | typeof claudeCodeGridItem;

/** The card of Claude Code comes after these, where it is seen without being the first thing. */
const CARDS_BEFORE_CLAUDE_CODE = 4;
const CLAUDE_CODE_CATEGORIES: readonly string[] = ["developer_tools", "ai"];

interface ClaudeCodeFit {
  readonly query: string | undefined;
  readonly activeFilter: ConnectionsGridFilter;
  readonly activeCategories: readonly string[];
  readonly isInstalled: boolean;
}

/** Whether Claude Code is among what a list is searched for. */
export function fitsClaudeCode({
  query = "",
  activeFilter,
  activeCategories,
  isInstalled,
}: ClaudeCodeFit): boolean {
  return (
    (activeCategories.length === 0 || activeCategories.some((id) => CLAUDE_CODE_CATEGORIES.includes(id))) &&
    "claude code".includes(query.toLowerCase()) &&
    (activeFilter === "all" || (activeFilter === "connected") === isInstalled)
  );
}

export function withClaudeCode(connections: readonly Connection[]): GridItem[] {
  const before = connections.length > CARDS_BEFORE_CLAUDE_CODE ? CARDS_BEFORE_CLAUDE_CODE : 0;
  return [...connections.slice(0, before), claudeCodeGridItem, ...connections.slice(before)];
}

/**
 * Tells the cards apart. A connector keeps its card, and the dialog that is open over it, when it gets an account and
 * with it an id; further accounts have cards of their own.
 */
export function gridItemKeys(items: readonly GridItem[]): string[] {
  const counts = new Map<string, number>();
  return items.map((item) => {
    const name = item === claudeCodeGridItem ? item : `${item.slug}-${item.share ? item.id : ""}`;
    const count = counts.get(name) ?? 0;
    counts.set(name, count + 1);
    return `conn-${name}-${count}`;
  });
}
