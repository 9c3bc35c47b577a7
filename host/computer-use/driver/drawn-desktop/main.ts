// The driver of a desktop that is drawn instead of being there. Its folder is its only argument: the desktop lies in
// it, and the fault that the trial desk asks for.
import { join } from "node:path";
import { createInterface } from "node:readline";
import type { DriverAnswer } from "../driver-connection";
import type { DriverReply, DriverRequest } from "../worker/driver-protocol";
import { DRIVER_VERSION } from "../worker/driver-version";
import { Desktop } from "./desktop";
import { readDesktop, writeDesktop } from "./desktop-data";
import { readFault } from "./fault";
import { Interruption, ToolRefusal } from "./tool-failures";
import { actions } from "./tools/actions";
import { observations } from "./tools/observations";

/**
 * Without an argument the driver works in the current directory.
 */
const [folder = "."] = process.argv.slice(2);
const desktopFile = join(folder, "desktop.json");
const fault = () => readFault(join(folder, "fault"));

/**
 * The callback writes this very object, so a change has to alter it in place: what replaced it
 * elsewhere would never reach desktop.json.
 */
const data = readDesktop(desktopFile);
const desktop = new Desktop(data, () => writeDesktop(desktopFile, data));
/**
 * Looked up by the name that a call carries. If an action had the name of an observation, it would
 * take its place, as it comes later.
 */
const tools = new Map([...observations, ...actions].map((tool) => [tool.description.name, tool]));
/**
 * Calls under way by their request id. A cancel carries the id of the call it means, not one of
 * its own.
 */
const running = new Map<number, AbortController>();

/**
 * Does nothing until "start" brings the idle limit.
 */
let endIdleSession = () => {};

const input = createInterface({ input: process.stdin });
// Answers aren't awaited, so a cancel is read while the call it ends is still typing.
input.on("line", (line) => void answer(JSON.parse(line) as DriverRequest));
// The client is gone, whatever it ended of: nobody could stop this driver any more.
input.on("close", () => process.exit(0));

async function answer(request: DriverRequest): Promise<void> {
  const { id } = request;
  // Begins the idle countdown anew: with a limit of 600000 ms, a request after nine minutes gives
  // the session ten more.
  endIdleSession();
  switch (request.method) {
    case "start":
      // No request moves this timer, so even a busy session ends at its limit.
      setTimeout(() => process.exit(0), request.sessionLimitMs);
      endIdleSession = restartable(() => process.exit(0), request.idleLimitMs);
      return reply({ id, result: { executionMode: "private-worker" } });
    case "metadata": {
      // The host compares this with its own DRIVER_VERSION and ends a driver that differs before
      // using it.
      const driverVersion = fault() === "other-version" ? "0.0.1" : DRIVER_VERSION;
      return reply({ id, result: { isEmbedded: true, processId: process.pid, driverVersion } });
    }
    case "catalogue":
      return reply({ id, result: { tools: [...tools.values()].map(({ description }) => description) } });
    case "call":
      if (fault() === "crash") process.exit(1);
      // Leaves before the call is entered in `running`, so a cancel finds nothing to abort and the
      // client gets no reply.
      if (fault() === "hang") return;
      return reply({ id, ...(await call(request)) });
    case "cancel":
      // A cancel has no reply: the aborted call answers for itself under the same id. One that
      // comes after the call's end finds no entry and is dropped.
      return running.get(id)?.abort();
    case "shutdown":
      if (fault() !== "stay-open") process.exit(0);
  }
}

async function call(request: Extract<DriverRequest, { method: "call" }>): Promise<Omit<DriverReply, "id">> {
  const abort = new AbortController();
  running.set(request.id, abort);
  try {
    const tool = tools.get(request.name);
    if (!tool) throw new ToolRefusal("unknown_operation", `There is no operation "${request.name}".`);
    const {
      text,
      images = [],
      data: structured,
    } = await tool.run(JSON.parse(request.argumentsJson), desktop, abort.signal);
    const structuredJson = structured && JSON.stringify(structured);
    return {
      result: { text, images, structuredJson, isError: false, degraded: false } satisfies DriverAnswer,
    };
  } catch (error) {
    // Arguments that aren't JSON end here too, as an answer with the code "driver_error", and the
    // driver goes on.
    return describeFailure(error);
  } finally {
    running.delete(request.id);
  }
}

/**
 * An interruption travels as a failure with a null result, since the client has to learn how far
 * the action got. Any other error is a regular answer with isError, whose text can be read like a
 * result.
 */
function describeFailure(error: unknown): Omit<DriverReply, "id"> {
  const message = error instanceof Error ? error.message : String(error);
  if (error instanceof Interruption)
    return { result: null, failure: { message, completion: error.completion } };
  const errorCode = error instanceof ToolRefusal ? error.code : "driver_error";
  return {
    result: { text: message, images: [], isError: true, errorCode, degraded: false } satisfies DriverAnswer,
  };
}

function reply(message: DriverReply): void {
  // JSON escapes line breaks within texts, so a message is exactly one line, as the line-wise
  // protocol needs.
  process.stdout.write(`${JSON.stringify(message)}\n`);
}

/** Runs it after the time, which each call of the answer begins anew. */
function restartable(run: () => void, ms: number): () => void {
  const timer = setTimeout(run, ms);
  return () => void timer.refresh();
}
