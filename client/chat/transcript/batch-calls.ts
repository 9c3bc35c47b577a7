/*
 * Takes a batch tool call apart, so that each call inside it can be shown like a call made on its
 * own. The batch's result is first sorted into one result per inner call, then each invocation is
 * paired with its own by an id made from its position. The same numbering gives the ids under
 * which execution records are looked up, so the two must stay in step. Calls that are not batches,
 * or have no list of invocations, yield empty lists.
 */
import type { ChatToolResultBlock, ToolOutput, ToolResultEntry } from "@/api/types";
import type { ChatToolUseBlock } from "@/client/chat/store/chat-message";
import type { ExecutionResults } from "@/client/chat/store/chat-state";
import { goesOnInBackground, toolOutputOf } from "./tool-output";
import type { ChatTranscriptItem } from "./transcript-item";

/**
 * The pattern covers a whole text entry: the id must not be empty, the name may be.
 */
const SECTION_START = /^<tool-result id="([^"]+)" name="([^"]*)" error="(true|false)">$/;
const SECTION_END = "</tool-result>";

interface Invocation {
  readonly name: string;
  readonly input: Readonly<Record<string, unknown>>;
  readonly tool_caption?: unknown;
}

/** The ids under which records of a batch's calls are kept; none for other calls. */
export function batchedCallIds({ id, name, input }: ChatToolUseBlock): string[] {
  if (name !== "batch" || !Array.isArray(input.invocations)) return [];
  return input.invocations.map((_, index) => `${id}:${batchedCallId(index)}`);
}

/** The calls that one batch made, each as an item of its own. */
export function expandBatchToolUse(
  item: ChatTranscriptItem<ChatToolUseBlock>,
  result: ChatToolResultBlock | undefined,
): ChatTranscriptItem[] {
  const { invocations } = item.block.input;
  if (item.block.name !== "batch" || !Array.isArray(invocations)) return [];
  const results = parseBatchToolResults(result);
  // An unreadable invocation is dropped but still uses up its index, so the calls after it keep
  // the ids that their results carry.
  return invocations.flatMap((invocation: unknown, index) =>
    isInvocation(invocation) ? [batchedCall(item, invocation, index, results)] : [],
  );
}

function batchedCall(
  item: ChatTranscriptItem<ChatToolUseBlock>,
  { name, input, tool_caption: caption }: Invocation,
  index: number,
  results: ReadonlyMap<string, ChatToolResultBlock>,
): ChatTranscriptItem {
  const subId = batchedCallId(index);
  const id = `${item.block.id}:${subId}`;
  // Results may be filed under the long or the short id. For batch "t1" and index 2,
  // "t1:batch_sub_tool_02" is tried first, then "batch_sub_tool_02".
  const result = results.get(id) ?? results.get(subId);
  const toolOutput = toolOutputOf(result);
  const hasCaption = typeof caption === "string" && caption.trim() !== "";
  // Only a bash result filed under the short id and without a structured output is searched for an
  // echo. What is found takes the place of the batch's execution records for this item.
  const echoed =
    name === "bash" && !toolOutput && result?.tool_use_id === subId
      ? echoedCommand(result, id, input.command)
      : undefined;
  return {
    id: `${item.id}-${subId}`,
    originalMessageId: item.originalMessageId,
    role: item.role,
    createdAt: item.createdAt,
    batchToolUseId: item.block.id,
    block: { type: "tool_use", id, name, input: { ...input, ...(hasCaption && { tool_caption: caption }) } },
    done: item.done,
    isError: result?.is_error ?? item.isError,
    toolOutput,
    continuesInBackground: goesOnInBackground(toolOutput),
    executionResultEventsByToolUseId: echoed ?? item.executionResultEventsByToolUseId,
  };
}

/**
 * Index 3 gives "batch_sub_tool_03"; from 100 on the number is simply longer.
 */
function batchedCallId(index: number): string {
  return `batch_sub_tool_${String(index).padStart(2, "0")}`;
}

/** Command and output of a result that begins with the command as it was typed, on however many lines. */
function echoedCommand(
  { content }: ChatToolResultBlock,
  id: string,
  command: unknown,
): ExecutionResults | undefined {
  const output = content.flatMap((entry) => (entry.type === "text" ? [entry.text] : [])).join("\n");
  // For the command "ls", the text "$ ls\na.txt" leaves "a.txt" as stdout. Comparing with the
  // whole command, not just the first line, lets commands of several lines match.
  const echo = `$ ${command}\n`;
  if (typeof command !== "string" || !output.startsWith(echo)) return undefined;
  const stdout = output.slice(echo.length);
  return { [id]: { type: "command_execution_result", tool_use_id: id, command, stdout } };
}

/** A batch answers in records, in sections of text, or in both. */
export function parseBatchToolResults(
  batch: ChatToolResultBlock | undefined,
): Map<string, ChatToolResultBlock> {
  const results = new Map<string, ChatToolResultBlock>();
  // The first mention of an id creates an empty result and later ones add to it, so the error flag
  // and the content may come in either order.
  const change = (id: string, changes: (result: ChatToolResultBlock) => Partial<ChatToolResultBlock>) => {
    const result = results.get(id) ?? { type: "tool_result", tool_use_id: id, name: "", content: [] };
    results.set(id, { ...result, ...changes(result) });
  };
  const addEntry = (id: string, entry: ToolResultEntry) =>
    change(id, ({ content }) => ({ content: [...content, entry] }));

  // Id of the text section being read. While it is set, entries other than records with a
  // `tool_use_id` belong to that call.
  let section: string | undefined;
  for (const entry of batch?.content ?? []) {
    const output = entry.type === "tool_output" && "tool_use_id" in entry.output ? entry.output : undefined;
    if (output && "output" in output) {
      addEntry(output.tool_use_id, { type: "tool_output", output: output.output as ToolOutput });
    } else if (output) {
      // A record without `output` brings only the error flag; content gathered so far stays.
      change(output.tool_use_id, () => ({ is_error: output.is_error }));
    } else if (section) {
      if (entry.type === "text" && entry.text === SECTION_END) section = undefined;
      else addEntry(section, entry);
    } else if (entry.type === "text") {
      // Text that opens no section leaves `id` undefined and is dropped.
      const [, id, name, error] = SECTION_START.exec(entry.text) ?? [];
      if (id) change(id, () => ({ name, is_error: error === "true" }));
      section = id;
    }
  }
  return results;
}

/**
 * Null and undefined are read as an empty object and so fail the check instead of throwing. Arrays
 * are ruled out by name because `typeof` calls them objects too.
 */
function isInvocation(value: unknown): value is Invocation {
  const { name, input } = (value ?? {}) as Partial<Invocation>;
  return typeof name === "string" && typeof input === "object" && input !== null && !Array.isArray(input);
}
