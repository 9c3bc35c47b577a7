import { Button } from "@/client/kit/buttons/button";
import { Skeleton } from "@/client/kit/feedback/skeleton";

interface ListPlaceholderProps {
  readonly isLoaded: boolean;
  readonly isUnreachable: boolean;
  /** The assistant answers here and changes nothing. */
  readonly isReadOnly: boolean;
  readonly onRetry: () => void;
}

/** Stands in place of messages when there are none to show, and says why. */
export function ListPlaceholder({ isLoaded, isUnreachable, isReadOnly, onRetry }: ListPlaceholderProps) {
  if (isLoaded) return <NoMessages isReadOnly={isReadOnly} />;
  return isUnreachable ? <UnreachableMessages onRetry={onRetry} /> : <LoadingMessages />;
}

/** The shape of a conversation while it is on its way. */
function LoadingMessages() {
  return (
    <div
      role="status"
      aria-label="Loading messages"
      className="flex flex-col gap-4 px-4 transition-opacity delay-300 starting:opacity-0"
    >
      <Skeleton className="h-9 w-3/5 self-end rounded-xl" />
      <Skeleton className="ml-7 h-4 w-4/5" />
      <Skeleton className="ml-7 h-4 w-3/5" />
    </div>
  );
}

/** The conversation can't be had. It is asked for again now and then. */
function UnreachableMessages({ onRetry }: { readonly onRetry: () => void }) {
  return (
    <div
      role="alert"
      className="flex flex-1 flex-col items-center justify-center gap-3 px-8 text-center text-muted-foreground text-sm"
    >
      <p>The messages of this chat can't be loaded</p>
      <Button
        variant="outline"
        size="sm"
        analyticsId="retry-chat"
        analyticsCategory="canvas-chat"
        onClick={onRetry}
      >
        Try again
      </Button>
    </div>
  );
}

function NoMessages({ isReadOnly }: Pick<ListPlaceholderProps, "isReadOnly">) {
  return (
    <div className="flex flex-1 flex-col items-center justify-center gap-1 px-8 text-center">
      <p className="font-medium text-base">Nothing said yet</p>
      <p className="max-w-72 text-pretty text-muted-foreground text-sm">
        {isReadOnly
          ? "Ask Korvel about this canvas."
          : "Ask Korvel about this canvas, or let it write, look things up and propose changes."}
      </p>
    </div>
  );
}
