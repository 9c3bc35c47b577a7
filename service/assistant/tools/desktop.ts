/*
 * Lets the model work the applications on the asker's own computer. At first there is just the
 * tool that asks the desktop for its catalogue; once one is known under the turn's id,
 * desktopTools makes a tool of each operation in it that fits. All requests go through order,
 * which ties them to the turn, its chat and the person who asked. All replies go through answerOf,
 * which turns a missing result into an explanation and wraps the rest as material.
 */
import { z } from "zod";
import type { ComputerUseResult } from "@/api/types";
import type { DesktopAnswer, DesktopOrder, DesktopRun } from "../../computer-use/desktop-requests";
import type { Turn } from "../turn";
import { asMaterial } from "./material";
import { CAPTION, defineTool, type Tool, type ToolAnswer, type ToolCall } from "./tool";

/** An operation that a desktop knows, as its client describes it. */
const OPERATION = z.object({
  // As model providers want the names of tools.
  name: z.string().regex(/^\w{1,50}$/),
  description: z.string().max(10_000),
  inputSchema: z.looseObject({ properties: z.record(z.string(), z.unknown()).default({}) }),
  read_only: z.boolean(),
});
type Operation = z.infer<typeof OPERATION>;

const ORDERED = z.object({
  action: z.string().max(100),
  arguments: z.record(z.string(), z.unknown()).optional(),
});

export const LEARN = "learn_computer";

/** The name by which the model calls an operation of the desktop. */
export const operationTool = (operation: string) => `computer_${operation}`;

/**
 * Only the desktop of the one person who asked can be worked, and only while they are there to see it. Not in a turn in
 * which others had a say: what they want would be done there too.
 */
export function desktopTools(turn: Turn): Tool[] {
  const { service, question, id } = turn;
  const isForAsker = question.isInPerson && turn.isOfOnePerson() && turn.asker() !== undefined;
  // A chat with a parent gets none of these tools, even when the same person stands behind it.
  if (!isForAsker || turn.chat().parent_chat_id || !service.desktopRequests.canReach(question.userId))
    return [];
  const operations = operationsIn(service.desktopRequests.known(id)?.catalogue);
  // Operations that only read are the ones that may serve as a look after an action.
  const observations = operations.flatMap(({ name, read_only }) => (read_only ? name : []));
  return [learnComputer, ...operations.map((operation) => toolFor(operation, observations))];
}

const learnComputer = defineTool({
  name: LEARN,
  description:
    "Connects to the computer of the person you work for, to work its applications as they would. Call it first, and only when they want something done on their computer: it tells you how, and brings the tools for it.",
  input: z.object({}),
  changes: "nothing",
  async run(_input, call) {
    const answer = await order(call, { request_type: "catalog" });
    // Without a result, or with a failed one, there is no catalogue to read, so the model gets the
    // reason instead of names.
    if (!answer.result || answer.result.is_error) return answerOf(answer);
    // Goes through the same operationsIn as desktopTools, so an operation that was dropped as
    // unfit isn't promised here.
    const names = operationsIn(answer.result.structured).map(({ name }) => operationTool(name));
    return {
      output: `${answer.result.text}\n\nThese tools are here until your turn ends: ${names.join(", ")}`,
    };
  },
});

function operationsIn(catalogue: unknown): Operation[] {
  // Something that isn't a catalogue, or one of more than 200 tools, fails as a whole and gives an
  // empty list.
  const { tools } = z.object({ tools: z.array(z.unknown()).max(200) }).safeParse(catalogue).data ?? {};
  // Entries are checked one by one: if one of three has a name with a space, the other two remain.
  return tools?.flatMap((tool) => OPERATION.safeParse(tool).data ?? []) ?? [];
}

/**
 * Wraps an operation of the desktop as a tool: its own schema gets a caption and perhaps a
 * follow-up look, and run takes both out again before the order is sent.
 */
function toolFor({ name, description, inputSchema, read_only }: Operation, observations: string[]): Tool {
  // The names in the enum are the desktop's own, without “computer_”, because they are sent on as
  // they are.
  const capture = {
    type: "object",
    description: "What to look at as soon as the action is done",
    properties: { action: { enum: observations }, arguments: { type: "object" } },
    required: ["action"],
  };
  // The caption's schema becomes one property inside another schema, where a $schema of its own
  // has no place.
  const { $schema: _, ...caption } = z.toJSONSchema(CAPTION, { io: "input" });
  // An operation that only reads needs no second look, and without observations the enum would be
  // empty.
  const canCapture = !read_only && observations.length > 0;
  return {
    name: operationTool(name),
    description,
    changes: read_only ? "nothing" : "other things",
    // The order of the spreads matters: the type is “object” whatever the desktop says, and
    // capture_after comes last, so it wins over a property of that name.
    inputSchema: () => ({
      ...inputSchema,
      type: "object",
      properties: {
        tool_caption: caption,
        ...inputSchema.properties,
        ...(canCapture && { capture_after: capture }),
      },
    }),
    async run(input, call) {
      // The desktop gets just the arguments of its operation, as its own schema describes them.
      const { tool_caption: _, capture_after, ...args } = z.record(z.string(), z.unknown()).parse(input);
      const captured = ORDERED.optional().safeParse(capture_after);
      // Refused before anything is ordered, so the model can repeat the call without the action
      // being done twice.
      if (!captured.success) {
        return { output: `capture_after doesn't fit:\n${z.prettifyError(captured.error)}`, isError: true };
      }
      const asked: DesktopOrder = { request_type: "action", action: name, arguments: args };
      return answerOf(
        await order(call, { ...asked, ...(captured.data && { capture_after: captured.data }) }),
      );
    },
  };
}

/**
 * The signal goes along, so that a request can end with the call that made it.
 */
function order({ turn, service, signal }: ToolCall, asked: DesktopOrder): Promise<DesktopAnswer> {
  const run: DesktopRun = { runId: turn.id, chatId: turn.chat().id, userId: turn.question.userId };
  return service.desktopRequests.ask(run, asked, signal);
}

/**
 * Keyed by the reason of an answer without a result. They tell the model what to do next, above
 * all not to repeat blindly an action that may have been done.
 */
const MISSING = {
  stopped: "The user stopped Computer Use.",
  unavailable:
    "The person's computer doesn't take requests now. It does in the desktop app, with “Computer use” switched on in the App Settings, and for one chat at a time.",
  lost: "The computer answers no more. The action may have completed: observe the current state before you decide whether to retry.",
};

function answerOf(answer: DesktopAnswer): ToolAnswer {
  if (!answer.result) return { output: MISSING[answer.reason], isError: true };
  const { result } = answer;
  // Windows show what others have written.
  return { output: asMaterial("computer", resultText(result)), isError: result.is_error };
}

/**
 * Joins text, structured data as JSON and the capture, leaving out what is empty. A capture is a
 * result of the same shape, so the function calls itself for it.
 */
function resultText({ text, structured, capture }: ComputerUseResult): string {
  const parts = [text, structured && JSON.stringify(structured), capture && resultText(capture)];
  return parts.filter(Boolean).join("\n\n");
}
