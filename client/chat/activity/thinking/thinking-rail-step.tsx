/*
 * Chooses between three ways of drawing a thinking block, anew on each render. While `done` is
 * false, the whole text streams inside a `ThoughtWindow`. Once it is true, `splitThought` cuts the
 * text in two, and a thought with nothing in its second part is drawn as plain markdown. One with
 * a second part goes to `LongThought`, which puts the lead on a toggle line and keeps in storage
 * whether the rest is open.
 */
import { useId } from "react";
import type { ChatThinkingBlock } from "@/api/types";
import { ToggleLine } from "@/client/chat/activity/steps/toggle-line";
import { ChatMarkdown } from "@/client/chat/markdown/chat-markdown";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { cn } from "@/client/kit/cn";
import { splitThought } from "./split-thought";
import { THOUGHT_CLASSES } from "./thought-classes";
import { ThoughtWindow } from "./thought-window";

interface ThinkingRailStepProps {
  readonly content: ChatThinkingBlock;
  readonly done: boolean;
  readonly messageId: string;
}

/** A thought among the steps of a rail: its last lines while it goes on, then its first words. */
export function ThinkingRailStep({ content: { thinking }, done, messageId }: ThinkingRailStepProps) {
  if (!done) {
    return (
      <ThoughtWindow growsWith={[thinking]} fadeDistance="md" className="max-h-24">
        <ChatMarkdown content={thinking} isStreaming className={THOUGHT_CLASSES} />
      </ThoughtWindow>
    );
  }
  const { lead, rest } = splitThought(thinking);
  // Draws the full text rather than `lead`. Such a thought gets no toggle and never touches the
  // storage.
  if (rest === "") return <ChatMarkdown content={thinking} className={THOUGHT_CLASSES} />;
  return <LongThought lead={lead} rest={rest} messageId={messageId} />;
}

interface LongThoughtProps {
  readonly lead: string;
  readonly rest: string;
  readonly messageId: string;
}

function LongThought({ lead, rest, messageId }: LongThoughtProps) {
  // Only what people opened is kept: a chat has hundreds of thoughts.
  const [stored, setStored] = useStorageState<boolean>({ key: `chat-${messageId}-thinking-expanded` });
  // Closing stores null rather than false, so a thought that was closed again and one never opened
  // both read as closed here.
  const isExpanded = stored === true;
  // Links the toggle to the div it opens. That div stays in the page while closed, with only its
  // markdown left out, so the id always has an element.
  const restId = useId();
  return (
    <div className="min-w-0">
      <ToggleLine
        expanded={isExpanded}
        controls={restId}
        onToggle={() => setStored(isExpanded ? null : true)}
        analyticsId="rail-thinking-toggle"
        aria-label={isExpanded ? "Show less reasoning" : "Show more reasoning"}
      >
        <span className={cn("min-w-0", isExpanded ? "whitespace-normal" : "truncate")}>
          {lead || "Thinking"}
        </span>
      </ToggleLine>
      <div id={restId} hidden={!isExpanded} className="pt-1">
        {isExpanded && <ChatMarkdown content={rest} className={THOUGHT_CLASSES} />}
      </div>
    </div>
  );
}
