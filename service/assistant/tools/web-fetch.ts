/*
 * Fetches an address for the asker and the chat's canvas and answers an excerpt of its text,
 * wrapped as material. The bytes become text in one of three ways, chosen by content type. What
 * yields no text, or comes with a status of 400 or more, is answered as an error result.
 */
import { z } from "zod";
import { fileText } from "../../files/file-text";
import { type FetchedPage, fetchPage } from "../../web/fetch-page";
import { pageText } from "../../web/page-text";
import { showFound } from "./canvas-address";
import { excerpt, FROM_LINE } from "./excerpt";
import { asMaterial } from "./material";
import { defineTool } from "./tool";

export const webFetch = defineTool({
  name: "web_fetch",
  description: "Reads a web page or another document behind an address, as far as the organization allows.",
  input: z.object({ url: z.string().min(1), from_line: FROM_LINE }),
  changes: "nothing",
  async run({ url, from_line }, call) {
    const from = { personId: call.asker.id, canvasId: call.chat.canvas_id };
    const page = await fetchPage(call.service, from, url, call.signal);
    const { title, text, isCut = false } = await wordsOf(page, call.signal);
    const name = title || page.url.hostname;
    showFound(call, "page", name, page.url.href);
    if (text === undefined) {
      const output = `This is no text but ${page.contentType || "something unknown"}, ${page.bytes.length} bytes.`;
      return { output, isError: true };
    }
    // An error page keeps its words: a 404 gives the status line first, then the excerpt, with
    // `isError` set.
    const failure = page.status >= 400 ? `The server answered with status ${page.status}.\n` : "";
    const cut = page.isCut || isCut ? "\n[The page is longer: only its beginning was read.]" : "";
    const shown = asMaterial(`${name}, ${page.url.href}`, excerpt(text, from_line) + cut);
    return { output: failure + shown, isError: page.status >= 400 };
  },
});

async function wordsOf(
  page: FetchedPage,
  signal: AbortSignal,
): Promise<{ title?: string; text: string | undefined; isCut?: boolean }> {
  const { url, bytes, contentType } = page;
  if (contentType === "text/html" || contentType === "application/xhtml+xml") {
    return pageText(decoded(page), url.href, signal);
  }
  // `text/csv`, `application/json` and `image/svg+xml` match and are only decoded;
  // `application/pdf` doesn't and goes to `fileText`.
  if (/^text\/|[/+](?:json|xml|yaml|javascript)$/.test(contentType)) return { text: decoded(page) };
  return { text: await fileText(bytes, url.pathname, signal) };
}

function decoded({ bytes, charset = "utf-8" }: FetchedPage): string {
  try {
    // Only an unknown charset name throws here. Malformed bytes become replacement characters, as
    // the decoder isn't `fatal`.
    return new TextDecoder(charset).decode(bytes);
  } catch {
    // Nobody knows the charset that the server names.
    return bytes.toString("utf8");
  }
}
