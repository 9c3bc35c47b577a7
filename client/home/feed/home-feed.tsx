/*
 * Draws what useFeed holds in three groups: new findings, started ones and done ones. HomeFeed
 * first settles whether there are items, hands that answer to `above`, and passes one row renderer
 * down, so rows in every group share the same closed map and callbacks. While the answer is
 * pending, a blank of screen height stands in. If the first load fails, nothing is drawn below
 * `above`.
 */
import { DateTime } from "luxon";
import type { ReactNode } from "react";
import type { FeedItem } from "@/api/types";
import { useRelativeTime } from "@/client/core/ui/use-relative-time";
import { Collapsible, CollapsiblePanel, CollapsibleTrigger } from "@/client/kit/basics/collapsible";
import { cn } from "@/client/kit/cn";
import { FeedIcon } from "@/client/kit/feed-icons/feed-icon";
import { Icon } from "@/client/kit/icons/icon";
import { preloadMarkdown } from "@/client/kit/markdown/markdown";
import { FeedItemRow } from "./feed-item-row";
import { useFeed } from "./use-feed";

// For the first finding that is opened.
preloadMarkdown();

interface HomeFeedProps {
  /** Findings of a space; absent for the person's own. */
  readonly spaceKey?: string;
  /** Stands above the feed and learns whether there is one; nothing while nobody knows yet. */
  readonly above?: (hasItems: boolean | undefined) => ReactNode;
  readonly className?: string;
}

/** What Korvel found for the user to look at. */
export function HomeFeed({ spaceKey, above, className }: HomeFeedProps) {
  const feed = useFeed(spaceKey);
  const { items, hasFailed, hasAllPages } = feed;
  // Loaded items decide it, so an empty list gives false. Without items a failed load also gives
  // false, and undefined means that the first answer is still awaited. A refetch that fails later
  // leaves the loaded items standing, since hasFailed needs data to be absent.
  const hasItems = items ? items.length > 0 : hasFailed ? false : undefined;
  const row = (item: FeedItem) => (
    <FeedItemRow
      key={item.id}
      item={item}
      closed={feed.closed.has(item.id)}
      onClosed={feed.onClosed}
      onReopened={feed.onReopened}
    />
  );
  return (
    <>
      {above?.(hasItems)}
      {/* The page is centred: a feed that needed more room than there was would move the field above it. */}
      {hasItems === undefined && <div aria-hidden className="h-dvh w-full" />}
      {items && hasItems && (
        <section aria-label="Feed" className={cn("w-full", className)}>
          <FeedSections items={items} hasAllPages={hasAllPages} row={row} />
        </section>
      )}
    </>
  );
}

interface FeedSectionsProps {
  readonly items: readonly FeedItem[];
  /**
   * False while later pages are being read, and also after that reading stopped at an error. Lists
   * and counts may be incomplete then.
   */
  readonly hasAllPages: boolean;
  readonly row: (item: FeedItem) => ReactNode;
}

function FeedSections({ items, hasAllPages, row }: FeedSectionsProps) {
  // An item closed a moment ago is merged back with the status it had when it was closed, so it
  // keeps its group while it can be undone.
  const open = items.filter(({ status }) => status === "open");
  const fresh = open.filter(({ started_by_user }) => !started_by_user);
  const started = open.filter(({ started_by_user }) => started_by_user);
  const done = items.filter(({ status }) => status === "done");
  // Needs at least one item, which HomeFeed checks: Math.max of nothing is -Infinity. The label
  // shows the age of the youngest finding, done ones included, not the time of the last fetch.
  const newest = Math.max(...items.map(({ created_at }) => Date.parse(created_at)));
  const updated = useRelativeTime(DateTime.fromMillis(newest).toISO());
  return (
    <>
      <header className="flex items-baseline gap-2 px-2 pb-1.5 text-sm">
        <h2 className="font-medium">Feed</h2>
        <span className="text-muted-foreground">Updated {updated}</span>
      </header>
      {fresh.length > 0 || !hasAllPages ? <ul>{fresh.map(row)}</ul> : <FeedAllClear />}
      {started.length > 0 && (
        <>
          <h3 className="px-2 pt-5 pb-1.5 text-muted-foreground text-sm">Started</h3>
          <ul>{started.map(row)}</ul>
        </>
      )}
      {done.length > 0 && <FeedDoneSection items={done} hasAllPages={hasAllPages} row={row} />}
    </>
  );
}

/**
 * The count waits for the last page, because it would otherwise climb while the rest is read.
 */
function FeedDoneSection({ items, hasAllPages, row }: FeedSectionsProps) {
  return (
    <Collapsible className="pt-4">
      <CollapsibleTrigger className="px-2" analyticsId="feed-done-toggle" analyticsCategory="feed">
        {hasAllPages ? `Done · ${items.length}` : "Done"}
      </CollapsibleTrigger>
      <CollapsiblePanel>
        <ul className="pt-1">{items.map(row)}</ul>
      </CollapsiblePanel>
    </Collapsible>
  );
}

/**
 * Stands in for the new findings once every page is there and none is left; until then an empty
 * list is drawn, as a later page may still bring one. Started and done items can follow below it.
 */
function FeedAllClear() {
  const fallback = <Icon name="IconCircleCheck" size={24} className="text-icon-stroke" />;
  return (
    <div className="flex items-center gap-2.5 px-2 py-2 text-secondary-foreground text-sm">
      <FeedIcon iconKey="all-caught-up" accent="green" fallback={fallback} />
      All clear. When Korvel finds something, it shows up here.
    </div>
  );
}
