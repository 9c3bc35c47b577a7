/*
 * Fits a subagent's chat stream into the general activity view, adding a title and a privacy mark.
 * The caller opens the stream and passes it in. A stream error replaces the whole view with a
 * retry, whereas a failure to load older history is handed on and shown inside the view.
 */
import type { useChatStream } from "@/client/chat/stream/use-chat-stream";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Icon } from "@/client/kit/icons/icon";
import { ChatActivityStream } from "./chat-activity-stream";

interface SubagentActivityViewProps {
  readonly stream: ReturnType<typeof useChatStream>;
  /** Whether the subagent works, for callers that know it better than its chat does. */
  readonly running?: boolean;
  /**
   * Passed on as the words of the header; without it they follow from the chat state and the
   * running prop.
   */
  readonly status?: string | undefined;
  readonly errorTitle?: string;
  readonly errorSubMessage?: string;
}

/** The work of a subagent, for the person who started it. */
export function SubagentActivityView({
  stream,
  running = stream.state.isLoading,
  status,
  errorTitle = "Couldn't load this subagent",
  errorSubMessage = "Try reconnecting to its chat.",
}: SubagentActivityViewProps) {
  if (stream.error) {
    return (
      <ErrorState
        error={stream.error}
        title={errorTitle}
        subMessage={errorSubMessage}
        onRetry={stream.retry}
        analyticsCategory="canvas-chat"
      />
    );
  }
  // The state is copied with isLoading replaced by running, so the status words, the transcript
  // items and the rails all follow the caller's answer. The stream's own state stays untouched.
  return (
    <ChatActivityStream
      title="Subagent activity"
      visibility={
        <span className="flex items-center gap-1 text-muted-foreground text-xs">
          <Icon name="IconLock" size={12} />
          Private to you
        </span>
      }
      state={{ ...stream.state, isLoading: running }}
      status={status}
      isConnecting={stream.isConnecting}
      isLoadingOlder={stream.isLoadingOlder}
      olderError={stream.olderError}
      onLoadOlder={stream.loadOlder}
    />
  );
}
