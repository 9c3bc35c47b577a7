/*
 * Walks the items once and moves thoughts and tool calls under the thought that is open. `open`
 * holds that thought's index in the result and `children` its steps; closing writes both into a
 * copy of the thought and resets them.
 */
import { itemResourceKey } from "./group-items";
import type { ChatTranscriptItem } from "./transcript-item";

/** Puts what the assistant did while it was thinking below the thought. */
export function foldThinking(items: readonly ChatTranscriptItem[], isLoading: boolean): ChatTranscriptItem[] {
  const folded: ChatTranscriptItem[] = [];
  /** The place of the thought that still goes on. */
  let open: number | undefined;
  const children: ChatTranscriptItem[] = [];
  const close = (isDone: boolean) => {
    const thought = open === undefined ? undefined : folded[open];
    if (open !== undefined && thought) {
      const childItems = children.map((child, index) => {
        // Only the last child can still run, and only thoughts are marked here; calls keep their
        // own `done`.
        const isRunning = !isDone && index === children.length - 1;
        return child.block.type === "thinking" ? { ...child, done: !isRunning } : child;
      });
      folded[open] = { ...thought, done: isDone, childItems };
    }
    open = undefined;
    children.length = 0;
  };

  for (const item of items) {
    if (endsThinking(item)) close(true);
    if (open !== undefined && isStep(item)) {
      children.push(item);
    } else {
      // A thought gets here only when none is open; otherwise it became a child above.
      if (item.block.type === "thinking") open = folded.length;
      folded.push(item);
    }
  }
  close(!isLoading);
  return folded;
}

function endsThinking(item: ChatTranscriptItem): boolean {
  if (item.role === "user") return true;
  // An attachment stays at the top level, yet later steps still join the open thought.
  if (item.block.type === "thinking" || item.block.type === "attachment") return false;
  if (item.block.type !== "tool_use") return true;
  const isSkill = item.block.name === "skill_load" || itemResourceKey(item) !== undefined;
  return isSkill && !item.batchToolUseId;
}

function isStep({ block }: ChatTranscriptItem): boolean {
  return block.type === "thinking" || block.type === "tool_use";
}
