import { Skeleton } from "@/client/kit/feedback/skeleton";

/** Uneven like names are. */
const NAME_WIDTHS_PX = [112, 80, 128, 96, 112];

interface PeopleSearchStatusProps {
  readonly isLoading: boolean;
  readonly isEmpty: boolean;
}

/** Stands in a list of people while they are searched, and when nobody was found. */
export function PeopleSearchStatus({ isLoading, isEmpty }: PeopleSearchStatusProps) {
  if (isLoading) {
    return (
      <div
        role="status"
        aria-label="Searching people"
        // Most searches answer before anything needs to be shown.
        className="flex flex-col transition-opacity delay-300 starting:opacity-0"
      >
        {NAME_WIDTHS_PX.map((width, row) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows never change.
          <div key={row} className="flex h-8 items-center gap-2 px-2">
            <Skeleton className="size-5 rounded-full" />
            <Skeleton className="h-3.5" style={{ width }} />
          </div>
        ))}
      </div>
    );
  }
  return isEmpty ? <p className="py-4 text-center text-muted-foreground text-sm">No people found</p> : null;
}
