import type {
  LanguageModelV3FinishReason,
  LanguageModelV3Message,
  LanguageModelV3StreamPart,
  LanguageModelV3Usage,
  SharedV3ProviderMetadata,
} from "@ai-sdk/provider";
import type { ChatCitation } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { GrowingPart } from "../reply";
import type { Turn } from "../turn";
import type { AnswerParts } from "./ask";

type OriginalPart = Extract<LanguageModelV3Message, { role: "assistant" }>["content"][number];
type PartOf<Type extends LanguageModelV3StreamPart["type"]> = Extract<
  LanguageModelV3StreamPart,
  { type: Type }
>;

/** A call that the assistant has to carry out. Its id is the service's own: model servers repeat theirs. */
export interface RequestedCall {
  readonly id: string;
  readonly name: string;
  /** Nothing where the model wrote something else than a JSON object. */
  readonly input: Record<string, unknown> | undefined;
}

/** What the provider did itself in the middle of the answer. */
export interface ProvidersCall {
  readonly id: string;
  readonly name: string;
  readonly result: unknown;
  readonly isError: boolean;
}

export interface ReadAnswer {
  readonly calls: readonly RequestedCall[];
  readonly providersCalls: readonly ProvidersCall[];
  readonly hasWords: boolean;
  readonly end: LanguageModelV3FinishReason["unified"];
  /** The provider took a breath in long work of its own, and wants to go on. */
  readonly isPaused: boolean;
  readonly usage: LanguageModelV3Usage | undefined;
  /** Word for word, for the model itself. */
  readonly original: readonly OriginalPart[];
}

interface OpenCall {
  readonly id: string;
  readonly name: string;
  readonly part: GrowingPart;
  hasInput: boolean;
}

/** Lets an answer grow in the chat as it arrives. */
export async function readAnswer(turn: Turn, parts: AnswerParts): Promise<ReadAnswer> {
  const original: OriginalPart[] = [];
  const words = new Map<string, GrowingPart>();
  const originals = new Map<string, OriginalPart & { type: "text" | "reasoning" }>();
  const openCalls = new Map<string, OpenCall[]>();
  const calls: RequestedCall[] = [];
  const providersCalls = new Map<string, ProvidersCall>();
  let citations: ChatCitation[] = [];
  let endedText: GrowingPart | undefined;
  let hasWords = false;

  /** What a text rests on may be told only after its end. */
  const closeText = () => {
    endedText?.end(citations.length > 0 ? { citations } : {});
    endedText = undefined;
    citations = [];
  };
  const beginWords = (
    type: "text" | "reasoning",
    { id, providerMetadata }: PartOf<"text-start" | "reasoning-start">,
  ) => {
    closeText();
    const key = `${type} ${id}`;
    words.set(key, turn.begin(type === "text" ? { type, text: "" } : { type: "thinking", thinking: "" }));
    const spoken = { type, text: "" };
    addMetadata(spoken, providerMetadata);
    originals.set(key, spoken);
    original.push(spoken);
  };
  const growWords = (
    type: "text" | "reasoning",
    { id, delta, providerMetadata }: PartOf<"text-delta" | "reasoning-delta">,
  ) => {
    const spoken = originals.get(`${type} ${id}`);
    if (!spoken) return;
    spoken.text += delta;
    addMetadata(spoken, providerMetadata);
    if (delta) words.get(`${type} ${id}`)?.grow(delta);
    if (type === "text" && delta.trim()) hasWords = true;
  };
  const beginCall = (id: string, name: string): OpenCall => {
    closeText();
    const ownId = createId("call");
    const part = turn.begin({ type: "tool_use", id: ownId, name, input: {} });
    const call = { id: ownId, name, part, hasInput: false };
    openCalls.set(id, [...(openCalls.get(id) ?? []), call]);
    return call;
  };
  const endCall = ({
    toolCallId,
    toolName,
    input: text,
    providerExecuted,
    providerMetadata,
  }: PartOf<"tool-call">) => {
    const call = openCalls.get(toolCallId)?.shift() ?? beginCall(toolCallId, toolName);
    const input = readInput(text);
    if (!call.hasInput && input) call.part.grow(JSON.stringify(input));
    call.part.end({ input: input ?? {} });
    const metadata = providerMetadata && { providerOptions: providerMetadata };
    if (providerExecuted) {
      providersCalls.set(toolCallId, { id: call.id, name: toolName, result: undefined, isError: false });
      original.push({
        type: "tool-call",
        toolCallId,
        toolName,
        input: input ?? {},
        providerExecuted,
        ...metadata,
      });
    } else {
      calls.push({ id: call.id, name: toolName, input });
      original.push({ type: "tool-call", toolCallId: call.id, toolName, input: input ?? {}, ...metadata });
    }
  };

  for await (const part of parts) {
    switch (part.type) {
      case "text-start":
        beginWords("text", part);
        break;
      case "reasoning-start":
        beginWords("reasoning", part);
        break;
      case "text-delta":
        growWords("text", part);
        break;
      case "reasoning-delta":
        growWords("reasoning", part);
        break;
      case "text-end":
        addMetadata(originals.get(`text ${part.id}`), part.providerMetadata);
        endedText = words.get(`text ${part.id}`);
        break;
      case "reasoning-end":
        addMetadata(originals.get(`reasoning ${part.id}`), part.providerMetadata);
        words.get(`reasoning ${part.id}`)?.end();
        break;
      case "source":
        if (part.sourceType === "url") citations.push(citationOf(part));
        break;
      case "tool-input-start":
        beginCall(part.id, part.toolName);
        break;
      case "tool-input-delta": {
        const call = openCalls.get(part.id)?.at(-1);
        if (!call || !part.delta) break;
        call.hasInput = true;
        call.part.grow(part.delta);
        break;
      }
      case "tool-call":
        endCall(part);
        break;
      case "tool-result": {
        const { toolCallId, toolName, result, isError = false, preliminary, providerMetadata } = part;
        const call = providersCalls.get(toolCallId);
        if (!call || preliminary) break;
        providersCalls.set(toolCallId, { ...call, result, isError });
        const metadata = providerMetadata && { providerOptions: providerMetadata };
        const output = { type: "json", value: result } as const;
        original.push({ type: "tool-result", toolCallId, toolName, output, ...metadata });
        break;
      }
      case "finish": {
        closeText();
        const { finishReason, usage } = part;
        const { unified: end, raw } = finishReason;
        const isPaused = raw === "pause_turn";
        return {
          calls,
          providersCalls: [...providersCalls.values()],
          hasWords,
          end,
          isPaused,
          usage,
          original,
        };
      }
    }
  }
  throw new Error("The answer has no end");
}

/** A signature comes with any of a part's pieces; the last one counts. */
function addMetadata(part: OriginalPart | undefined, metadata: SharedV3ProviderMetadata | undefined): void {
  if (part && metadata) part.providerOptions = metadata;
}

function readInput(text: string): Record<string, unknown> | undefined {
  try {
    // Some models leave out the input of a tool that needs none.
    const input: unknown = JSON.parse(text.trim() || "{}");
    return isRecord(input) ? input : undefined;
  } catch {
    return undefined;
  }
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

function citationOf({
  url,
  title,
  providerMetadata,
}: PartOf<"source"> & { sourceType: "url" }): ChatCitation {
  const cited_text = providerMetadata?.anthropic?.citedText;
  return {
    document_title: title ?? null,
    document_url_with_citation: url,
    ...(typeof cited_text === "string" && { cited_text }),
  };
}
