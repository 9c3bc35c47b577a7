/*
 * Serves the sample services over MCP, with a new server for each request. `answerSampleMcp` finds
 * the service, checks the caller, registers tools for reading, adding, changing and deleting, and
 * lets a transport answer. Whatever has to last between requests lies in the store, behind the
 * functions of `sample-items`. Names and texts of the tools are put together from the key and its
 * two words, so `notion` offers `notion_read_pages` and `notion_create_page`.
 */
import { z } from "zod";
import type { ServiceContext } from "../context";
import { bearerToken } from "../gateway/bearer-token";
import {
  addItem,
  changeItem,
  findItems,
  removeItem,
  type SampleService,
  sampleServices,
} from "./sample-items";
import { SAMPLE_HEADER, sampleKey } from "./sample-key";
import { isSampleToken } from "./sample-token";

/** Answers one message to a sample service's MCP server. Each stands alone: nothing is remembered in between. */
export async function answerSampleMcp(
  service: ServiceContext,
  key: string,
  request: Request,
): Promise<Response> {
  const sample = sampleServices[key];
  // Comes before the check of the key, so an unknown service answers 404 and not 401.
  if (!sample) return new Response("No such server", { status: 404 });
  if (!isAllowed(service, key, request.headers)) {
    return new Response("This server wants a valid key or a sign-in.", {
      status: 401,
      headers: { "www-authenticate": "Bearer" },
    });
  }
  // Loaded only once a request has passed the checks. Later requests get the same modules from the
  // module cache.
  const [{ McpServer }, { WebStandardStreamableHTTPServerTransport }] = await Promise.all([
    import("@modelcontextprotocol/sdk/server/mcp.js"),
    import("@modelcontextprotocol/sdk/server/webStandardStreamableHttp.js"),
  ]);
  const server = new McpServer(
    { name: `sample-${key}`, version: "1.0.0" },
    { instructions: instructionsFor(sample) },
  );
  // With `isError` the failure is part of the tool's result, where the model can read it and try
  // something else.
  const say = (text: string, isError = false) => ({ content: [{ type: "text" as const, text }], isError });
  const { one, many } = sample;
  const { store } = service;
  // Shared by the tools that change and delete. The description sends the model to the reading
  // tool, the one that lists ids.
  const id = z.string().describe(`As ${key}_read_${many} gives it`);
  server.registerTool(
    `${key}_read_${many}`,
    {
      title: `Find ${many}`,
      description: `Lists the ${many} whose title holds a text, with their ids.`,
      inputSchema: { text: z.string().default("").describe("Empty for all of them") },
      annotations: { readOnlyHint: true, idempotentHint: true },
    },
    ({ text }) => {
      // The id stands first in each line because the other tools ask for it.
      const found = findItems(store, key, text).map((item) => `${item.id}: ${item.title} (${item.state})`);
      return say(found.join("\n") || `There are no such ${many}.`);
    },
  );
  // Takes no state, so a new item gets the default of `addItem`, "New".
  server.registerTool(
    `${key}_create_${one}`,
    {
      title: `Add a ${one}`,
      description: `Adds a ${one}.\nSay in its title what it is about.`,
      inputSchema: { title: z.string().min(1).max(200) },
      annotations: { readOnlyHint: false, destructiveHint: false },
    },
    ({ title }) => say(`Added as ${addItem(store, key, title).id}.`),
  );
  server.registerTool(
    `${key}_change_${one}`,
    {
      title: `Change a ${one}`,
      description: `Changes the title or the state of a ${one}.`,
      inputSchema: { id, title: z.string().min(1).max(200).optional(), state: z.string().max(60).optional() },
      annotations: { readOnlyHint: false, idempotentHint: true },
    },
    ({ id, title, state }) => {
      // Only fields with a value reach `changeItem`; spreading undefined adds nothing. An empty
      // state passes the schema but is dropped here, so the old state stays.
      const changes = { ...(title && { title }), ...(state && { state }) };
      return changeItem(store, key, id, changes) ? say("Changed.") : say(`There is no such ${one}.`, true);
    },
  );
  server.registerTool(
    `${key}_delete_${one}`,
    { title: `Delete a ${one}`, inputSchema: { id }, annotations: { destructiveHint: true } },
    ({ id }) => (removeItem(store, key, id) ? say("Deleted.") : say(`There is no such ${one}.`, true)),
  );
  // Answers with plain JSON instead of an event stream. No session ids are set up, which fits a
  // server that lives for one request.
  const transport = new WebStandardStreamableHTTPServerTransport({ enableJsonResponse: true });
  // Has to come before `handleRequest`, or no server would be there to take the message.
  await server.connect(transport);
  return transport.handleRequest(request);
}

/** People bring the key in a header; who signed in brings a token. */
function isAllowed(service: ServiceContext, key: string, headers: Headers): boolean {
  // Either proof is enough. A token opens only the service whose key it begins with, while the key
  // in the header is the same for all services of a store.
  const token = bearerToken(headers) ?? "";
  return isSampleToken(service, key, token) || headers.get(SAMPLE_HEADER) === sampleKey(service.store);
}

function instructionsFor({ one, many }: SampleService): string {
  return `This server keeps **${many}**.\n\n- Look for a ${one} before you add another one.\n- Change only what you were asked to change.\n- Ask before you delete a ${one}: nobody brings it back.`;
}
