import type { ShellStreamMessage } from "@/api/types";
import { type EventStream, STREAM_END } from "../streams/event-stream";

export interface Command {
  print(chunk: string, stream?: "stdout" | "stderr"): void;
  end(): void;
}

/**
 * The running commands of a chat and their output, for those who watch them. What belongs into the chat stands in its
 * messages.
 */
export interface Commands {
  /** `id` is that of the tool call. A real one says how it is stopped. */
  start(id: string, command: string, stop?: () => void): Command;
  /** Stops all commands that still run. */
  stopAll(): void;
  isKnown(id: string): boolean;
  areRunning(): boolean;
  /** Sends everything from the start and then what follows. */
  follow(id: string, stream: EventStream): () => void;
}

/** The output of older commands stands in their messages only: a chat that is open all day runs thousands of them. */
const KEPT_ENDED = 20;

interface Output {
  readonly messages: ShellStreamMessage[];
  readonly streams: Set<EventStream>;
  readonly stop: (() => void) | undefined;
  isEnded: boolean;
}

export function createCommands(): Commands {
  const outputs = new Map<string, Output>();
  return {
    start(id, command, stop) {
      const output: Output = { messages: [{ command }], streams: new Set(), stop, isEnded: false };
      outputs.set(id, output);
      return {
        print(chunk, stream = "stdout") {
          const message = { chunk, stream };
          output.messages.push(message);
          for (const each of output.streams) each.send({ data: message });
        },
        end() {
          output.isEnded = true;
          for (const each of [...output.streams]) finish(each);
          const ended = [...outputs].filter(([, { isEnded }]) => isEnded);
          for (const [old] of ended.slice(0, -KEPT_ENDED)) outputs.delete(old);
        },
      };
    },
    stopAll() {
      for (const { stop, isEnded } of outputs.values()) if (!isEnded) stop?.();
    },
    isKnown: (id) => outputs.has(id),
    areRunning: () => [...outputs.values()].some(({ isEnded }) => !isEnded),
    follow(id, stream) {
      const output = outputs.get(id);
      for (const data of output?.messages ?? []) stream.send({ data });
      if (!output || output.isEnded) finish(stream);
      else output.streams.add(stream);
      return () => output?.streams.delete(stream);
    },
  };
}

function finish(stream: EventStream): void {
  stream.send({ data: STREAM_END });
  stream.close();
}
