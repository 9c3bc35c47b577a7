import {
  type ConnectMessage,
  DATA_OPERATIONS,
  DATA_PROTOCOL_VERSION,
  READY_SOURCE,
  REPLY_SOURCE,
  type ReadyMessage,
  type ReplyMessage,
  type RequestMessage,
} from "@/shared/previews/app-data-messages";
import { isRequestMessage, validateDataStoreConnect } from "./check-messages";
import { DataStoreRequestError } from "./data-store-request-error";
import type { DataStoreRequestHandler } from "./request-handler";

/** An app that asks for more at once gets refusals. */
const MAX_PENDING_REQUESTS = 16;

/** Tells no more of a failure than what went wrong: the log isn't for what apps store. */
export interface BridgeFailure {
  readonly code: string;
  readonly protocol_version: typeof DATA_PROTOCOL_VERSION;
}

interface BridgeConnectionOptions {
  /** The frame's window as it is now. */
  readonly frameWindow: () => Window | null;
  readonly appId: string;
  readonly bridgeNonce: string;
  readonly handle: DataStoreRequestHandler["handleRequest"];
  readonly onError: (failure: BridgeFailure) => void;
  readonly onDispose: () => void;
}

export interface BridgeConnection {
  readonly handleMessage: (event: MessageEvent) => void;
  readonly dispose: () => void;
  readonly documentLoaded: () => void;
}

/**
 * One app's private way to its data. It belongs to the first document that the frame loads: another one in its place
 * gets no answers, even if it knows the nonce.
 */
export function createDataStoreBridgeConnection(options: BridgeConnectionOptions): BridgeConnection {
  const { frameWindow, appId, bridgeNonce, handle, onError, onDispose } = options;
  const reported = new Set<string>();
  let port: MessagePort | undefined;
  let isClosed = false;
  let hasLoaded = false;
  let pending = 0;

  function handleMessage({ source, data, ports }: MessageEvent): void {
    if (isClosed || port || !appId || !bridgeNonce) return;
    if (!source || source !== frameWindow()) return;
    if (!isConnectMessage(data) || data.nonce !== bridgeNonce) return;
    const [first, ...others] = ports;
    if (!first || others.length > 0) return;
    port = first;
    if (data.version !== DATA_PROTOCOL_VERSION) {
      report("unsupported_protocol");
      send({ source: READY_SOURCE, version: DATA_PROTOCOL_VERSION, ok: false });
      dispose();
      return;
    }
    port.addEventListener("message", (event) => void answer(event.data));
    port.start();
    send({ source: READY_SOURCE, version: DATA_PROTOCOL_VERSION, operations: DATA_OPERATIONS, ok: true });
  }

  async function answer(message: unknown): Promise<void> {
    if (isClosed) return;
    if (!isRequestMessage(message)) {
      report("invalid_payload");
      dispose();
      return;
    }
    const { requestId } = message;
    if (pending >= MAX_PENDING_REQUESTS) {
      const [error, code] = ["Too many pending requests", "rate_limited"];
      send({ source: REPLY_SOURCE, requestId, ok: false, error, code });
      report(code);
      return;
    }
    pending += 1;
    send(await replyTo(message));
    pending -= 1;
  }

  async function replyTo({ requestId, op, payload = {} }: RequestMessage): Promise<ReplyMessage> {
    try {
      return { source: REPLY_SOURCE, requestId, ok: true, data: await handle(op, payload, appId) };
    } catch (error) {
      const { code, pointer } =
        error instanceof DataStoreRequestError ? error : { code: null, pointer: null };
      if (!isClosed) report(code ?? "request_failed");
      const message = error instanceof Error ? error.message : "Request failed";
      return { source: REPLY_SOURCE, requestId, ok: false, error: message, code, pointer };
    }
  }

  function send(message: ReadyMessage | ReplyMessage): void {
    try {
      port?.postMessage(message);
    } catch {
      // What can't be sent would leave the app waiting for ever.
      dispose();
    }
  }

  function report(code: string): void {
    if (reported.has(code)) return;
    reported.add(code);
    try {
      onError({ code, protocol_version: DATA_PROTOCOL_VERSION });
    } catch {
      // The app's request matters more than the log.
    }
  }

  function dispose(): void {
    if (isClosed) return;
    isClosed = true;
    port?.close();
    port = undefined;
    onDispose();
  }

  function documentLoaded(): void {
    if (hasLoaded) dispose();
    hasLoaded = true;
  }

  return { handleMessage, dispose, documentLoaded };
}

function isConnectMessage(message: unknown): message is ConnectMessage {
  return validateDataStoreConnect(message) === null;
}
