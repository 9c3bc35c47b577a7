/*
 * Shows something out of one connected service. A connection is chosen by the question, the
 * connectors are listed, and the first tool that is marked as reading only and allowed by the
 * connection is called with an empty input. Without a connection or such a tool it ends with a
 * sentence that says so.
 */
import { describeServer } from "../../connections/mcp/describe-server";
import { usableConnections } from "../../connections/usable-connections";
import { listConnectors, useConnector } from "../tools/connectors";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";

/** Reads what one of the asker's connected services holds: the one that they name, or the first. */
export async function lookIntoConnector(turn: Turn): Promise<void> {
  const asker = turn.asker();
  const all = asker ? usableConnections(turn.service, asker, turn.chat().canvas_id) : [];
  const question = turn.question.text.toLowerCase();
  // A name counts wherever it occurs in the question, in any case. If several are named, the order
  // of the connections decides, not that of the question.
  const connection = all.find(({ name }) => question.includes(name.toLowerCase())) ?? all[0];
  if (!connection) {
    await turn.say("You have connected nothing yet that I could look into.");
    return;
  }
  await callTool(turn, listConnectors, { tool_caption: "Looking at your connectors" }, 600);
  // A server that can't be described counts as one without tools.
  const tools = (await describeServer(turn.service, connection.source))?.tools ?? [];
  // Both are needed: the hint is the tool's own word that it changes nothing, and mayOffer applies
  // the restrictions. A tool without annotations is not chosen.
  const reading = tools.find((tool) => tool.annotations?.read_only_hint && connection.mayOffer(tool));
  if (!reading) {
    await turn.say(
      `Your restrictions don't let me read anything in ${connection.name}. An admin can change them.`,
    );
    return;
  }
  const input = { connector: connection.id, tool: reading.name, input: {} };
  const caption = `Reading ${connection.name}`.slice(0, 100);
  const { output, isError } = await callTool(turn, useConnector, { tool_caption: caption, ...input }, 600);
  // Takes away the material tags around the result and keeps what stands between them.
  const found = String(output)
    .replace(/<\/?material[^>]*>/g, "")
    .trim();
  await turn.say(
    isError
      ? `${connection.name} didn't answer: ${found}`
      : `This lies in ${connection.name}:\n\n${asList(found)}`,
  );
}

function asList(text: string): string {
  // Cuts an id at the start of a line, a prefix with an underscore and 26 word characters before
  // the colon. Other lines stay whole.
  return text
    .split("\n")
    .map((line) => `- ${line.replace(/^\S+_\w{26}: /, "")}`)
    .join("\n");
}
