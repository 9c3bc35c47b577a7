import { type Doc, XmlElement, type XmlFragment } from "yjs";
import { TEXT } from "@/client/editor/collaboration/provider/spare-line";

/**
 * Puts a stored picture where its place is held, in a document that no editor may show any more. Without a picture the
 * place goes. Says whether there was one.
 */
export function fillPlace(document: Doc, uploadId: string, src?: string): boolean {
  const [place] = document
    .getXmlFragment(TEXT)
    .createTreeWalker(
      (node) =>
        node instanceof XmlElement &&
        node.nodeName === "imageUploadPlaceholder" &&
        node.getAttribute("uploadId") === uploadId,
    );
  const around = place?.parent as XmlFragment | null | undefined;
  if (!place || !around) return false;
  const index = around.toArray().indexOf(place as XmlElement);
  document.transact(() => {
    around.delete(index, 1);
    if (src === undefined) return;
    const picture = new XmlElement("image");
    picture.setAttribute("src", src);
    around.insert(index, [picture]);
  });
  return true;
}
