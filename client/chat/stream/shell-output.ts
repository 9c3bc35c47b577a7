import { openEventStream, SSEConnectionError, STREAM_END } from "@/client/core/api/event-stream";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { parseRecord } from "@/shared/plain-values";

const MAX_ATTEMPTS = 5;
const FIRST_RETRY_MS = 1_000;
const LONGEST_RETRY_MS = 10_000;

/** A stretch of what a command printed. */
export interface OutputSegment {
  readonly text: string;
  readonly stream: "stdout" | "stderr";
}

export interface ShellOutput {
  readonly segments: readonly OutputSegment[];
  /** The command line, once the stream has told it. */
  readonly command: string | null;
  readonly ended: boolean;
}

export const NO_OUTPUT: ShellOutput = { segments: [], command: null, ended: false };

interface Execution {
  readonly chatId: string;
  /** The id of the tool call that runs the command. */
  readonly executionId: string;
}

/** Reads what a running command prints, from its start. Gives the function that stops it. */
export function followShellOutput(
  { chatId, executionId }: Execution,
  onChange: (output: ShellOutput) => void,
): () => void {
  let output = NO_OUTPUT;
  let attempts = 0;
  let isStopped = false;
  let controller: AbortController | null = null;
  let retry: ReturnType<typeof setTimeout> | undefined;
  let scheduled: number | undefined;

  /** A command may print faster than anybody can see. */
  const change = (next: ShellOutput) => {
    output = next;
    scheduled ??= requestAnimationFrame(() => {
      scheduled = undefined;
      onChange(output);
    });
  };

  const receive = (data: string) => {
    if (isStopped || output.ended) return;
    if (data === STREAM_END) {
      change({ ...output, ended: true });
      return;
    }
    attempts = 0;
    change(withShellMessage(output, data));
  };

  const connectAgain = () => {
    if (isStopped || output.ended || retry !== undefined) return;
    if (attempts >= MAX_ATTEMPTS) {
      change({ ...output, ended: true });
      return;
    }
    const delay = Math.min(FIRST_RETRY_MS * 2 ** attempts, LONGEST_RETRY_MS);
    attempts += 1;
    retry = setTimeout(() => {
      retry = undefined;
      // Every connection tells the output from its start.
      output = { ...output, segments: [] };
      void connect();
    }, delay);
  };

  const connect = async () => {
    try {
      controller = await openEventStream({
        endpoint: "shellStream",
        params: { pathParams: { chat_id: chatId, execution_id: executionId } },
        onMessage: ({ data }) => receive(data),
        onClose: connectAgain,
        onError: (error) => {
          if (error instanceof SSEConnectionError) change({ ...output, ended: true });
          else connectAgain();
        },
      });
      if (isStopped) controller.abort();
    } catch (error) {
      reportException(error);
      connectAgain();
    }
  };

  void connect();
  return () => {
    isStopped = true;
    controller?.abort();
    clearTimeout(retry);
    if (scheduled !== undefined) cancelAnimationFrame(scheduled);
  };
}

/** The output with one more message of the stream. What can't be read is left out. */
export function withShellMessage(output: ShellOutput, data: string): ShellOutput {
  const message = parseRecord(data);
  if (typeof message?.command === "string") return { ...output, command: message.command };
  if (typeof message?.chunk !== "string") return output;
  const segment: OutputSegment = {
    text: message.chunk,
    stream: message.stream === "stderr" ? "stderr" : "stdout",
  };
  return { ...output, segments: appendSegment(output.segments, segment) };
}

function appendSegment(segments: readonly OutputSegment[], segment: OutputSegment): OutputSegment[] {
  const last = segments.at(-1);
  if (last?.stream !== segment.stream) return [...segments, segment];
  return segments.with(-1, { ...last, text: last.text + segment.text });
}
