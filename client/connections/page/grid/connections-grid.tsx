/*
 * Lays out connections as a grid of cards and puts the Claude Code card among them where it fits.
 * The items are settled first: on desktop, if the search and filters allow it, withClaudeCode
 * inserts its marker into the connections. Keys, cards and the empty state then all follow from
 * that one list. While loading, skeletons stand in for the cards. A link's request is matched to a
 * connection here and passed on to the card concerned, which opens its own dialog.
 */
import type { ReactNode } from "react";
import type { Connection, User } from "@/api/types";
import { isDesktopApp } from "@/client/core/device/device";
import { CardGrid } from "@/client/kit/basics/card";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { ClaudeCodeConnectorCard } from "@/client/things/connection/cards/claude-code/claude-code-connector-card";
import { useClaudeCodeMcpStatus } from "@/client/things/connection/cards/claude-code/use-claude-code-mcp-status";
import { connectorGridSkeletons } from "@/client/things/connection/cards/connector-card";
import { claudeCodeGridItem } from "@/client/things/connection/connection";
import { type AutoOpenRequest, findAutoOpened } from "./auto-open";
import { type CardOpens, ConnectionCard } from "./connection-card";
import { type ConnectionsGridFilter, fitsClaudeCode, gridItemKeys, withClaudeCode } from "./grid-items";

/**
 * One array for all renders; a literal as the default value would be a new array each time.
 */
const NO_CATEGORIES: readonly string[] = [];

/** Two columns on a settings page, one in a narrow window. */
export const CONNECTOR_GRID = { minCardWidth: 320, className: "gap-2" };

interface ConnectionsGridProps {
  readonly connections: readonly Connection[];
  readonly cardOpens: CardOpens;
  /**
   * Also holds back the empty state, so that a list still on its way is not reported as having no
   * matches.
   */
  readonly isLoading: boolean;
  readonly query?: string | undefined;
  readonly activeFilter: ConnectionsGridFilter;
  readonly activeCategories?: readonly string[] | undefined;
  readonly usersById?: ReadonlyMap<string, User>;
  readonly autoOpen?: AutoOpenRequest | undefined;
  readonly onAutoOpenConsumed?: () => void;
  /** Whether Claude Code belongs into this list, where there is one. */
  readonly shouldInjectClaudeCode?: boolean;
  readonly hasNextPage?: boolean;
  readonly isFetchingNextPage?: boolean;
  /**
   * Without it no loader is drawn, whatever hasNextPage says.
   */
  readonly fetchNextPage?: () => Promise<unknown>;
  /** Stand after the cards. */
  readonly extraGridItems?: ReactNode;
  readonly emptyState?: ReactNode;
}

/** Connectors side by side, and among them the coding tool of this computer. */
export function ConnectionsGrid({
  connections,
  cardOpens,
  isLoading,
  query,
  activeFilter,
  activeCategories = NO_CATEGORIES,
  usersById,
  autoOpen,
  onAutoOpenConsumed,
  shouldInjectClaudeCode = true,
  hasNextPage = false,
  isFetchingNextPage = false,
  fetchNextPage,
  extraGridItems,
  emptyState,
}: ConnectionsGridProps) {
  // Called at every render, as hooks must be; the enabled flag carries the condition instead.
  const claudeCode = useClaudeCodeMcpStatus({ enabled: shouldInjectClaudeCode });
  // The connected state counts as installed, so under the "connected" filter the card shows only
  // when Claude Code is connected, and under "available" only when it is not.
  const hasClaudeCode =
    isDesktopApp() &&
    shouldInjectClaudeCode &&
    fitsClaudeCode({ query, activeFilter, activeCategories, isInstalled: claudeCode.isConnected });
  const items = hasClaudeCode ? withClaudeCode(connections) : connections;
  // Looks at items, not connections: when Claude Code alone fits the search, its card is shown
  // rather than the empty state.
  if (!isLoading && items.length === 0) {
    return (
      emptyState ?? (
        <p className="w-full py-12 text-center text-secondary-foreground text-sm">
          No connectors match your search.
        </p>
      )
    );
  }

  // Matched to items by index, so both must come from the same list in the same order.
  const keys = gridItemKeys(items);
  // Searches the connections alone, as the Claude Code marker is not one. The cards below compare
  // by identity, which works because withClaudeCode carries over the same objects. With "page" the
  // result stays undefined, and no card opens by itself.
  const autoOpened = cardOpens === "dialog" ? findAutoOpened(connections, autoOpen) : undefined;
  return (
    <>
      {isLoading ? (
        <CardGrid {...CONNECTOR_GRID} aria-busy>
          {connectorGridSkeletons}
          {extraGridItems}
        </CardGrid>
      ) : (
        <CardGrid {...CONNECTOR_GRID}>
          {items.map((item, index) =>
            item === claudeCodeGridItem ? (
              <ClaudeCodeConnectorCard key={keys[index]} claudeCode={claudeCode} />
            ) : (
              <ConnectionCard
                key={keys[index]}
                connection={item}
                opens={cardOpens}
                usersById={usersById}
                autoOpen={item === autoOpened}
                onAutoOpenConsumed={onAutoOpenConsumed}
              />
            ),
          )}
          {extraGridItems}
        </CardGrid>
      )}
      {fetchNextPage && (
        <InfiniteListLoader
          hasNextPage={hasNextPage}
          isFetchingNextPage={isFetchingNextPage}
          fetchNextPage={fetchNextPage}
          loadingText="Loading more connectors..."
        />
      )}
    </>
  );
}
