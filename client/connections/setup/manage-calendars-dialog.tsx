/*
 * Shows the calendars of an account in a dialog and lets the user switch each one on or off. The
 * list reads them through a query and draws its rows from that answer. A toggle goes to
 * `selectCalendar`, which changes the cached answer under the same query key, so the rows need no
 * local state.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { configuredCalendarsQuery, selectCalendar } from "./calendar-selection";
import { CalendarToggleRow } from "./calendar-toggle-row";

interface ManageCalendarsDialogProps {
  /** The connected calendar account. */
  readonly accountId: string;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Chooses which calendars of an account are synced. */
export function ManageCalendarsDialog({ accountId, open, onOpenChange }: ManageCalendarsDialogProps) {
  return (
    <Dialog open={open} onOpenChange={(next) => onOpenChange(next)}>
      <DialogContent className="max-w-md">
        <DialogHeader>
          <DialogTitle>Manage Calendars</DialogTitle>
          <DialogDescription>Choose which calendars Korvel syncs.</DialogDescription>
        </DialogHeader>
        <CalendarList accountId={accountId} isShown={open} />
      </DialogContent>
    </Dialog>
  );
}

interface CalendarListProps {
  readonly accountId: string;
  /**
   * Carries the open state of the dialog down to the query.
   */
  readonly isShown: boolean;
}

function CalendarList({ accountId, isShown }: CalendarListProps) {
  const queryClient = useQueryClient();
  // With `enabled` off a closed dialog doesn't load anything by itself; opening it starts the
  // query.
  const { data, error, refetch, isFetching } = useQuery({
    ...configuredCalendarsQuery(accountId),
    enabled: isShown,
  });
  // Stands before the error check on purpose: when a later read fails, the calendars loaded
  // earlier stay usable and aren't replaced by the error.
  if (data) {
    // The promise of a toggle can be dropped, since `selectCalendar` catches a failed save and
    // shows it itself.
    return (
      <ul className="-my-1 flex flex-col divide-y divide-border">
        {data.data.map(({ calendar, selected }) => (
          <li key={calendar.id} className="min-w-0">
            <CalendarToggleRow
              name={calendar.name}
              description={calendar.description}
              backgroundColor={calendar.background_color}
              selected={selected}
              onToggle={(checked) => void selectCalendar(queryClient, accountId, calendar.id, checked)}
            />
          </li>
        ))}
      </ul>
    );
  }
  // Reached only without any loaded answer. `isFetching` is true again during a retry, so the
  // button can show that it runs.
  if (error) {
    return (
      <ErrorState
        title="Failed to load calendars"
        error={error}
        subMessage="Korvel could not load your calendars. Please try again."
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        analyticsCategory="manage-calendars-error-state"
      />
    );
  }
  return (
    <div className="flex min-h-24 items-center justify-center">
      <Spinner aria-label="Loading calendars" />
    </div>
  );
}
