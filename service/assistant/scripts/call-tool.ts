/*
 * Runs a tool for a script and shows the call from beginning to end: it is announced, held for a
 * moment, run, and finished under the same id. A ServiceError becomes an answer with isError,
 * which scripts put into words; other errors go on to the caller.
 */
import { ServiceError } from "../../contract/service-error";
import type { Tool, ToolAnswer } from "../tools/tool";
import type { Turn } from "../turn";

/** Calls one of the tools that models have too, and shows its answer. */
export async function callTool(
  turn: Turn,
  tool: Tool,
  input: { readonly tool_caption: string } & Record<string, unknown>,
  lengthMs: number,
): Promise<ToolAnswer> {
  const id = await turn.call(tool.name, input);
  await turn.pause(lengthMs, input.tool_caption);
  const answer = await runTool(turn, tool, input, id);
  // A tool may leave isError out. The default serves finish, while the caller gets the answer
  // unchanged and has to take undefined as success.
  const { output, isError = false } = answer;
  await turn.finish({ callId: id, name: tool.name, output, isError });
  return answer;
}

async function runTool(turn: Turn, tool: Tool, input: unknown, id: string): Promise<ToolAnswer> {
  const { service, signal } = turn;
  // Asked for after the pause, so an asker who has gone by then is noticed before the tool runs.
  const asker = turn.asker();
  if (!asker) return { output: "Nobody asks any more.", isError: true };
  const showRunning = (entry: Parameters<Turn["showRunning"]>[1]) => turn.showRunning(id, entry);
  try {
    return await tool.run(input, { service, chat: turn.chat(), asker, id, turn, signal, showRunning });
  } catch (error) {
    if (error instanceof ServiceError) return { output: error.message, isError: true };
    throw error;
  }
}
