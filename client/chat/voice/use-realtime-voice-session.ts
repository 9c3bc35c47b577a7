/*
 * Runs one voice call at a time and turns what it reports into React state: a status, an error
 * message and transcript lines. Starting puts a session in a ref, and messages are handled only
 * while their session is still the one in that ref. Tool calls are run against the chat and their
 * results go back over the same call; the remaining events feed the transcript. Stopping, a lost
 * connection, a failed start and a change of chat all go through the same cleanup.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { RealtimeCall } from "./realtime-call";
import { runVoiceTool, type VoiceTools } from "./run-voice-tool";
import { isCall, parseVoiceEvent, type VoiceCall, type VoiceEvent } from "./voice-events";
import { type RealtimeTranscriptEntry, VoiceTranscript } from "./voice-transcript";

export type RealtimeVoiceStatus = "idle" | "connecting" | "connected";

interface RealtimeVoiceOptions extends VoiceTools {
  readonly enabled: boolean;
  readonly chatId: string;
}

interface Session {
  readonly call: RealtimeCall;
  readonly transcript: VoiceTranscript;
  /**
   * Ids of the calls being answered or already answered, since two kinds of event can announce the
   * same call.
   */
  readonly answeredCalls: Set<string>;
  /**
   * Names by call id, noted when an item is added, because the event with the finished arguments
   * carries no name.
   */
  readonly toolNames: Map<string, string | undefined>;
}

const NOTHING_SAID: readonly RealtimeTranscriptEntry[] = [];

/** Talks with the voice model about one chat. */
export function useRealtimeVoiceSession({ enabled, chatId, ...tools }: RealtimeVoiceOptions) {
  const [status, setStatus] = useState<RealtimeVoiceStatus>("idle");
  const [errorMessage, setErrorMessage] = useState<string>();
  const [transcriptEntries, setEntries] = useState(NOTHING_SAID);
  const session = useRef<Session>(undefined);
  /** The tools as they are when the model calls them. */
  const runTool = useEffectEvent((name: string | undefined, input: string | undefined) =>
    runVoiceTool(name, input, tools),
  );

  // Ending the call makes a pending start reject, but only after the ref is cleared here, so the
  // catch in start stays quiet. The error message is left as it is, so the reason for a failure
  // can still be shown.
  const stop = () => {
    session.current?.call.end();
    session.current = undefined;
    setEntries(NOTHING_SAID);
    setStatus("idle");
  };

  const answer = async (current: Session, { call_id, name, arguments: input }: Omit<VoiceCall, "type">) => {
    if (current.answeredCalls.has(call_id)) return;
    // Marked before the await, so that a second event for the same call is turned away while the
    // tool still runs.
    current.answeredCalls.add(call_id);
    const output = await runTool(name ?? current.toolNames.get(call_id), input);
    if (!output) {
      // The other event that announces the call may bring what this one lacks.
      current.answeredCalls.delete(call_id);
      return;
    }
    current.call.send({
      type: "conversation.item.create",
      item: { type: "function_call_output", call_id, output: JSON.stringify(output) },
    });
    // Asked for after the result was sent, so that the model has the result when it replies.
    current.call.send({ type: "response.create" });
  };
  const handle = (current: Session, event: VoiceEvent) => {
    switch (event.type) {
      case "error":
        setErrorMessage(event.error.message);
        showErrorToast(event.error.message);
        break;
      case "response.output_item.added":
        if (isCall(event.item)) current.toolNames.set(event.item.call_id, event.item.name);
        break;
      case "response.output_item.done":
        if (isCall(event.item)) void answer(current, event.item);
        break;
      case "response.function_call_arguments.done":
        void answer(current, event);
        break;
      default:
        current.transcript.handle(event);
        setEntries(current.transcript.entries);
    }
  };

  const start = async () => {
    // The ref changes at once while the status waits for a render, so two quick starts can't open
    // two calls.
    if (!enabled || !chatId || session.current) return;
    setStatus("connecting");
    setErrorMessage(undefined);
    const call = new RealtimeCall({
      chatId,
      onOpen: () => setStatus("connected"),
      onMessage: (data) => {
        try {
          const event = parseVoiceEvent(data);
          if (event && session.current === current) handle(current, event);
        } catch {
          setErrorMessage("Invalid Realtime event");
        }
      },
      onLost: () => {
        setErrorMessage("Realtime voice connection failed");
        stop();
      },
    });
    const current: Session = {
      call,
      transcript: new VoiceTranscript(),
      answeredCalls: new Set(),
      toolNames: new Map(),
    };
    // Set before the await, so that stop can reach a call that is still waiting for the
    // microphone.
    session.current = current;
    try {
      await call.start();
    } catch (error) {
      // Whoever ended it meanwhile wants to hear no more of it.
      if (session.current !== current) return;
      stop();
      const message = (error instanceof Error && error.message) || "Failed to start Realtime voice chat";
      setErrorMessage(message);
      showErrorToast(message);
    }
  };

  // Lets the cleanup below call the latest stop without making the effect run again on each
  // render.
  const end = useEffectEvent(stop);
  // biome-ignore lint/correctness/useExhaustiveDependencies(chatId): a talk belongs to one chat.
  useEffect(() => {
    if (!enabled) return undefined;
    return () => end();
  }, [enabled, chatId]);

  return {
    errorMessage,
    start,
    status,
    stop,
    // Anything but idle stops, so a toggle while connecting gives up the attempt.
    toggle: () => (status === "idle" ? void start() : stop()),
    transcriptEntries,
  };
}
