import { isInAppHref, resolveLinkHref } from "@/client/core/links/link-address";
import type { CanvasApiConfig } from "@/client/editor/canvas-editor/canvas-api";

/** Opens a link that the text's own handling took over from the browser: the client's pages in place. */
export function followLink(address: string, config: CanvasApiConfig): void {
  const href = resolveLinkHref(address, config);
  if (!href) return;
  if (!isInAppHref(address, config.webBaseUrl)) {
    window.open(href, "_blank", "noopener,noreferrer");
    return;
  }
  // A click beside the text is followed by the window as any other link to its pages.
  const link = document.createElement("a");
  link.href = href;
  document.body.append(link);
  link.click();
  link.remove();
}
