import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { auditEventsPageSize, type useAuditEvents } from "./use-audit-events";

interface AuditEventsPagerProps {
  readonly list: Pick<
    ReturnType<typeof useAuditEvents>,
    "events" | "index" | "hasNext" | "isFetchingNext" | "showPrevious" | "showNext"
  >;
}

/** Says which events are shown, and turns to the newer and older ones. */
export function AuditEventsPager({ list }: AuditEventsPagerProps) {
  const { events, index, hasNext, isFetchingNext } = list;
  const first = index * auditEventsPageSize + 1;
  return (
    <div className="flex items-center justify-between gap-2 border-border border-t px-4 py-3">
      <p className="text-secondary-foreground text-sm tabular-nums">
        Showing {first}–{first + events.length - 1}
      </p>
      <div className="flex gap-1.5">
        <Button
          variant="outline"
          size="sm"
          // Who turns page after page by keyboard keeps the focus here.
          focusableWhenDisabled
          disabled={index === 0 || isFetchingNext}
          onClick={list.showPrevious}
          analyticsId="audit-events-prev-page"
          analyticsCategory="audit-log"
        >
          <Icon name="IconChevronLeft" size={14} />
          Previous
        </Button>
        <Button
          variant="outline"
          size="sm"
          focusableWhenDisabled
          disabled={!hasNext || isFetchingNext}
          onClick={list.showNext}
          analyticsId="audit-events-next-page"
          analyticsCategory="audit-log"
        >
          {isFetchingNext ? "Loading…" : "Next"}
          <Icon name="IconChevronRight" size={14} />
        </Button>
      </div>
    </div>
  );
}
