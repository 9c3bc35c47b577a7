/*
 * Gives previews their two states without content: a failed load that can be tried again, and a
 * spinner for one under way.
 */
import { cn } from "@/client/kit/cn";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";

interface LoadFailedProps {
  readonly error: unknown;
  readonly onRetry: () => void;
  readonly isRetrying: boolean;
}

export function LoadFailed(props: LoadFailedProps) {
  return (
    <ErrorState
      {...props}
      title="There was an error loading this file"
      analyticsCategory="file-preview"
      className="flex-1"
    />
  );
}

export function Waiting({ className }: { readonly className?: string }) {
  // The spinner starts out transparent and its fade waits 300 ms, so a quick load doesn't flash
  // it.
  return (
    <div
      className={cn(
        "flex flex-1 items-center justify-center transition-opacity delay-300 starting:opacity-0",
        className,
      )}
    >
      <Spinner size="md" />
    </div>
  );
}
