/*
 * Gives the model two steps towards outside services: one tool lists the connections and what they
 * offer, the other calls a tool there. Both begin with the connections that the asker can use for
 * this chat's canvas and fetch a server's description when called. What the services say comes
 * back wrapped by asMaterial, and whatever is turned down becomes an error answer that the model
 * can act on. The two share isCalled and isUsable, so a connector's name and a chat that only
 * reads mean the same in both.
 */
import { z } from "zod";
import { callServerTool } from "../../connections/mcp/call-server-tool";
import { describeServer } from "../../connections/mcp/describe-server";
import { type UsableConnection, usableConnections } from "../../connections/usable-connections";
import type { DescribedTool } from "../../records/mcp-descriptions";
import { asMaterial } from "./material";
import { defineTool, type ToolAnswer, type ToolPlace } from "./tool";

const CONNECTOR = z.string().min(1).max(300).describe("Its id or name, as list_connectors gives it");

const isOffered = ({ service, asker, chat }: ToolPlace) =>
  usableConnections(service, asker, chat.canvas_id).length > 0;

/** Tools of outside services are looked up when they are needed: all at once would fill a model's context. */
export const listConnectors = defineTool({
  name: "list_connectors",
  description:
    "Lists the outside services that the person has connected, such as issue trackers, wikis and their own servers, with what can be done in each. Look here when something lies outside Korvel, before use_connector.",
  input: z.object({ connector: CONNECTOR.optional() }),
  changes: "nothing",
  isOffered,
  async run({ connector }, call) {
    const all = usableConnections(call.service, call.asker, call.chat.canvas_id);
    // Several connections may bear the same name. Here all of them are listed, with their ids, by
    // which use_connector can tell them apart.
    const asked = connector === undefined ? all : all.filter((each) => isCalled(each, connector));
    if (asked.length === 0) return unknownConnector(all);
    const lists = await Promise.all(
      asked.map(async (connection) => {
        // A server without a description counts as one without tools, so it is still listed, with
        // a remark, and doesn't spoil the rest.
        const { instructions, tools = [] } = (await describeServer(call.service, connection.source)) ?? {};
        const offered = tools.filter((tool) => isUsable(call, connection, tool));
        // Instructions and input schemas come only when a connector is named, which keeps the list
        // of all of them short.
        const about = connector === undefined ? "" : (instructions ?? "");
        return [
          `${connection.name} (id ${connection.id})`,
          about,
          ...offered.map((tool) => describeTool(tool, connector !== undefined)),
          offered.length === 0 && "Nothing can be done here at the moment.",
        ]
          .filter(Boolean)
          .join("\n");
      }),
    );
    return { output: asMaterial("connectors", lists.join("\n\n")) };
  },
});

export const useConnector = defineTool({
  name: "use_connector",
  description:
    "Uses a tool of a connected outside service. Its input has to fit what list_connectors says of it.",
  input: z.object({
    connector: CONNECTOR,
    tool: z.string().min(1).max(200),
    input: z.record(z.string(), z.unknown()).default({}),
  }),
  // Some only read; each is asked for itself.
  changes: "nothing",
  isOffered,
  async run({ connector, tool: name, input }, call) {
    const all = usableConnections(call.service, call.asker, call.chat.canvas_id);
    const found = all.filter((each) => isCalled(each, connector));
    const [connection] = found;
    if (!connection) return unknownConnector(all);
    // A call must not go to whichever comes first: two connections named “Wiki” give a refusal
    // with both ids.
    if (found.length > 1) {
      return refusal(`Several are called that. Name one by its id: ${found.map(({ id }) => id).join(", ")}`);
    }
    const { tools = [] } = (await describeServer(call.service, connection.source)) ?? {};
    const tool = tools.find((each) => each.name === name);
    // A tool that exists but may not be offered gets the same answer as one that doesn't exist.
    if (!tool || !connection.mayOffer(tool))
      return refusal(`${connection.name} has no tool “${name}” for you.`);
    // mayOffer has passed by now, so what fails here is the chat's mode, and the message can say
    // so.
    if (!isUsable(call, connection, tool))
      return refusal("This chat only reads, and this tool changes things.");
    // This check needs the input as well, so it can refuse one call of a tool and let another
    // through.
    if (!connection.mayCall(tool, input)) {
      return refusal(
        `Restrictions don't allow “${name}” there. An admin or the connection's owner can change them.`,
      );
    }
    const { text, isError } = await callServerTool(
      call.service,
      connection.source,
      { name, arguments: input },
      call.signal,
    );
    // A failure that the service reports is handed on as an error together with its text.
    return { output: asMaterial(connection.name, text), isError };
  },
});

function isCalled({ id, name }: UsableConnection, asked: string): boolean {
  // An id has to fit exactly. For names, case and outer spaces of what was asked don't count: “
  // wiki ” finds “Wiki”.
  return id === asked || name.toLowerCase() === asked.trim().toLowerCase();
}

function isUsable({ chat }: ToolPlace, connection: UsableConnection, tool: DescribedTool): boolean {
  // A tool without the hint counts as one that changes things, so a read_only chat doesn't get it.
  const isReading = tool.annotations?.read_only_hint === true;
  return connection.mayOffer(tool) && (isReading || chat.mode !== "read_only");
}

function describeTool({ name, title, description, input_schema }: DescribedTool, isWhole: boolean): string {
  // The short form takes the title, else the first line of the description; the long form prefers
  // the whole description.
  if (!isWhole) return `- ${name}: ${title ?? description?.split("\n", 1)[0] ?? ""}`;
  return `- ${name}: ${description ?? title ?? ""}\n  Input: ${JSON.stringify(input_schema)}`;
}

/**
 * Names what is connected, so that the model can correct itself in its next call.
 */
function unknownConnector(all: readonly UsableConnection[]): ToolAnswer {
  const names = all.map(({ name }) => name).join(", ");
  return refusal(
    names ? `There is no such connector. These are connected: ${names}` : "Nothing is connected.",
  );
}

function refusal(output: string): ToolAnswer {
  return { output, isError: true };
}
