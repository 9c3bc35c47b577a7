/*
 * Registers four tools on an MCP server with which an AI tool searches, reads, creates and extends
 * canvases for one person. Each handler runs its work inside `answer`, which makes a tool result
 * of the returned text or of a thrown error. Reading and adding first prepare the canvas and then
 * have `canvasFor` check the level that they need. The person is fixed when the tools are
 * registered, so a server must not be shared between people.
 */
import type { McpServer } from "@modelcontextprotocol/sdk/server/mcp.js";
import { z } from "zod";
import { actionItemToMarkdown } from "@/shared/action-items/record/action-item-to-markdown";
import { canvasLooks, findPassages, type Look } from "../assistant/find-passages";
import { canvasAddress, canvasIdIn } from "../assistant/tools/canvas-address";
import { excerpt, FROM_LINE } from "../assistant/tools/excerpt";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { actionItems, actionItemsOf } from "../records/action-items";
import { addCanvas } from "../records/add-canvas";
import { canvases } from "../records/canvases";
import type { Person } from "../records/people";
import { canvasFor } from "../rights/canvases-and-folders";
import { isMember } from "../rights/levels";

/**
 * Both forms go through `canvasIdIn` before use, so handlers must not take the raw value for an
 * id.
 */
const CANVAS = z.string().min(1).max(500).describe("The canvas's address, or its id such as memo_…");
const CONTENT = z.string().describe("The text as markdown");

/** What AI tools can do in Korvel: with the rights of the person who allowed them, and no more. */
export function registerTools(server: McpServer, service: ServiceContext, person: Person): void {
  const { store } = service;

  server.registerTool(
    "search",
    {
      title: "Search canvases and action items",
      description:
        "Searches the titles and texts of the canvases that the person has, and their action items. Answers passages with their addresses; read_canvas reads the rest.",
      inputSchema: {
        query: z.string().min(1).max(300).describe("A few words that would stand there, not a question"),
      },
      annotations: { readOnlyHint: true, openWorldHint: false },
    },
    ({ query }, { signal }) =>
      answer(async () => {
        // Both lists hold looks made for this person; those for action items check the rights
        // themselves, one by one.
        const looks = [...canvasLooks(service, person), ...itemLooks(service, person)];
        const found = await findPassages(query, looks, signal);
        const list = found.map(
          ({ kind, name, address, passage }) => `${kind} “${name}” (${address})\n${passage}`,
        );
        // No passages join to an empty string, which `||` replaces, so the tool gets advice
        // instead of a blank answer.
        return list.join("\n\n") || "Nothing was found. Try other words, or fewer.";
      }),
  );

  server.registerTool(
    "read_canvas",
    {
      title: "Read a canvas",
      description: "Reads the text of a canvas as markdown, and below it the canvas's action items.",
      inputSchema: { canvas: CANVAS, from_line: FROM_LINE },
      annotations: { readOnlyHint: true, openWorldHint: false },
    },
    ({ canvas: named, from_line }) =>
      answer(async () => {
        // The waiting is done before the rights are checked. From the check to the excerpt nothing
        // is awaited, so the rights and the text belong to the same moment.
        await service.prepareReading(canvasIdIn(named));
        const canvas = canvasFor(store, person, canvasIdIn(named), "viewer");
        const { title, content } = service.readCanvas(canvas.id) ?? canvas;
        // A viewer's rights are enough for the text, but action items are added for members only.
        // Others get the canvas without any hint that items were left out.
        const items = isMember(store, person, canvas) ? actionItemsOf(store, canvas.id) : [];
        // The title and the items are part of the text that is cut, so `from_line` applies to the
        // whole. A canvas “Plan” without text or items gives `# Plan`, a blank line and the
        // sentence in brackets.
        const text = [
          `# ${title || "Untitled"}`,
          content.trim() || "(There is no text in it yet.)",
          ...(items.length > 0 ? ["# Action items"] : []),
          ...items.map(({ item }) => actionItemToMarkdown(item).trim()),
        ].join("\n\n");
        return excerpt(text, from_line);
      }),
  );

  // The title is trimmed before its length is checked, so one of spaces alone is refused before
  // the handler runs.
  server.registerTool(
    "create_canvas",
    {
      title: "Create a canvas",
      description: "Creates a canvas with a text. Only the person has it until they share it.",
      inputSchema: { title: z.string().trim().min(1).max(200), content: CONTENT },
      annotations: { readOnlyHint: false, destructiveHint: false, openWorldHint: false },
    },
    ({ title, content }) =>
      answer(
        () => `Created: ${canvasAddress({ service }, addCanvas(service, person, { title, content }).id)}`,
      ),
  );

  server.registerTool(
    "append_to_canvas",
    {
      title: "Add to a canvas",
      description: "Adds text at the end of a canvas. Everybody who has it open sees it at once.",
      inputSchema: { canvas: CANVAS, content: CONTENT.min(1) },
      annotations: { readOnlyHint: false, destructiveHint: false, openWorldHint: false },
    },
    ({ canvas: named, content }) =>
      answer(async () => {
        await service.prepareCanvas(canvasIdIn(named));
        const { id } = canvasFor(store, person, canvasIdIn(named), "editor");
        // The new text is worked out from the one that `writeCanvas` hands over, not from a copy
        // read earlier, which could lack what others have written since.
        service.writeCanvas(id, (text) => withTextBelow(text, content.trim()), person.id);
        return `Added to ${canvasAddress({ service }, id)}`;
      }),
  );
}

/**
 * Gives one function for each action item, and reads the record only when that is called. An item
 * or canvas that is gone by then, or isn't the person's to see, gives undefined.
 */
function itemLooks(service: ServiceContext, person: Person): Look[] {
  const { store } = service;
  return actionItems(store)
    .ids()
    .map((id) => () => {
      const { canvas_id = "", item } = actionItems(store).get(id) ?? {};
      const canvas = canvases(store).get(canvas_id);
      if (!item || !canvas || !isMember(store, person, canvas)) return undefined;
      // An item without a title goes by that of its canvas, and its date is when the canvas last
      // changed.
      return {
        kind: "action item",
        name: item.title || canvas.title || "Untitled",
        address: canvasAddress({ service }, canvas_id),
        text: actionItemToMarkdown(item),
        date: canvas.updated_at,
      };
    });
}

/**
 * Leaves exactly one blank line between old and new: “a” with line breaks after it and “b” give
 * “a”, a blank line, “b”. A text of nothing but white space is replaced.
 */
function withTextBelow(text: string, added: string): string {
  return text.trim() ? `${text.trimEnd()}\n\n${added}` : added;
}

/** A refusal is told to the tool, which can do something else. Nothing is told of what failed inside. */
async function answer(work: () => string | Promise<string>) {
  try {
    // The `await` has to stand inside the `try`: a promise handed on unawaited would reject
    // outside it, and the error would get past the `catch`.
    return { content: [{ type: "text" as const, text: await work() }] };
  } catch (error) {
    const isExpected = error instanceof ServiceError;
    if (!isExpected) console.error("A call of an AI tool failed", error);
    const text = isExpected ? error.message : "Sorry, something went wrong. Please try again.";
    // The failure is sent as an ordinary result with `isError`, so the AI tool can read the
    // sentence and react to it.
    return { content: [{ type: "text" as const, text }], isError: true };
  }
}
