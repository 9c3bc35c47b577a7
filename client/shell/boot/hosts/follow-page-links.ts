import { appPath } from "@/client/core/links/link-address";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { env } from "@/shared/env/page-env";

/**
 * In a browser, links to the client's own pages are plain addresses wherever a text is drawn from data. A plain
 * click on one changes the page in place instead of loading everything again. Answers how to stop.
 */
export function followPageLinks(open: (path: string) => void): () => void {
  const follow = (event: MouseEvent) => {
    const anchor = event.target instanceof Element && event.target.closest("a");
    if (!anchor || !isPlainClick(event) || !opensInPlace(anchor)) return;
    event.preventDefault();
    open(anchor.pathname + anchor.search + anchor.hash);
  };
  // On the document, so that every view has had its say before.
  document.addEventListener("click", follow);
  return () => document.removeEventListener("click", follow);
}

function isPlainClick(event: MouseEvent): boolean {
  const { button, altKey, ctrlKey, metaKey, shiftKey, defaultPrevented } = event;
  return button === PRIMARY_BUTTON && !(altKey || ctrlKey || metaKey || shiftKey || defaultPrevented);
}

function opensInPlace(anchor: HTMLAnchorElement): boolean {
  if (!anchor.getAttribute("href") || anchor.hasAttribute("download") || anchor.isContentEditable)
    return false;
  if (anchor.target && anchor.target !== "_self") return false;
  const { pathname, search } = window.location;
  const isPlaceOnThisPage = anchor.hash !== "" && anchor.pathname === pathname && anchor.search === search;
  return !isPlaceOnThisPage && appPath(anchor.href, env.KORVEL_WEB_BASE_URL) !== undefined;
}
