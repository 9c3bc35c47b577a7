import type { Client } from "@modelcontextprotocol/sdk/client/index.js";
import type { jsonSchemaValidator } from "@modelcontextprotocol/sdk/validation/types.js";
import type { ServiceContext } from "../../context";
import { closedReason } from "../../network/checked-fetch";
import { currentToken } from "../connect/sign-in-token";
import { typedFetch } from "../typed-fetch";
import type { McpEndpoint } from "./mcp-endpoint";

/** Why a server can't be used, in a sentence that may be shown: it never repeats what was sent. */
export class McpFailure extends Error {
  /** It wants another key or a sign-in. */
  readonly isRefusal: boolean;
  /** Its address may not be asked at all. */
  readonly isClosed: boolean;

  constructor(message: string, { isRefusal = false, isClosed = false } = {}) {
    super(message);
    this.isRefusal = isRefusal;
    this.isClosed = isClosed;
  }
}

/**
 * The client would build a checker from what each tool says of its output. Servers can word that so that building it
 * holds up this service for minutes, and nobody here needs it: models read the texts.
 */
const NO_VALIDATOR: jsonSchemaValidator = {
  getValidator: () => (input) => ({ valid: true, data: input as never, errorMessage: undefined }),
};

/** Speaks with a server for as long as `use` takes. Fails with an `McpFailure`, or as the signal says. */
export async function askMcpServer<Answer>(
  service: ServiceContext,
  endpoint: McpEndpoint,
  signal: AbortSignal,
  use: (client: Client) => Promise<Answer>,
): Promise<Answer> {
  // Only who uses such servers waits for their packages.
  const [{ Client }, { StreamableHTTPClientTransport }] = await Promise.all([
    import("@modelcontextprotocol/sdk/client/index.js"),
    import("@modelcontextprotocol/sdk/client/streamableHttp.js"),
  ]);
  const token = await currentToken(service, endpoint.connectionId);
  const headers = { ...endpoint.headers, ...(token && { Authorization: `Bearer ${token}` }) };
  const send = typedFetch(service, endpoint.organizationId, signal);
  let isRefused = false;
  const transport = new StreamableHTTPClientTransport(endpoint.url, {
    requestInit: { headers },
    async fetch(address, request) {
      const response = await send(address, request);
      if (response.status === 401 || response.status === 403) isRefused = true;
      return response;
    },
  });
  const client = new Client({ name: "Korvel", version: "1.0.0" }, { jsonSchemaValidator: NO_VALIDATOR });
  try {
    return await Promise.race([client.connect(transport).then(() => use(client)), abortOf(signal)]);
  } catch (error) {
    signal.throwIfAborted();
    if (isRefused)
      throw new McpFailure("The server refuses the key or wants a sign-in.", { isRefusal: true });
    const reason = closedReason(error);
    throw new McpFailure(
      reason ? `The server can't be reached. ${reason}` : "The server doesn't answer as expected.",
      { isClosed: reason !== undefined },
    );
  } finally {
    // It may have gone already.
    await client.close().catch(() => {});
  }
}

function abortOf(signal: AbortSignal): Promise<never> {
  return new Promise((_, reject) => {
    if (signal.aborted) reject(signal.reason);
    signal.addEventListener("abort", () => reject(signal.reason), { once: true });
  });
}
