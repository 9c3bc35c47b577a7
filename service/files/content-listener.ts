/*
 * Answers a request to the content origin by the first segment of its path and hands it to one
 * handler. Samples, speech and previews are passed on before the store is asked, and only when the
 * Host header names a loopback host. What is left must name a stored file and carry a signature
 * for the reading or uploading at hand. Uploads then go to receiveUpload and reads to sendFile,
 * which turns the Range header into a status, headers and a span of bytes.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { getRequestListener } from "@hono/node-server";
import type { ServiceContext } from "../context";
import { answerWithFile } from "../gateway/answer-with-file";
import { isLoopbackHost } from "../gateway/origins";
import { answerPreview } from "../previews/answer-preview";
import { createSamples } from "../samples/samples";
import { answerListen, LISTEN_PATH } from "../speech/answer-listen";
import { byteRange } from "./byte-range";
import { addressName, filePath, files, SAVED, type StoredFile } from "./files";
import { isSignedFor } from "./signatures";
import { receiveUpload } from "./uploads";

/** What a header can hold. */
const HEADER_TEXT = /^[ -~]+$/;

/**
 * The second origin. It takes uploads and gives out stored files at signed addresses, to any page that has one, and
 * writes down speech for who has a grant; it knows no cookies. What runs in preview frames comes from here, and the
 * sample services answer here too.
 */
export function createContentListener(service: ServiceContext) {
  const answerSample = getRequestListener(createSamples(service).fetch, { overrideGlobalObjects: false });
  return async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    // The constructor below throws on an address it can't parse, so such a request ends here with
    // 400.
    if (!URL.canParse(request.url ?? "/", service.contentAddress)) {
      response.writeHead(400).end();
      return;
    }
    const url = new URL(request.url ?? "/", service.contentAddress);
    // "/files/<id>/notes.txt" gives room "files" and the id; the name behind it is not looked at
    // here.
    const [, room, id = ""] = url.pathname.split("/");
    if (/^(samples|auth|\.well-known)$/.test(room ?? "") && isLoopbackHost(request.headers.host)) {
      await answerSample(request, response);
      return;
    }
    // Set only after the samples have had their turn, so their answers don't get these two headers
    // from here. Later writeHead calls add to them.
    response.setHeader("access-control-allow-origin", "*");
    response.setHeader("x-content-type-options", "nosniff");
    // A preflight is answered before anything is looked up, since the browser sends it ahead of
    // the real request.
    if (request.method === "OPTIONS") {
      response.writeHead(204, {
        "access-control-allow-methods": "GET, HEAD, POST",
        "access-control-allow-headers": request.headers["access-control-request-headers"] ?? "",
        "access-control-max-age": "600",
      });
      response.end();
      return;
    }
    if (url.pathname === LISTEN_PATH && request.method === "POST" && isLoopbackHost(request.headers.host)) {
      await answerListen(service, request, response);
      return;
    }
    if ((room === "previews" || room === "apps") && isLoopbackHost(request.headers.host)) {
      await answerPreview(service, url, request, response);
      return;
    }
    const file = files(service.store).get(id);
    const isReading = room === "files" && (request.method === "GET" || request.method === "HEAD");
    const isUploading = room === "uploads" && request.method === "POST";
    // An unknown id, a foreign host and a wrong method all get the same 404; 403 is for a file
    // that exists.
    if (!file || !isLoopbackHost(request.headers.host) || !(isReading || isUploading)) {
      response.writeHead(404).end();
    } else if (!isSignedFor(service, isReading ? "read" : "upload", id, url.searchParams)) {
      response.writeHead(403).end("This address is no longer valid.");
    } else if (isUploading) await receiveUpload(service, file, request, response);
    else await sendFile(service, file, request, response);
  };
}

async function sendFile(
  service: ServiceContext,
  file: StoredFile,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const range = byteRange(request.headers.range, file.size);
  if (range === "unsatisfiable") {
    response.writeHead(416, { "content-range": `bytes */${file.size}` }).end();
    return;
  }
  // The mark counts only as the very last part of the query, so whoever builds such an address has
  // to append it at the end.
  const disposition = request.url?.endsWith(`&${SAVED}`) ? "attachment" : "inline";
  // Both ends are included: "bytes=2-4" gives a length of 3. An empty file asked for whole has end
  // -1 and so length 0.
  const { start, end } = range ?? { start: 0, end: file.size - 1 };
  const status = range ? 206 : 200;
  const headers = {
    "accept-ranges": "bytes",
    "content-length": end - start + 1,
    "content-type": HEADER_TEXT.test(file.content_type) ? file.content_type : "application/octet-stream",
    "content-disposition": `${disposition}; filename*=UTF-8''${addressName(file)}`,
    // A stored page or drawing runs nothing when its address is opened.
    "content-security-policy":
      "sandbox; default-src 'none'; style-src 'unsafe-inline'; img-src data:; media-src 'self'",
    "cache-control": "private, max-age=86400, immutable",
    ...(range && { "content-range": `bytes ${start}-${end}/${file.size}` }),
  };
  // An empty file has no byte 0 to read from, so it ends with its headers, as HEAD does.
  if (request.method === "HEAD" || file.size === 0) response.writeHead(status, headers).end();
  else await answerWithFile(response, filePath(service, file), { status, headers, range: { start, end } });
}
