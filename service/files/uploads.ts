import { createWriteStream } from "node:fs";
import { rename, rm, stat } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { pipeline } from "node:stream/promises";
import { setTimeout as wait } from "node:timers/promises";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { filePath, files, type StoredFile } from "./files";
import { signedQuery } from "./signatures";

/** The name under which an upload lies until it is there whole. */
export const PARTIAL = /\.part_\w+$/;

/** The address that takes a file's bytes in one POST. */
export function uploadAddress(service: ServiceContext, file: StoredFile): string {
  return `${service.contentAddress}/uploads/${file.id}?${signedQuery(service, "upload", file.id)}`;
}

export async function receiveUpload(
  service: ServiceContext,
  file: StoredFile,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const announced = request.headers["content-length"];
  if (file.status === "ready") return refuse(request, response, 409, "This file is stored already.");
  if (announced !== undefined && Number(announced) !== file.size) {
    return refuse(request, response, 400, "The file's size isn't the one announced.");
  }
  const target = filePath(service, file);
  // A file sent again while the first try still runs: each try writes for itself, and counts only as a whole.
  const partial = `${target}.${createId("part")}`;
  try {
    await pipeline(request, (source) => limited(service, source, file.size), createWriteStream(partial));
    if (files(service.store).get(file.id)?.status === "ready") throw new Error("Stored meanwhile");
    await rename(partial, target);
    response.writeHead(204).end();
  } catch {
    // The sender went away, sent too much or was overtaken by another try: nobody is left to be told.
    await rm(partial, { force: true });
    response.destroy();
  }
}

function refuse(request: IncomingMessage, response: ServerResponse, status: number, reason: string): void {
  request.resume();
  response.writeHead(status).end(reason);
}

export async function isUploaded(service: ServiceContext, file: StoredFile): Promise<boolean> {
  const stored = await stat(filePath(service, file)).catch(() => undefined);
  return stored?.size === file.size;
}

/** Passes on no more bytes than were announced, and as slowly as the trial desk asks. */
async function* limited(service: ServiceContext, source: AsyncIterable<Buffer>, size: number) {
  let received = 0;
  for await (const chunk of source) {
    received += chunk.length;
    if (received > size) throw new Error("More bytes than announced");
    const speed = service.trialDesk.read().upload_bytes_per_second;
    if (speed) await wait((chunk.length / speed) * 1000);
    yield chunk;
  }
}
