/*
 * Lists how many items of each kind a connection has indexed, under a heading with a spinner
 * during fetches and the time of the last refresh. Everything comes in through props and nothing
 * is fetched or kept here, so the caller decides when the fetching and outdated marks show.
 * Without items the list gives way to an empty state; the outdated notice is independent of that
 * and can stand below either.
 */
import type { IndexedDataItem, PersistedContext } from "@/api/types";
import { capitalize } from "@/client/core/format/words";
import { useRelativeTime } from "@/client/core/ui/use-relative-time";
import { CardList } from "@/client/kit/basics/card";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";

interface IndexedDataProps {
  readonly context: PersistedContext | null | undefined;
  readonly isFetching: boolean;
  /** What is shown couldn't be read anew. */
  readonly isOutdated: boolean;
}

/** How much of each kind of data Korvel knows from a connection. */
export function IndexedData({ context, isFetching, isOutdated }: IndexedDataProps) {
  const refreshed = useRelativeTime(context?.refreshed_at);
  // Null, undefined and a context without items all end as an empty list, so one length check
  // decides what is rendered.
  const items = context?.items ?? [];
  return (
    <section aria-label="Indexed data" className="flex flex-col gap-3">
      <div className="flex flex-col gap-0.5">
        <h3 className="flex items-center gap-2 font-medium text-sm">
          Indexed data
          {isFetching && <Spinner />}
        </h3>
        <p className="text-secondary-foreground text-xs">
          Updates automatically{refreshed && ` · Last updated ${refreshed}`}
        </p>
      </div>
      {items.length > 0 ? (
        <CardList render={<dl />}>
          {items.map((item) => (
            <div key={item.type} className="flex min-h-9 items-center justify-between gap-4 py-1.5">
              <dt className="min-w-0 truncate">{itemLabel(item)}</dt>
              <dd className="text-secondary-foreground tabular-nums">{item.count.toLocaleString()}</dd>
            </div>
          ))}
        </CardList>
      ) : (
        <EmptyState
          icon="IconCircleInfo"
          title="No indexed data yet"
          description="Korvel will list the data it has indexed once the first refresh completes."
        />
      )}
      {isOutdated && (
        <p role="status" className="flex items-start gap-2 text-secondary-foreground text-xs">
          <Icon name="IconCircleInfo" className="shrink-0 text-destructive" />
          These counts may be out of date because the latest details could not be loaded.
        </p>
      )}
    </section>
  );
}

/**
 * The plural goes only for a count of exactly 1: "channels" reads "Channel" for 1, but "Channels"
 * for 0 or 5.
 */
function itemLabel({ label, count }: IndexedDataItem): string {
  const name = label.split(" ").map(capitalize).join(" ");
  return count === 1 ? singularizeLabel(name) : name;
}

/** The service's labels are plurals that bear this. */
function singularizeLabel(label: string): string {
  // Takes off one final "s" and leaves a label without it unchanged.
  return label.replace(/s$/, "");
}
