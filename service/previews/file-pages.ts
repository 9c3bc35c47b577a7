import { isUtf8 } from "node:buffer";
import { readFile } from "node:fs/promises";
import { html } from "hono/html";
import { HOUR_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { fileAddress, filePath, files, type StoredFile } from "../files/files";
import { readSignedToken, signedToken } from "../files/signatures";
import { checkZip } from "../files/zip-archive";
import { oneAtATime } from "../long-work/one-at-a-time";
import { frameScript, type PreviewPage, WITHOUT_CALLS } from "./answer-preview";
import { withoutFrameTexts } from "./frame-texts";
import { outerPage } from "./outer-page";

const LIFETIME_MS = HOUR_MS;

/** A page's first words: whatever stands before them would change how browsers draw it. */
const BEGINNING = /^(?:\xef\xbb\xbf)?\s*(?:<!--(?:(?!-->)[\s\S])*-->\s*)*<!doctype[^>]*>/i;
const LONGEST_BEGINNING = 4096;

/** An address at which a stored page, or a document, is shown for a while. */
export function previewAddress(
  service: ServiceContext,
  kind: "html" | "document",
  { id }: StoredFile,
): string {
  const token = signedToken(service, "preview", id, LIFETIME_MS);
  return `${service.contentAddress}/previews/${token}/${kind}`;
}

/** Refuses what isn't a word-processor document that can be read: damaged, locked, or larger than it says. */
export async function checkDocument(service: ServiceContext, file: StoredFile): Promise<void> {
  const parts = await checkZip(() => readFile(filePath(service, file)));
  if (!parts.has("word/document.xml"))
    throw new ServiceError(422, "This file is no document that can be read.");
}

/** The page around a stored one. */
export function htmlFileShell(service: ServiceContext, token: string): PreviewPage | undefined {
  const file = fileOf(service, token);
  return file && outerPage(file.filename, `${service.contentAddress}/previews/${token}/page`);
}

/** A stored page with the script that answers questions about it. Its own scripts run, and load nothing. */
export async function htmlFilePage(service: ServiceContext, token: string): Promise<PreviewPage | undefined> {
  const file = fileOf(service, token);
  if (!file) return undefined;
  const { bytes, charset } = await inTurn(() => readPage(filePath(service, file)));
  const [beginning = ""] = BEGINNING.exec(bytes.toString("latin1", 0, LONGEST_BEGINNING)) ?? [];
  const script = frameScript(service, "annotated-page");
  return {
    body: Buffer.concat([
      bytes.subarray(0, beginning.length),
      Buffer.from(`<script src="${script}"></script>`),
      bytes.subarray(beginning.length),
    ]),
    charset,
    policy: [
      `script-src 'unsafe-inline' ${script}`,
      "style-src 'unsafe-inline'",
      "img-src data: blob:",
      "media-src data: blob:",
      "font-src data:",
      ...WITHOUT_CALLS,
    ],
  };
}

/** A page that draws a word-processor document from its bytes. */
export function documentPage(service: ServiceContext, token: string): PreviewPage | undefined {
  const file = fileOf(service, token);
  if (!file) return undefined;
  const script = frameScript(service, "document-page");
  const body = html`<!doctype html>
<html lang="en">
<head><title>${file.filename}</title></head>
<body><script src="${script}" data-document="${fileAddress(service, file)}"></script></body>
</html>`;
  return {
    body: String(body),
    charset: "utf-8",
    policy: [
      `script-src ${script}`,
      "style-src 'unsafe-inline'",
      "img-src data:",
      "font-src data:",
      `connect-src ${service.contentAddress}/files/`,
    ],
  };
}

function fileOf(service: ServiceContext, token: string): StoredFile | undefined {
  return files(service.store).get(readSignedToken(service, "preview", token) ?? "");
}

/** With this character one old encoding changes its letters, even between those of a word. */
const ESCAPE = "\u001b";

/** Others are answered between two long pages. */
const inTurn = oneAtATime();

/** Pages of two bytes a letter become ones of the usual kind: a script can be put into those. */
async function readPage(path: string): Promise<Pick<PreviewPage, "charset"> & { readonly bytes: Buffer }> {
  const stored = await readFile(path);
  const [first, second] = stored;
  const wide =
    first === 0xff && second === 0xfe ? "utf-16le" : first === 0xfe && second === 0xff && "utf-16be";
  const bytes = wide ? Buffer.from(new TextDecoder(wide).decode(stored)) : stored;
  // Each byte as a letter: whatever the encoding is, what is looked for reads the same in it.
  const text = withoutFrameTexts(bytes.toString("latin1"));
  return isUtf8(bytes)
    ? { bytes: Buffer.from(text, "latin1"), charset: "utf-8" }
    : { bytes: Buffer.from(text.replaceAll(ESCAPE, ""), "latin1") };
}
