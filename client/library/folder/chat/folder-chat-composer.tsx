/*
 * Draws a composer at the foot of a folder's page and, above it, suggestions that can be sent with
 * one click. Typed text and suggestions take the same way: the composer submits through the draft
 * to start, which puts a link to the folder before the message and creates the canvas. The
 * suggestions open only while the focus is inside, the draft is blank and nothing is being sent.
 */
import { useQuery } from "@tanstack/react-query";
import { useRef, useState } from "react";
import {
  NewCanvasComposer,
  type NewCanvasComposerHandle,
} from "@/client/chat/new-canvas/new-canvas-composer";
import { useNewCanvasDraft } from "@/client/chat/new-canvas/use-new-canvas-draft";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { useChatAboutResource } from "@/client/library/creation/use-chat-about-resource";
import { folderChatSuggestions } from "./folder-chat-suggestions";

/** Begins a chat about the folder, in a canvas of its own. */
export function FolderChatComposer({ folderId }: { readonly folderId: string }) {
  const { data } = useQuery(folderQueryOptions(folderId));
  // An empty name falls back as well as a missing one. The label stands both in the placeholder
  // and in the link that begins the message.
  const label = data?.data.name || "Untitled folder";
  const { start } = useChatAboutResource({ kind: "folder", id: folderId, label });
  const composer = useRef<NewCanvasComposerHandle>(null);
  // The folder's id is part of the key, so text meant for one folder doesn't turn up in another.
  const draft = useNewCanvasDraft(`draft:folder-${folderId}`, start);
  const [isFocusInside, setIsFocusInside] = useState(false);

  // The outer layer lets the pointer through to what lies under its faded edge, and the inner one
  // takes it back for the composer.
  return (
    <div className="pointer-events-none sticky bottom-0 z-10 mt-auto shrink-0 bg-linear-to-t from-background via-background/80 to-transparent px-4.5 pt-8 pb-4">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: only notes where the focus is. */}
      <div
        className="pointer-events-auto mx-auto w-full max-w-2xl"
        onFocus={() => setIsFocusInside(true)}
        onBlur={({ currentTarget, relatedTarget }) => {
          // In React blur bubbles, so this also runs when the focus moves from the field to a
          // button beside it. When the focus goes nowhere, relatedTarget is null and counts as
          // outside.
          if (!currentTarget.contains(relatedTarget)) setIsFocusInside(false);
        }}
      >
        <Suggestions
          isOpen={isFocusInside && draft.value.trim() === "" && !draft.isSubmitting}
          onChoose={(prompt) => void composer.current?.submitWithText(prompt)}
        />
        <NewCanvasComposer
          ref={composer}
          {...draft}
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
  /**
   * Gets the whole prompt, not the short label on the button.
   */
  readonly onChoose: (prompt: string) => void;
}

/**
 * Stays mounted while closed, so that its height can move between 0fr and 1fr. Inert keeps the
 * unseen buttons out of the tab order, and the inner overflow-hidden lets the row shrink to
 * nothing.
 */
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
