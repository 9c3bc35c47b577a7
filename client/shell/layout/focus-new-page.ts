import type { AnyRouter } from "@tanstack/react-router";
import { focusPage, noticeNewPage } from "@/client/core/ui/focus-page";

const LINKS_BESIDE_PAGE = ":is([data-sidebar], nav) a[href]";

/**
 * Lets whoever has gone to another page go on there, unless they have gone on elsewhere or the page has a field for
 * them. Answers what ends it.
 */
export function focusNewPage(router: AnyRouter): () => void {
  let asker: Element | null = null;
  let path = "";
  const goOnElsewhere = () => {
    asker = null;
  };
  document.addEventListener("pointerdown", goOnElsewhere, { capture: true, passive: true });
  const subscriptions = [
    () => document.removeEventListener("pointerdown", goOnElsewhere, { capture: true }),
    router.subscribe("onBeforeNavigate", ({ pathChanged, toLocation: { pathname } }) => {
      // A page on its way may already change its address: nobody asks for it anew, whatever has the focus by then.
      const isOnItsWay = pathname === path;
      path = pathname;
      if (!pathChanged || isOnItsWay) return;
      noticeNewPage();
      const { activeElement, body } = document;
      // An address that only leads to another one has nothing that could ask.
      if (activeElement !== body) asker = activeElement;
    }),
    router.subscribe("onRendered", () => {
      const { activeElement, body } = document;
      const isBesidePage = activeElement?.matches(LINKS_BESIDE_PAGE) && !activeElement.closest("main");
      // What asked is mostly gone with the page before. Popups that still close find their own way.
      if (asker && (activeElement === body || (activeElement === asker && isBesidePage))) focusPage();
      asker = null;
    }),
  ];
  return () => {
    for (const end of subscriptions) end();
  };
}
