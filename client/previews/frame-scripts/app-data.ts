// Runs first in an app's page and gives it `korvelData`, by which it reads and writes its data.
import { requestMessage } from "@/client/previews/frame/app-data/check-messages";
import {
  CONNECT_SOURCE,
  type ConnectMessage,
  DATA_PROTOCOL_VERSION,
  type DataOperation,
  type DataStoreRow,
  READY_SOURCE,
  type ReadyMessage,
  type ReplyMessage,
  type RequestPayload,
} from "@/shared/previews/app-data-messages";
import { withoutCalls } from "./without-calls";

interface Waiting {
  readonly resolve: (result: unknown) => void;
  readonly reject: (error: Error) => void;
}
type Row = Pick<DataStoreRow, "id" | "version">;

/**
 * Read during the script's first run, because `currentScript` is null in later callbacks.
 */
const nonce = document.currentScript?.dataset.nonce ?? "";
// It is no part of the page that people wrote, and the nonce is for nobody else.
document.currentScript?.remove();
withoutCalls();

const { port1: port, port2 } = new MessageChannel();
/**
 * Requests that were sent and have no reply yet, by request id.
 */
const waiting = new Map<string, Waiting>();
let asked = 0;

/**
 * Settles with the first ready message; any message from another source is taken for a reply to a
 * request.
 */
const ready = new Promise<void>((resolve, reject) => {
  port.addEventListener("message", ({ data }: MessageEvent<ReadyMessage | ReplyMessage>) => {
    if (data.source !== READY_SOURCE) takeReply(data);
    else if (data.ok) resolve();
    else reject(new Error("This app can't reach its data here"));
  });
});
// Whoever asks for data hears of it.
ready.catch(() => {});
// A port listened to with `addEventListener` holds its messages back until it is started, so
// without this `ready` would never settle.
port.start();
parent.postMessage(
  { source: CONNECT_SOURCE, nonce, version: DATA_PROTOCOL_VERSION } satisfies ConnectMessage,
  "*",
  [port2],
);

/**
 * Calls made before the connection stands wait here, and all of them reject if it is refused. The
 * number is raised and read with no wait in between, so ids stay unique: "1", then "2".
 */
async function ask(op: DataOperation, payload: RequestPayload = {}): Promise<unknown> {
  await ready;
  asked += 1;
  const request = requestMessage(String(asked), op, payload);
  // Registering after the post is early enough, since a reply arrives in a later task. If posting
  // throws because the data can't be cloned, the promise rejects and no entry is left behind.
  return new Promise((resolve, reject) => {
    port.postMessage(request);
    waiting.set(request.requestId, { resolve, reject });
  });
}

/**
 * The entry is removed before it is settled, so a repeated or unknown id finds nothing and has no
 * effect.
 */
function takeReply(reply: ReplyMessage): void {
  const request = waiting.get(reply.requestId);
  waiting.delete(reply.requestId);
  if (reply.ok) request?.resolve(reply.data);
  else {
    const { code, pointer } = reply;
    request?.reject(Object.assign(new Error(reply.error), { code, pointer }));
  }
}

Object.assign(globalThis, {
  korvelData: Object.freeze({
    store: () => ask("store"),
    me: () => ask("me"),
    access: (table: string) => ask("access", { table }),
    list: (table: string, options: Pick<RequestPayload, "cursor" | "limit" | "mine"> = {}) =>
      ask("list", { table, ...options }),
    get: (table: string, rowId: string) => ask("get", { table, rowId }),
    create: (table: string, data: Record<string, unknown>, idempotencyKey?: string) =>
      ask("create", { table, data, idempotencyKey }),
    save: (table: string, data: Record<string, unknown>) => ask("save", { table, data }),
    // Takes the row's id and version together, so the request says which version the change is
    // based on.
    update: (table: string, { id, version }: Row, data: Record<string, unknown>) =>
      ask("update", { table, rowId: id, version, data }),
    remove: (table: string, { id, version }: Row) => ask("remove", { table, rowId: id, version }),
  }),
});
