import { useQuery } from "@tanstack/react-query";
import { useRef, useState } from "react";
import {
  NewCanvasComposer,
  type NewCanvasComposerHandle,
  type NewCanvasSubmission,
} from "@/client/chat/new-canvas/new-canvas-composer";
import { prefixMessageParts } from "@/client/core/chat/prefix-message-parts";
import { resourceMarkdownLink } from "@/client/core/links/resource-links";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { env } from "@/shared/env/page-env";
import { folderChatSuggestions } from "./folder-chat-suggestions";

/** Begins a chat about the folder, in a canvas of its own. */
export function FolderChatComposer({ folderId }: { readonly folderId: string }) {
  const { data } = useQuery(folderQueryOptions(folderId));
  const label = data?.data.name || "Untitled folder";
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const composer = useRef<NewCanvasComposerHandle>(null);
  const [text, setText] = useState("");
  const [isSubmitting, setIsSubmitting] = useState(false);
  const isOnItsWay = useRef(false);
  const [isFocusInside, setIsFocusInside] = useState(false);

  const start = async ({ messages, llmConfig }: NewCanvasSubmission) => {
    if (isOnItsWay.current) return false;
    isOnItsWay.current = true;
    setIsSubmitting(true);
    const link = resourceMarkdownLink({
      kind: "folder",
      id: folderId,
      label,
      webBaseUrl: env.KORVEL_WEB_BASE_URL,
    });
    try {
      await createCanvasAndNavigate({
        canvasType: "chat",
        chatMode: "read_write",
        focusChatInput: true,
        llmConfig,
        initialChatMessage: prefixMessageParts(messages, link),
      });
      return true;
    } catch {
      // The user has been told of the failure.
      return false;
    } finally {
      isOnItsWay.current = false;
      setIsSubmitting(false);
    }
  };

  return (
    <div className="pointer-events-none sticky bottom-0 z-10 mt-auto shrink-0 bg-linear-to-t from-background via-background/80 to-transparent px-4.5 pt-8 pb-4">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: only notes where the focus is. */}
      <div
        className="pointer-events-auto mx-auto w-full max-w-2xl"
        onFocus={() => setIsFocusInside(true)}
        onBlur={({ currentTarget, relatedTarget }) => {
          if (!currentTarget.contains(relatedTarget)) setIsFocusInside(false);
        }}
      >
        <Suggestions
          isOpen={isFocusInside && text.trim() === "" && !isSubmitting}
          onChoose={(prompt) => void composer.current?.submitWithText(prompt)}
        />
        <NewCanvasComposer
          ref={composer}
          value={text}
          onChange={setText}
          onSubmit={start}
          disabled={isSubmitting}
          isSubmitting={isSubmitting}
          placeholderOverride={`Chat with "${label}"...`}
          analyticsCategory="folders"
          submitAnalyticsId="folder-chat-submit"
          inputAnalyticsId="folder-chat-input"
        />
      </div>
    </div>
  );
}

interface SuggestionsProps {
  readonly isOpen: boolean;
  readonly onChoose: (prompt: string) => void;
}

function Suggestions({ isOpen, onChoose }: SuggestionsProps) {
  return (
    <div
      inert={!isOpen}
      className={cn(
        "grid transition-[grid-template-rows] duration-200 ease-out motion-reduce:transition-none",
        isOpen ? "grid-rows-[1fr]" : "grid-rows-[0fr]",
      )}
    >
      <div className="overflow-hidden">
        <div className="grid grid-cols-2 gap-2 pb-2">
          {folderChatSuggestions.map(({ label, prompt }) => (
            <Button
              key={label}
              variant="outline"
              size="compact"
              analyticsId={`folder-suggestion-${label}`}
              analyticsCategory="folders"
              // The focus stays in the field, or the suggestions would be gone before the click.
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => onChoose(prompt)}
              className="min-w-0 justify-start font-normal focus-visible:-outline-offset-2"
            >
              <span className="truncate">{label}</span>
            </Button>
          ))}
        </div>
      </div>
    </div>
  );
}
