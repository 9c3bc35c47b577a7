import type { AnyRouter } from "@tanstack/react-router";
import { focusPage } from "@/client/core/ui/focus-page";

const LINKS_BESIDE_PAGE = ":is([data-sidebar], nav) a[href]";

/**
 * Lets whoever has followed a link of the sidebar go on in the page that it led to, unless they have gone on elsewhere
 * or the page has a field for them. Answers what ends it.
 */
export function focusPageAfterLinks(router: AnyRouter): () => void {
  let followed: Element | null = null;
  const subscriptions = [
    router.subscribe("onBeforeNavigate", ({ pathChanged }) => {
      const { activeElement } = document;
      const isBesidePage = activeElement?.matches(LINKS_BESIDE_PAGE) && !activeElement.closest("main");
      followed = pathChanged && isBesidePage ? activeElement : null;
    }),
    router.subscribe("onRendered", () => {
      const { activeElement, body } = document;
      // The sidebar of another area takes the place of the one with the link.
      if (followed && (activeElement === followed || activeElement === body)) focusPage();
      followed = null;
    }),
  ];
  return () => {
    for (const end of subscriptions) end();
  };
}
