import { createId } from "@/shared/identifiers";
import { parseRecord } from "@/shared/plain-values";
import type { GrowingPart } from "../reply";
import type { Turn } from "../turn";
import type { OriginalPart, StreamPart } from "./read-words";

/** A call that the assistant has to carry out. Its id is the service's own: model servers repeat theirs. */
export interface RequestedCall {
  readonly id: string;
  readonly name: string;
  /** The call's input; nothing where the model wrote something else than a JSON object. */
  readonly input: Record<string, unknown> | undefined;
}

/** A call that the provider has answered itself, in the middle of the model's answer. */
export interface ProvidersCall {
  readonly id: string;
  readonly name: string;
  readonly result: unknown;
  readonly isError: boolean;
}

interface OpenCall {
  readonly id: string;
  readonly shown: GrowingPart;
  hasInput: boolean;
}

/** The calls of an answer. Several can grow side by side. */
export function readCalls(turn: Turn, original: OriginalPart[]) {
  /** Calls that aren't complete, by the provider's ids, of which one may stand for several calls. */
  const open = new Map<string, OpenCall[]>();
  const calls: RequestedCall[] = [];
  const providersCalls = new Map<string, ProvidersCall>();

  const begin = (providersId: string, name: string): void => {
    const id = createId("call");
    const shown = turn.begin({ type: "tool_use", id, name, input: {} });
    open.set(providersId, [...(open.get(providersId) ?? []), { id, shown, hasInput: false }]);
  };
  return {
    begin,
    all: () => ({ calls, providersCalls: [...providersCalls.values()] }),
    grow({ id, delta }: StreamPart<"tool-input-delta">) {
      const call = open.get(id)?.at(-1);
      if (!call || !delta) return;
      call.hasInput = true;
      call.shown.grow(delta);
    },
    end({ toolCallId, toolName, input: text, providerExecuted, providerMetadata }: StreamPart<"tool-call">) {
      // Some providers send a call in one piece.
      if (!open.get(toolCallId)?.length) begin(toolCallId, toolName);
      const call = open.get(toolCallId)?.shift();
      if (!call) return;
      // Some models leave out the input of a tool that needs none.
      const input = parseRecord(text.trim() || "{}");
      if (!call.hasInput && input) call.shown.grow(JSON.stringify(input));
      call.shown.end({ input: input ?? {} });
      original.push({
        type: "tool-call",
        // The provider looks for its own calls by its own ids.
        toolCallId: providerExecuted ? toolCallId : call.id,
        toolName,
        input: input ?? {},
        ...(providerExecuted && { providerExecuted }),
        ...(providerMetadata && { providerOptions: providerMetadata }),
      });
      const known = { id: call.id, name: toolName };
      if (providerExecuted) providersCalls.set(toolCallId, { ...known, result: undefined, isError: false });
      else calls.push({ ...known, input });
    },
    addResult(part: StreamPart<"tool-result">) {
      const { toolCallId, toolName, result, isError = false, preliminary, providerMetadata } = part;
      const call = providersCalls.get(toolCallId);
      if (!call || preliminary) return;
      providersCalls.set(toolCallId, { ...call, result, isError });
      original.push({
        type: "tool-result",
        toolCallId,
        toolName,
        output: { type: "json", value: result },
        ...(providerMetadata && { providerOptions: providerMetadata }),
      });
    },
  };
}
