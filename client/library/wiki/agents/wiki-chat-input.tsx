import type { WikiInstallation } from "@/api/types";
import { NewCanvasComposer } from "@/client/chat/new-canvas/new-canvas-composer";
import { useNewCanvasDraft } from "@/client/chat/new-canvas/use-new-canvas-draft";
import { cn } from "@/client/kit/cn";
import { useChatAboutResource } from "@/client/library/creation/use-chat-about-resource";

interface WikiChatInputProps {
  readonly wiki: WikiInstallation | undefined;
  readonly className?: string;
}

/** Begins a chat about the wiki, in a canvas of its own. Takes the pointer where the frame around it doesn't. */
export function WikiChatInput({ wiki, className }: WikiChatInputProps) {
  const { start } = useChatAboutResource({
    kind: "wiki",
    ...(wiki && { key: wiki.key }),
    label: wiki?.name || "Wiki",
  });
  // The default one may not be known yet when somebody begins to write.
  const place = wiki && !wiki.is_default ? wiki.key : "";
  const draft = useNewCanvasDraft(`draft:wiki-${place}`, start);
  return (
    <div className={cn("pointer-events-auto mx-auto w-full max-w-2xl", className)}>
      <NewCanvasComposer
        {...draft}
        placeholderOverride="Ask the wiki..."
        analyticsCategory="wiki"
        submitAnalyticsId="wiki-chat-submit"
        inputAnalyticsId="wiki-chat-input"
      />
    </div>
  );
}
