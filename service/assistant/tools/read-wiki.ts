/*
 * Finds a wiki of the asker's organization and lists its pages, each with its section, address and
 * a short excerpt. `openPages` settles which pages the asker gets; sorting and cutting come after
 * it, so the limit counts only those.
 */
import { z } from "zod";
import { notFound } from "../../contract/service-error";
import { findWiki } from "../../records/wikis";
import { openPages, readPage } from "../../wiki/read-page";
import { canvasAddress, showFound } from "./canvas-address";
import { asMaterial } from "./material";
import { defineTool } from "./tool";

const MOST_PAGES = 200;

export const readWiki = defineTool({
  name: "read_wiki",
  description:
    "Lists the pages of a wiki that the person may open, what was edited last first. read_canvas reads a page's text with its claims and what they rest on.",
  input: z.object({
    wiki: z.string().optional().describe("Address of the wiki, such as …/wiki/sales"),
  }),
  changes: "nothing",
  async run({ wiki: named }, call) {
    const { store, address } = call.service;
    // “…/wiki/sales” gives “sales”. Without an address the key is undefined, and `findWiki` has
    // only the organization to go by.
    const key = /\/wiki\/([a-z0-9-]+)/.exec(named ?? "")?.[1];
    const wiki = findWiki(store, call.asker.organization_id, key);
    if (!wiki) throw notFound("Wiki");
    showFound(call, "wiki", wiki.name, `${address}/wiki/${wiki.key}`);

    const open = await openPages(call.service, call.asker, wiki);
    const pages = open.toSorted((a, b) => b.canvas.updated_at.localeCompare(a.canvas.updated_at));
    // Cut before `readPage`, so pages that aren't listed aren't worked through either.
    const lines = pages.slice(0, MOST_PAGES).map(({ canvas, entityType }) => {
      // An empty excerpt leaves out the colon too.
      const { excerpt } = readPage(canvas);
      const section = entityType ? ` in ${entityType}` : "";
      return `“${canvas.title || "Untitled"}”${section} (${canvasAddress(call, canvas.id)})${excerpt && `: ${excerpt}`}`;
    });
    // 230 pages leave 30 to mention; 200 or fewer leave none.
    const left = pages.length - MOST_PAGES;
    if (left > 0) lines.push(`(${left} older pages aren't listed.)`);
    return { output: asMaterial(wiki.name, lines.join("\n") || "(It has no pages yet.)") };
  },
});
