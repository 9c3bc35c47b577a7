/*
 * Combines the image of a picture element, the part of it to show and the box it fills.
 */
import { childOf } from "@/client/previews/package/package-xml";
import { readImage, readSourceRect } from "../image-part";
import { placeholderTypeOf } from "../placeholder-type";
import { defaultPlaceholderBox, findDefinition } from "../placeholders";
import { readBox } from "../shape-box";
import type { SlideContext } from "../slide-context";
import type { SlidePicture } from "../slide-model";

export function readPicture(picture: Element, context: SlideContext): SlidePicture | undefined {
  const fill = childOf(picture, "blipFill");
  const blob = readImage(fill, context);
  // The picture's own box wins, then that of the matching placeholder definition, then the default
  // for its placeholder type.
  const bounds =
    readBox(childOf(picture, "spPr")) ??
    findDefinition(picture, context.placeholderDefinitions)?.bounds ??
    defaultPlaceholderBox(placeholderTypeOf(picture), context.deckSize);
  // Without an image or a box there is no picture.
  return blob && bounds && { type: "picture", bounds, blob, sourceRect: readSourceRect(fill) };
}
