import { EmptyState, type EmptyStateProps } from "@/client/kit/feedback/empty-state";

/** Stands in place of a list of publications without entries. */
export function ReviewEmptyState(props: Pick<EmptyStateProps, "icon" | "title" | "description">) {
  return <EmptyState {...props} className="flex-1" />;
}
