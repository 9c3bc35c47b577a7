/*
 * Finds the structured output in a tool's result and tells whether its command runs on after the
 * answer.
 */
import type { ChatToolResultBlock, CommandOutput, ToolOutput } from "@/api/types";
import type { ToolOutputRecord } from "./transcript-item";

/** What a call gave back besides text for the assistant. */
export function toolOutputOf(result: ChatToolResultBlock | undefined): ToolOutputRecord | undefined {
  // The first fitting entry wins; a missing result gives undefined.
  for (const entry of result?.content ?? []) {
    if (entry.type === "tool_output" && isToolOutputRecord(entry.output)) return entry.output;
  }
  return undefined;
}

export function isCommandOutput(output: ToolOutputRecord | undefined): output is CommandOutput {
  return output?.type === "command_output";
}

export function goesOnInBackground(output: ToolOutputRecord | undefined): boolean {
  return isCommandOutput(output) && output.continues_in_background === true;
}

/**
 * Outputs of other types, or with no type at all, are passed over.
 */
function isToolOutputRecord(output: ToolOutput): output is ToolOutputRecord {
  return "type" in output && (output.type === "subagent_chat" || output.type === "command_output");
}
