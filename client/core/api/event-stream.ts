import { EventSourceParserStream } from "eventsource-parser/stream";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { env } from "@/shared/env/page-env";
import { isNetworkError } from "@/shared/errors/network-error";
import { fillPath } from "@/shared/service-client/fill-path";
import { getRequestHeaders, serviceCredentials } from "./api-client";
import { appEvents } from "./app-events";
import { dropMessage, droppableFetch } from "./stream-drops";

export const STREAM_ENDPOINTS = {
  chatUnifiedStream: { method: "get", path: "/chats/{chat_id}/stream" },
  shellStream: { method: "get", path: "/chats/{chat_id}/shell/{execution_id}/stream" },
  userEvents: { method: "get", path: "/users/me/events/stream" },
} as const;

/** The data of a stream's last message. */
export const STREAM_END = "[DONE]";

export interface StreamParameters {
  readonly pathParams?: Readonly<Record<string, string>>;
  readonly queryParams?: Readonly<Record<string, string | number | boolean>>;
  readonly bodyParams?: Readonly<Record<string, unknown>>;
}

export interface StreamMessage {
  readonly id: string;
  readonly event: string;
  /** As a rule the JSON of one event. */
  readonly data: string;
}

interface StreamOptions {
  readonly endpoint: keyof typeof STREAM_ENDPOINTS;
  readonly params: StreamParameters;
  readonly onOpen?: () => void;
  readonly onMessage: (message: StreamMessage) => void;
  /** The service has ended the stream. */
  readonly onClose?: () => void;
  /** A refusal is final; after any other error the stream may be opened again. */
  readonly onError?: (error: SSEConnectionError | SSEStreamingError) => void;
}

/** The service refused to open the stream: asking again won't help. */
export class SSEConnectionError extends Error {
  override readonly name = "SSEConnectionError";

  constructor(body: unknown) {
    super(`SSE open error: ${JSON.stringify(body)}`, { cause: body });
  }
}

/** The stream broke, or the service couldn't be reached or had too much to do. */
export class SSEStreamingError extends Error {
  override readonly name = "SSEStreamingError";

  constructor(cause: unknown) {
    super(`SSE streaming error: ${cause instanceof Error ? cause.message : JSON.stringify(cause)}`, {
      cause,
    });
  }
}

/**
 * Opens a stream of live events. It never connects again by itself: its callers know when that is worth it. Aborting
 * the controller it gives closes the stream silently.
 */
export async function openEventStream(options: StreamOptions): Promise<AbortController> {
  const controller = new AbortController();
  const request = await streamRequest(options, controller.signal);
  void follow(request, options, controller.signal);
  return controller;
}

async function streamRequest({ endpoint, params }: StreamOptions, signal: AbortSignal): Promise<Request> {
  const { method, path } = STREAM_ENDPOINTS[endpoint];
  const { pathParams, queryParams = {}, bodyParams } = params;
  const query = new URLSearchParams(
    Object.entries(queryParams).map(([name, value]) => [name, String(value)]),
  );
  const address = env.KORVEL_API_BASE_URL + (pathParams ? fillPath(path, pathParams) : path);
  return new Request(query.size > 0 ? `${address}?${query}` : address, {
    method,
    body: bodyParams && JSON.stringify(bodyParams),
    headers: {
      ...(await getRequestHeaders()),
      Accept: "application/json",
      "Content-Type": "application/json",
    },
    credentials: serviceCredentials,
    signal,
  });
}

async function follow(
  request: Request,
  { onOpen, onMessage, onClose, onError }: StreamOptions,
  signal: AbortSignal,
) {
  try {
    const response = await droppableFetch(request);
    if (!response.ok) throw await refusal(request, response);
    onOpen?.();
    for await (const message of messagesOf(response)) {
      if (signal.aborted) return;
      dropMessage();
      onMessage(message);
    }
  } catch (error) {
    if (!signal.aborted) onError?.(toStreamError(error));
    return;
  }
  if (!signal.aborted) onClose?.();
}

async function* messagesOf({ body }: Response): AsyncGenerator<StreamMessage> {
  if (!body) return;
  const events = body.pipeThrough(new TextDecoderStream()).pipeThrough(new EventSourceParserStream());
  for await (const { id = "", event = "", data } of events) yield { id, event, data };
}

async function refusal(
  request: Request,
  response: Response,
): Promise<SSEConnectionError | SSEStreamingError> {
  if (response.status === 418) appEvents.emit("force-upgrade");
  appBridge.logger.warn("API error response", {
    endpoint: response.url,
    method: request.method,
    status: response.status,
    request_id: response.headers.get("x-request-id"),
  });
  const reason = await response.json();
  // Too many are open, which passes.
  if (response.status === 429) return new SSEStreamingError(reason);
  const error = new SSEConnectionError(reason);
  // A chat that is gone is no fault.
  if (response.status !== 404) reportException(error);
  return error;
}

function toStreamError(error: unknown): SSEConnectionError | SSEStreamingError {
  if (error instanceof SSEConnectionError || error instanceof SSEStreamingError) return error;
  const streamingError = new SSEStreamingError(error);
  if (!isNetworkError(error)) reportException(streamingError);
  return streamingError;
}
