import { TruncatedText } from "@/client/kit/basics/truncated-text";

interface LibraryItemNameProps {
  /** Whether the item is in view or close to it. Only then is measured whether its name is cut. */
  readonly isNear: boolean;
  readonly children: string;
}

/** The name of an item on one line, whole in a tooltip where it is cut. */
export function LibraryItemName({ isNear, children }: LibraryItemNameProps) {
  if (isNear) return <TruncatedText className="posthog-sensitive">{children}</TruncatedText>;
  return <span className="posthog-sensitive block min-w-0 truncate">{children}</span>;
}
