import type { MouseEvent } from "react";
import { MIDDLE_BUTTON } from "@/client/core/ui/mouse-buttons";
import { useLinkIntercept } from "@/client/kit/basics/link-intercept";

/**
 * Hands clicks on links inside a document that lead to places in the client to the page, as links outside documents
 * do. For the capture phase of clicks and auxiliary clicks.
 */
export function useEditorLinkClickHandler(): ((event: MouseEvent<HTMLElement>) => void) | undefined {
  const intercept = useLinkIntercept();
  if (!intercept) return undefined;
  return (event) => {
    const isPlain = event.type === "click";
    if (!isPlain && event.button !== MIDDLE_BUTTON) return;
    const link = event.target instanceof Element && event.target.closest("a");
    if (!link || (isPlain && link.hasAttribute("data-wiki-claim"))) return;
    if (link.getAttribute("href")?.startsWith("#/")) intercept(event, link);
  };
}
