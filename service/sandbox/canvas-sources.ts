import { createHash } from "node:crypto";
import { copyFile, writeFile } from "node:fs/promises";
import type { ServiceContext } from "../context";
import { filePath, files } from "../files/files";
import { attachmentsOf } from "../records/canvas-attachments";
import { canvases } from "../records/canvases";
import type { CopySource } from "./canvas-copies";
import { copyName } from "./copy-names";

const TEXT_NAME = "canvas.md";

/** The text of a canvas and the files beside it, under the names that they have in a shell's folder. */
export function canvasSources(service: ServiceContext, canvasId: string): CopySource[] {
  const text = canvases(service.store).get(canvasId)?.content ?? "";
  const sources: CopySource[] = [
    {
      name: TEXT_NAME,
      version: createHash("sha256").update(text).digest("base64"),
      write: (path) => writeFile(path, text),
    },
  ];
  // Some disks don't tell capital letters from small ones.
  const taken = new Set([TEXT_NAME]);
  for (const attachment of attachmentsOf(service.store, canvasId)) {
    const file = attachment.file_id ? files(service.store).get(attachment.file_id) : undefined;
    if (file?.status !== "ready") continue;
    const name = copyName(file.filename, (each) => taken.has(each.toLowerCase()));
    taken.add(name.toLowerCase());
    sources.push({ name, version: file.id, write: (path) => copyFile(filePath(service, file), path) });
  }
  return sources;
}
