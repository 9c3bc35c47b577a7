import { EmptyState } from "@/client/kit/feedback/empty-state";

/** Stands where there is neither a meeting to come nor a note. */
export function MeetingsEmptyState({ hasActiveFilters }: { readonly hasActiveFilters: boolean }) {
  return (
    <EmptyState
      icon="IconCalendar2"
      title={hasActiveFilters ? "No meetings found" : "No meetings yet"}
      description={
        hasActiveFilters
          ? "Try another date or search term."
          : "Upcoming meetings and meeting notes will appear here."
      }
      className="min-h-96"
    />
  );
}
