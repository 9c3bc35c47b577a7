/*
 * Offers to load older history, and turns into an error with a retry when that failed. The caller
 * holds the loading and error state; both forms call the same onLoad.
 */
import { Button } from "@/client/kit/buttons/button";
import { ErrorState } from "@/client/kit/feedback/error-state";

interface EarlierActivityProps {
  readonly error: Error | null;
  readonly isConnecting: boolean;
  readonly isLoading: boolean;
  readonly onLoad: () => void;
}

/** The button that loads a chat's older history, above the part that is there. */
export function EarlierActivity({ error, isConnecting, isLoading, onLoad }: EarlierActivityProps) {
  // The error takes the place of the button, so retrying is the way on. While the chat is
  // connecting the retry is withheld, just as the button below is disabled then.
  if (error) {
    return (
      <ErrorState
        error={error}
        title="Couldn't load earlier activity"
        subMessage="Your recent activity is still available below."
        onRetry={isConnecting ? undefined : onLoad}
        analyticsCategory="canvas-chat"
      />
    );
  }
  return (
    <Button
      variant="ghost"
      size="xs"
      disabled={isConnecting || isLoading}
      onClick={onLoad}
      analyticsId="chat-load-earlier-activity"
      analyticsCategory="canvas-chat"
      className="self-center text-muted-foreground"
    >
      {isLoading ? "Loading earlier activity…" : "Load earlier activity"}
    </Button>
  );
}
