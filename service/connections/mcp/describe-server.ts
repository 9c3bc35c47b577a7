import { isDeepStrictEqual } from "node:util";
import type { Client } from "@modelcontextprotocol/sdk/client/index.js";
import type { Tool } from "@modelcontextprotocol/sdk/types.js";
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../../context";
import { connectionAccounts } from "../../records/connection-accounts";
import { type DescribedTool, type McpDescription, mcpDescriptions } from "../../records/mcp-descriptions";
import { mcpServers } from "../../records/mcp-servers";
import type { ConnectionSource } from "../connection-source";
import { askMcpServer, McpFailure } from "./ask-mcp-server";
import { type McpEndpoint, mcpEndpoint } from "./mcp-endpoint";

const PATIENCE_MS = 10_000;
/** What one server may fill of a list and of a model's context. */
const MOST_TOOLS = 200;
const LONGEST_TEXT = 20_000;
const LONGEST_LIST = 1_000_000;

/** A server is asked again after so long, when somebody looks at it or uses it. */
const FRESH_MS = MINUTE_MS;

const asking = new WeakMap<ServiceContext["store"], Map<string, Promise<McpDescription | undefined>>>();

/** What a server says of itself: asked now, else as it was last known. Nothing while it never answered. */
export function describeServer(
  service: ServiceContext,
  source: ConnectionSource,
): Promise<McpDescription | undefined> {
  const known = mcpDescriptions(service.store).get(source.id);
  if (known && service.clock.now() - known.asked_at < FRESH_MS) return Promise.resolve(known);
  // Whoever asks meanwhile waits for the same answer.
  const running = asking.get(service.store) ?? new Map<string, Promise<McpDescription | undefined>>();
  asking.set(service.store, running);
  const answer = running.get(source.id) ?? ask(service, source).finally(() => running.delete(source.id));
  running.set(source.id, answer);
  return answer;
}

async function ask(service: ServiceContext, source: ConnectionSource): Promise<McpDescription | undefined> {
  const known = mcpDescriptions(service.store).get(source.id);
  const endpoint = mcpEndpoint(service, source);
  // Whoever must sign in again first is asked for nothing.
  if (!endpoint || (source.kind === "account" && source.trouble)) return known;
  try {
    const description = await readDescription(service, endpoint);
    noteTrouble(service, source, null);
    return description;
  } catch (error) {
    if (error instanceof McpFailure && error.isRefusal) noteTrouble(service, source, error.message);
    return known;
  }
}

/** Asks a server now and keeps its answer. Fails with an `McpFailure` or after ten seconds. */
export async function readDescription(
  service: ServiceContext,
  endpoint: McpEndpoint,
): Promise<McpDescription> {
  const { store, clock } = service;
  const ending = AbortSignal.timeout(PATIENCE_MS);
  const { instructions, tools } = await askMcpServer(service, endpoint, ending, async (client) => ({
    instructions: client.getInstructions()?.slice(0, LONGEST_TEXT) ?? null,
    tools: client.getServerCapabilities()?.tools ? await listTools(client) : [],
  }));
  const now = clock.now();
  const known = mcpDescriptions(store).get(endpoint.connectionId);
  const isSame = known !== undefined && isDeepStrictEqual(known.tools, tools);
  return mcpDescriptions(store).put({
    id: endpoint.connectionId,
    instructions,
    tools,
    tools_changed_at: isSame ? known.tools_changed_at : new Date(now).toISOString(),
    asked_at: now,
  });
}

async function listTools(client: Client): Promise<DescribedTool[]> {
  const found: DescribedTool[] = [];
  let length = 0;
  let cursor: string | undefined;
  do {
    const { tools, nextCursor } = await client.listTools(cursor ? { cursor } : {});
    for (const tool of tools.map(describedTool)) {
      length += JSON.stringify(tool).length;
      if (found.length === MOST_TOOLS || length > LONGEST_LIST) return found;
      found.push(tool);
    }
    cursor = nextCursor;
  } while (cursor);
  return found;
}

function describedTool({ name, title, description, annotations, inputSchema }: Tool): DescribedTool {
  return {
    name,
    title: title ?? null,
    description: description?.slice(0, LONGEST_TEXT) ?? null,
    annotations: annotations
      ? {
          title: annotations.title ?? null,
          read_only_hint: annotations.readOnlyHint ?? null,
          destructive_hint: annotations.destructiveHint ?? null,
          idempotent_hint: annotations.idempotentHint ?? null,
          open_world_hint: annotations.openWorldHint ?? null,
        }
      : null,
    input_schema: inputSchema,
  };
}

/** People see it beside the connection until it answers again, or until they have signed in again. */
function noteTrouble({ store }: ServiceContext, source: ConnectionSource, trouble: string | null): void {
  if (source.trouble === trouble) return;
  if (source.kind === "server") mcpServers(store).patch(source.id, { trouble });
  else if (trouble) connectionAccounts(store).patch(source.id, { trouble: "Sign in again to use it" });
}
