import { attributeOf, childOf } from "@/client/previews/package/package-xml";
import type { PartContext } from "./slide-context";
import type { SourceRect } from "./slide-model";
import { fractionOf } from "./units";

const MEDIA_TYPES: Readonly<Record<string, string>> = {
  jpg: "image/jpeg",
  svg: "image/svg+xml",
  tif: "image/tiff",
};

/** A picture that many slides show is held once. */
const blobs = new WeakMap<Uint8Array, Blob>();

/** The picture that a fill of pictures names. Pictures outside of the package are never asked for. */
export function readImage(fill: Element | undefined, context: PartContext): Blob | undefined {
  const id = attributeOf(childOf(fill, "blip"), "embed");
  const path = id && context.relationships.get(id)?.target;
  const bytes = path ? context.zip.get(path) : undefined;
  if (!path || !bytes) return undefined;
  const known = blobs.get(bytes);
  if (known) return known;
  const extension = path.slice(path.lastIndexOf(".") + 1).toLowerCase();
  const blob = new Blob([bytes as Uint8Array<ArrayBuffer>], {
    type: MEDIA_TYPES[extension] ?? `image/${extension}`,
  });
  blobs.set(bytes, blob);
  return blob;
}

/** What is cut from a picture, or nothing if all of it shows. */
export function readSourceRect(fill: Element | undefined): SourceRect | undefined {
  const crop = readSides(childOf(fill, "srcRect"));
  const frame = readSides(childOf(childOf(fill, "stretch"), "fillRect"));
  // A picture that reaches beyond its frame is cut there as well.
  const width = 1 - frame.left - frame.right;
  const height = 1 - frame.top - frame.bottom;
  if (width <= 0 || height <= 0) return undefined;
  const shownWidth = (1 - crop.left - crop.right) / width;
  const shownHeight = (1 - crop.top - crop.bottom) / height;
  const rect = {
    left: crop.left - frame.left * shownWidth,
    top: crop.top - frame.top * shownHeight,
    right: crop.right - frame.right * shownWidth,
    bottom: crop.bottom - frame.bottom * shownHeight,
  };
  return Object.values(rect).some((side) => side !== 0) ? rect : undefined;
}

function readSides(rect: Element | undefined): SourceRect {
  return {
    left: fractionOf(rect, "l", 0),
    top: fractionOf(rect, "t", 0),
    right: fractionOf(rect, "r", 0),
    bottom: fractionOf(rect, "b", 0),
  };
}
