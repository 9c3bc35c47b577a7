/*
 * Decides which tools a model is offered in a turn, runs the calls it makes and records what a
 * provider ran itself. Offering and running go through the same check, so a call to a tool that
 * may not be used now is answered with an error instead of being run. Unless the turn is aborted,
 * each call ends in `turn.finish` under its own id.
 */
import { ServiceError } from "../../contract/service-error";
import { tools } from "../tools";
import { desktopTools } from "../tools/desktop";
import type { Tool, ToolAnswer, ToolPlace } from "../tools/tool";
import type { Turn } from "../turn";
import type { ProvidersCall, RequestedCall } from "./read-calls";

/** The chat, the asker and the rights with which the tools of this step work. Nothing once the asker is gone. */
export function toolPlace(turn: Turn): ToolPlace | undefined {
  const asker = turn.asker();
  return asker && { service: turn.service, chat: turn.chat(), asker };
}

export function offeredTools(turn: Turn): Tool[] {
  const place = toolPlace(turn);
  return place ? toolsOf(turn).filter((tool) => isOffered(turn, place, tool)) : [];
}

/**
 * The shared tools come first, so they win in `runTool` if a desktop tool has the same name.
 */
function toolsOf(turn: Turn): Tool[] {
  return [...tools, ...desktopTools(turn)];
}

/**
 * A tool's own condition can only narrow what the chat's mode and the right to write allow.
 * Without one it is offered.
 */
function isOffered(turn: Turn, place: ToolPlace, { changes, isOffered }: Tool): boolean {
  if (changes !== "nothing" && place.chat.mode === "read_only") return false;
  if (changes === "canvas" && !turn.mayWrite()) return false;
  return isOffered?.(place) ?? true;
}

/** Runs the calls of an answer side by side. Answers whether one of them ends the turn. */
export async function runTools(turn: Turn, calls: readonly RequestedCall[]): Promise<boolean> {
  const answers = calls.map(async (call) => {
    const { output, isError = false, endsTurn = false } = await runTool(turn, call);
    // Recorded within each call's own promise, so a quick tool's result doesn't wait for a slow
    // one.
    await turn.finish({ callId: call.id, name: call.name, output, isError });
    // A failed tool never ends the turn, even if it asks for that.
    return endsTurn && !isError;
  });
  return (await Promise.all(answers)).some(Boolean);
}

async function runTool(turn: Turn, { id, name, input }: RequestedCall): Promise<ToolAnswer> {
  const tool = toolsOf(turn).find((each) => each.name === name);
  // Asked anew for each call, as the asker may have gone since the tools were offered.
  const place = toolPlace(turn);
  if (!tool) return refusal(`There is no tool “${name}”.`);
  if (!place || !isOffered(turn, place, tool)) return refusal("This tool can't be used here.");
  if (!input) return refusal("The input isn't a JSON object, and nothing was done. Call the tool again.");
  const { signal } = turn;
  try {
    // The `await` is needed: without it a rejected promise would pass by the `catch`.
    return await tool.run(input, {
      ...place,
      id,
      turn,
      signal,
      showRunning: (entry) => turn.showRunning(id, entry),
    });
  } catch (error) {
    // Comes first, so that an aborted turn rejects instead of recording a tool failure.
    signal.throwIfAborted();
    if (error instanceof ServiceError) return refusal(error.message);
    console.error(`The tool ${name} failed`, error);
    return refusal("The tool failed for a reason of its own.");
  }
}

function refusal(output: string): ToolAnswer {
  return { output, isError: true };
}

/** Notes what the provider did itself, with the pages that it found. */
export async function noteProvidersCalls(turn: Turn, calls: readonly ProvidersCall[]): Promise<void> {
  for (const { id, name, result, isError } of calls) {
    const pages = pagesIn(result);
    for (const { url, title } of pages) {
      const found = { resource_source: "web", resource_type: "page", resource_name: title, url };
      turn.report({ type: "resource_query_result", tool_use_id: id, ...found });
    }
    const output = pages.map(({ url, title }) => `${title}: ${url}`).join("\n") || "Done";
    await turn.finish({ callId: id, name, output, isError });
  }
}

function pagesIn(result: unknown): { url: string; title: string }[] {
  if (Array.isArray(result)) return result.flatMap(pagesIn);
  if (typeof result !== "object" || result === null) return [];
  const { url, title } = result as { url?: unknown; title?: unknown };
  // An object with a text as `url` is taken as a page, and nothing inside it is searched.
  if (typeof url !== "string") return Object.values(result).flatMap(pagesIn);
  return /^https?:/.test(url) ? [{ url, title: typeof title === "string" && title ? title : url }] : [];
}
