import { useSearch } from "@tanstack/react-router";
import type { SortDirection } from "@/api/types";
import { useChangeSearch } from "@/client/core/navigation/use-change-search";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { readSortDirection } from "./sort-directions";

/** How a list is sorted; both empty when nobody chose. */
export interface Sort {
  readonly sortBy?: string | undefined;
  readonly sortDirection?: SortDirection | undefined;
}

interface SortHeaderProps {
  /** What `sortBy` says for this column. */
  readonly sortKey: string;
  readonly title: string;
  readonly analyticsPrefix: string;
  readonly className?: string | undefined;
}

export interface SortHeaderButtonProps extends SortHeaderProps {
  readonly sort: Sort;
  readonly onSortChange: (sort: Sort) => void;
}

/** A column's title that sorts the list: downwards, upwards, then not at all. */
export function SortHeaderButton({
  sortKey,
  title,
  sort,
  onSortChange,
  analyticsPrefix,
  className,
}: SortHeaderButtonProps) {
  const direction = sort.sortBy === sortKey ? (sort.sortDirection ?? "desc") : undefined;
  return (
    <Button
      variant="ghost"
      size="xs"
      // Its text stands over the column's, its own edges outside.
      className={cn("-ml-1.5 gap-1 text-inherit text-sm", direction && "text-foreground", className)}
      aria-description={direction && DESCRIPTIONS[direction]}
      onClick={() => onSortChange(nextSort(sortKey, direction))}
      analyticsId={`${analyticsPrefix}-sort-header-${title.toLowerCase().replace(/\s+/g, "-")}`}
      analyticsCategory="table"
    >
      {title}
      {direction && <Icon name={direction === "asc" ? "IconArrowUp" : "IconArrowDown"} size={12} />}
    </Button>
  );
}

const DESCRIPTIONS = { asc: "Sorted upwards", desc: "Sorted downwards" } as const;

function nextSort(sortKey: string, direction: SortDirection | undefined): Sort {
  if (!direction) return { sortBy: sortKey, sortDirection: "desc" };
  if (direction === "desc") return { sortBy: sortKey, sortDirection: "asc" };
  return { sortBy: undefined, sortDirection: undefined };
}

/** The same for lists that keep their sort in the address, as `sort_by` and `sort_direction`. */
export function SortHeader(props: SortHeaderProps) {
  const search: Record<string, unknown> = useSearch({ strict: false });
  const change = useChangeSearch<object>();
  const sortBy = typeof search.sort_by === "string" ? search.sort_by : undefined;

  const writeSort = ({ sortBy, sortDirection }: Sort) =>
    change({ sort_by: sortBy, sort_direction: sortDirection });

  return (
    <SortHeaderButton
      {...props}
      sort={{ sortBy, sortDirection: readSortDirection(search.sort_direction) }}
      onSortChange={writeSort}
    />
  );
}
