import type { ResourceQueryResultEvent, SkillActivatedEvent } from "@/api/types";
import type { ChatToolUseBlock } from "@/client/chat/store/chat-message";
import type { ResourceEvent } from "@/client/chat/store/chat-state";
import { isCommandOutput } from "@/client/chat/transcript/tool-output";
import type { ChatTranscriptItem } from "@/client/chat/transcript/transcript-item";
import { capitalize } from "@/client/core/format/words";
import type { IconName } from "@/client/kit/icons/registry";

interface KnownTool {
  readonly label: string;
  readonly icon: IconName;
}

const knownTools: Readonly<Record<string, KnownTool>> = {
  artifact: { label: "Writing a file", icon: "IconFileBend" },
  bash: { label: "Running command", icon: "IconConsoleSimple" },
  batch: { label: "Working on several things", icon: "IconBulletList" },
  complete_task: { label: "Finishing the task", icon: "IconCheckmark2" },
  skill_load: { label: "Loading a skill", icon: "IconBuildingBlocks" },
  str_replace: { label: "Editing the document", icon: "IconPencil" },
  subagent: { label: "Working on a task", icon: "IconForkSimple" },
  thinking: { label: "Thinking", icon: "IconBrain" },
};

/** Tools that the client doesn't know are told apart by a word of their name. */
const ICONS_BY_WORD: readonly (readonly [RegExp, IconName])[] = [
  [/search|find|query|list/, "IconMagnifyingGlass"],
  [/write|edit|update|create|insert/, "IconPencil"],
  [/web|fetch|browse|url/, "IconGlobus"],
  [/read|open|view|get/, "IconBookOpen"],
];

/** A caption is among the first things of an input; the rest may be a long document. */
const CAPTION_WITHIN = 400;
const CAPTION = /"tool_caption"\s*:\s*"([^"\\]+)"/;

/** The words for a tool call, the assistant's own where it has any. */
export function getToolStepLabel({ name, input, _input_chunks: chunks }: ChatToolUseBlock): string {
  const caption = input.tool_caption ?? captionInChunks(chunks);
  if (typeof caption === "string" && caption.trim() !== "") return caption.trim();
  return knownTools[name]?.label ?? capitalize(name.replaceAll(/[_\s]+/g, " ").trim());
}

/** The words for a call whose input is still being written. */
function captionInChunks(chunks = ""): string | undefined {
  return CAPTION.exec(chunks.slice(0, CAPTION_WITHIN))?.[1];
}

export function stepIcon({ block, resourceEvents }: ChatTranscriptItem): IconName {
  if (block.type !== "tool_use") return "IconBrain";
  if (skillEvent(resourceEvents)) return "IconBuildingBlocks";
  const byWord = ICONS_BY_WORD.find(([word]) => word.test(block.name))?.[1];
  return knownTools[block.name]?.icon ?? byWord ?? "IconCheckmark2";
}

/** Whether the step shows as a command with its output. One that failed without output shows as any other step. */
export function isShellStep({ block, isError, toolOutput }: Partial<ChatTranscriptItem>): boolean {
  return block?.type === "tool_use" && block.name === "bash" && (!isError || isCommandOutput(toolOutput));
}

export function skillEvent(events: readonly ResourceEvent[] | undefined): SkillActivatedEvent | undefined {
  return events?.find((event) => event.type === "skill_activated");
}

export function queryResults(events: readonly ResourceEvent[] | undefined): ResourceQueryResultEvent[] {
  return events?.filter((event) => event.type === "resource_query_result") ?? [];
}
