/*
 * Runs one tool of a connection's MCP server and boils the answer down to text. The endpoint is
 * worked out first, then `askMcpServer` opens a client for this one call, and the parts of the
 * answer are joined and cut to length. A server that fails or is too slow gives an answer with
 * `isError`, while the caller's own abort and unexpected errors are thrown.
 */
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../../context";
import type { ConnectionSource } from "../connection-source";
import { askMcpServer, McpFailure } from "./ask-mcp-server";
import { mcpEndpoint } from "./mcp-endpoint";

const PATIENCE_MS = MINUTE_MS;
/** Chats keep every answer. */
const LONGEST_TEXT = 60_000;

interface ServerAnswer {
  readonly text: string;
  readonly isError: boolean;
}

/** Has a server do something. Pictures and sounds are named only: models read the texts. */
export async function callServerTool(
  service: ServiceContext,
  source: ConnectionSource,
  call: { readonly name: string; readonly arguments: Record<string, unknown> },
  signal: AbortSignal,
): Promise<ServerAnswer> {
  const endpoint = mcpEndpoint(service, source);
  if (!endpoint) return { text: "This connection has no tools.", isError: true };
  // The minute starts before the token is looked up and the client connects, so the tool itself
  // gets what is left of it.
  const patience = AbortSignal.timeout(PATIENCE_MS);
  try {
    return await askMcpServer(service, endpoint, AbortSignal.any([signal, patience]), async (client) => {
      const answer = await client.callTool(call, undefined, { timeout: PATIENCE_MS });
      const parts = Array.isArray(answer.content) ? answer.content : [];
      // An image becomes `[image]` and a resource without text `[resource]`.
      const texts = parts.map((part) => {
        if (part.type === "text") return part.text;
        if (part.type === "resource" && "text" in part.resource) return part.resource.text;
        return part.type === "resource_link" ? `${part.name}: ${part.uri}` : `[${part.type}]`;
      });
      // Without any parts the joined text is empty, and structured content stands in as JSON: `{
      // n: 2 }` reads `{"n":2}`.
      const text = texts.join("\n") || JSON.stringify(answer.structuredContent ?? "Done.");
      const isCut = text.length > LONGEST_TEXT;
      return {
        text: isCut ? `${text.slice(0, LONGEST_TEXT)}\n[The answer was cut here.]` : text,
        isError: answer.isError === true,
      };
    });
  } catch (error) {
    // The caller's abort comes first. Otherwise a cancelled call could be reported as a slow
    // server if the minute had run out too.
    signal.throwIfAborted();
    if (error instanceof McpFailure) return { text: error.message, isError: true };
    if (patience.aborted) return { text: "The server took too long.", isError: true };
    throw error;
  }
}
