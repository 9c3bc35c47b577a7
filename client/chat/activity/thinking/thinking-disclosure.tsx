/*
 * Shows a thought under a toggle line, together with the steps taken during it. While the thought
 * runs, its body sits in a low window that a click makes taller; once done, the body is shown at
 * full height. Whether it is folded depends on a stored choice for the message, or on done when
 * there is none. The moment of finishing overwrites that choice, so a thought folds even if the
 * reader had opened it.
 */
import { useId, useState } from "react";
import type { ChatThinkingBlock } from "@/api/types";
import { formatElapsedDuration, workedMs } from "@/client/chat/activity/elapsed-time";
import { ToggleLine } from "@/client/chat/activity/steps/toggle-line";
import { ToolCallRow } from "@/client/chat/activity/steps/tool-call-row";
import { WorkLabel } from "@/client/chat/activity/steps/work-label";
import { ChatMarkdown } from "@/client/chat/markdown/chat-markdown";
import type { ChatTranscriptItem } from "@/client/chat/transcript/transcript-item";
import { selectsText } from "@/client/core/ui/selects-text";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { cn } from "@/client/kit/cn";
import { THOUGHT_CLASSES } from "./thought-classes";
import { ThoughtWindow } from "./thought-window";

export interface ThinkingDisclosureProps {
  readonly content: ChatThinkingBlock;
  readonly done: boolean;
  readonly messageId: string;
  readonly chatId: string;
  readonly childItems?: readonly ChatTranscriptItem[] | undefined;
}

/** A thought with the steps taken in it. One that ends while it is shown folds itself away. */
export function ThinkingDisclosure({
  content: { thinking },
  done,
  messageId,
  chatId,
  childItems = [],
}: ThinkingDisclosureProps) {
  // Holds nothing until the reader toggles the thought or it ends while shown. The key contains
  // the message id, so each message keeps its own choice.
  const [stored, setStored] = useStorageState<boolean>({ key: `chat-${messageId}-thinking-collapsed` });
  const [wasDone, setWasDone] = useState(done);
  const [isUnclipped, setIsUnclipped] = useState(false);
  const bodyId = useId();
  // Compares with the last render to catch the change itself. A thought that is already done when
  // mounted starts with wasDone true, so a stored choice to keep it open survives. Setting wasDone
  // at once keeps this branch from running again on the next render.
  if (done !== wasDone) {
    setWasDone(done);
    if (done) setStored(true);
  }
  // With nothing stored, a running thought is open and a finished one is folded. A stored false
  // keeps a finished thought open, which a plain "or" of the two would not.
  const isCollapsed = stored ?? done;
  // Measured from the child items alone. If it comes out empty, the line says just "Thought".
  const duration = formatElapsedDuration(workedMs(childItems));
  // Once there is a tool step, the heading stops shimmering and leaves that to the step's own
  // label.
  const hasSteps = childItems.some(({ block }) => block.type === "tool_use");

  const body = (
    <>
      <ChatMarkdown content={thinking} isStreaming={!done} className={THOUGHT_CLASSES} />
      {childItems.map((item) => (
        <ThoughtStep key={item.id} item={item} chatId={chatId} />
      ))}
    </>
  );
  return (
    <div className="min-w-0">
      <ToggleLine
        expanded={!isCollapsed}
        controls={bodyId}
        onToggle={() => setStored(!isCollapsed)}
        analyticsId="toggle-thinking"
      >
        <WorkLabel isRunning={!done && !hasSteps}>
          {done ? `Thought${duration ? ` for ${duration}` : ""}` : "Thinking"}
        </WorkLabel>
      </ToggleLine>
      <div id={bodyId} hidden={isCollapsed} className="mt-1.5 border-border border-l pl-3">
        {!isCollapsed && done && body}
        {!isCollapsed && !done && (
          // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: only makes a scrolling text taller, which the keyboard scrolls.
          <div
            className="-mx-1 cursor-pointer rounded-sm px-1 hover:bg-accent"
            onClick={(event) => {
              // A click that selects text must not change the height, or the text would move under
              // the reader who wants to copy it.
              if (!selectsText(event)) setIsUnclipped(!isUnclipped);
            }}
          >
            <ThoughtWindow
              growsWith={[thinking, childItems]}
              fadeDistance="xl"
              className={cn(!isUnclipped && "max-h-[90px]")}
            >
              {body}
            </ThoughtWindow>
          </div>
        )}
      </div>
    </div>
  );
}

interface ThoughtStepProps {
  readonly item: ChatTranscriptItem;
  readonly chatId: string;
}

/**
 * Draws one child of a thought: nested thinking as more text in the same style, a tool call as its
 * row, anything else not at all. A tool row keeps its clicks to itself, so opening its results
 * doesn't also resize the window around it.
 */
function ThoughtStep({ item, chatId }: ThoughtStepProps) {
  const { block, done = false } = item;
  if (block.type === "thinking") {
    return <ChatMarkdown content={block.thinking} isStreaming={!done} className={THOUGHT_CLASSES} />;
  }
  if (block.type !== "tool_use") return null;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: clicks on a step are for the step alone.
    <div className="my-2" onClick={(event) => event.stopPropagation()}>
      <ToolCallRow {...item} block={block} chatId={chatId} />
    </div>
  );
}
