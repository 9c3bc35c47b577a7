import type { LanguageModelV3ProviderTool } from "@ai-sdk/provider";
import { z } from "zod";
import type { ModelApi, ToolResultEntry } from "@/api/types";
import type { ServiceContext } from "../../context";
import { forbidden } from "../../contract/service-error";
import type { ChatRecord } from "../../records/chats";
import type { Person } from "../../records/people";
import type { Turn } from "../turn";

/** The chat and the asker for whom a tool is offered: read anew for every step of a turn. */
export interface ToolPlace {
  readonly service: ServiceContext;
  readonly chat: ChatRecord;
  /** For whom the assistant works. A tool reaches what they may open, and no more. */
  readonly asker: Person;
}

/** One call of a tool. */
export interface ToolCall extends ToolPlace {
  readonly id: string;
  readonly turn: Turn;
  /** Aborted when the turn is stopped. */
  readonly signal: AbortSignal;
  /** Shows a first result while the call goes on. */
  showRunning(entry: ToolResultEntry): void;
}

export interface ToolAnswer {
  /** The result that people see and the model reads. Of entries the model reads the texts and what commands printed. */
  readonly output: string | readonly ToolResultEntry[];
  readonly isError?: boolean;
  /** The assistant has nothing more to say after this call. */
  readonly endsTurn?: boolean;
}

interface ToolDefinition<Shape extends z.ZodRawShape> {
  /** The tool's name, by which the model calls it and the client knows it. */
  readonly name: string;
  /** Tells the model what the tool does and when to use it. */
  readonly description: string;
  readonly input: z.ZodObject<Shape>;
  /** Read-only chats get nothing that changes things; what changes the canvas also needs everybody's right to do so. */
  readonly changes: "nothing" | "canvas" | "other things";
  /** Whether the tool can be used in this chat at all. Asked again before each call. */
  readonly isOffered?: (place: ToolPlace) => boolean;
  /** A thrown `ServiceError` is answered to the model as the call's failure. */
  readonly run: (input: z.output<z.ZodObject<Shape>>, call: ToolCall) => Promise<ToolAnswer>;
}

/** Something that the assistant can do while it answers. */
export interface Tool
  extends Pick<ToolDefinition<z.ZodRawShape>, "name" | "description" | "changes" | "isOffered"> {
  /** The JSON schema of the tool's input. */
  readonly inputSchema: () => Record<string, unknown>;
  /** Runs only with an input that fits; else the answer tells the model what doesn't. */
  readonly run: (input: unknown, call: ToolCall) => Promise<ToolAnswer>;
}

/** Every call says in a few words what it is for: people read them while it runs. */
export const CAPTION = z
  .string()
  .max(100)
  .optional()
  .describe("What this call is for, in two to six words that people read, such as “Reading the launch plan”");

export function defineTool<Shape extends z.ZodRawShape>(definition: ToolDefinition<Shape>): Tool {
  const { name, description, changes, isOffered, input: schema } = definition;
  let json: Record<string, unknown> | undefined;
  return {
    name,
    description,
    changes,
    ...(isOffered && { isOffered }),
    inputSchema() {
      // Models write in this order: people read the words while a long input still grows.
      json ??= z.toJSONSchema(z.object({ tool_caption: CAPTION, ...schema.shape }), { io: "input" });
      return json;
    },
    async run(input, call) {
      const checked = schema.safeParse(input);
      if (checked.success) return definition.run(checked.data, call);
      return {
        output: `The input doesn't fit, and nothing was done:\n${z.prettifyError(checked.error)}`,
        isError: true,
      };
    },
  };
}

/** For what changes the canvas after a wait: meanwhile people may have stopped the turn, or lost the right to it. */
export function checkMayStillWrite({ turn }: ToolCall): void {
  if (!turn.mayWrite()) throw forbidden("This canvas can't be changed from here any more. Nothing was done.");
}

/** A tool that the model's provider runs itself, such as its web search. */
export interface ProviderTool {
  readonly name: string;
  /** The tool as the provider is asked for it. Nothing where it can't be held to what the organisation allows. */
  readonly offer: (place: ToolPlace, api: ModelApi) => LanguageModelV3ProviderTool | undefined;
}
