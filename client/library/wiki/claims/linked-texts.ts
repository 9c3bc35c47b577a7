/*
 * Keeps count of how many links in an editor's text lead to each claim, and can scroll to the
 * first link of a claim. Both work on the editor's DOM and find links by the same attribute. The
 * hook counts once at the start and again after changes to the DOM.
 */
import type { Editor } from "@tiptap/core";
import { useEffect, useState } from "react";
import { scrollSmoothly } from "@/client/core/ui/scroll-smoothly";

const LINK = "data-wiki-claim";
/**
 * Not among the attributes the observer watches, so highlighting a link starts no new count.
 */
const HIGHLIGHTED = "data-wiki-claim-highlighted";
const HIGHLIGHT_MS = 1400;

/** How many links of the text lead to each claim, by the claims' slugs. */
type LinkCounts = ReadonlyMap<string, number>;

export function useLinkCounts(editor: Editor): LinkCounts {
  const [counts, setCounts] = useState<LinkCounts>(() => new Map());

  useEffect(() => {
    const { dom } = editor.view;
    let frame: number | undefined;
    const count = () => {
      frame = undefined;
      const next = countLinks(dom);
      // Handing back the known map when nothing differs spares a render.
      setCounts((known) => (isSame(known, next) ? known : next));
    };
    const countSoon = () => {
      // Many changes within one frame lead to one count; `count` clears `frame` so that the next
      // change can ask again.
      frame ??= requestAnimationFrame(count);
    };
    const observer = new MutationObserver(countSoon);
    observer.observe(dom, {
      subtree: true,
      childList: true,
      attributeFilter: [LINK, "data-wiki-claim-missing", "href"],
    });
    count();
    return () => {
      observer.disconnect();
      if (frame !== undefined) cancelAnimationFrame(frame);
    };
  }, [editor]);

  return counts;
}

function countLinks(dom: Element): LinkCounts {
  const counts = new Map<string, number>();
  for (const link of dom.querySelectorAll(`[${LINK}]`)) {
    const slug = link.getAttribute(LINK) ?? "";
    counts.set(slug, (counts.get(slug) ?? 0) + 1);
  }
  return counts;
}

function isSame(one: LinkCounts, other: LinkCounts): boolean {
  return one.size === other.size && [...one].every(([slug, count]) => other.get(slug) === count);
}

/** Brings the first text that links to the claim into view, and marks it for a moment. */
export function showLinkedText(editor: Editor, slug: string): void {
  const links = editor.view.dom.querySelectorAll(`[${LINK}]`);
  // Slugs are compared as values, so they need no escaping for a selector.
  const link = [...links].find((element) => element.getAttribute(LINK) === slug);
  if (!link) return;
  scrollSmoothly(link, "center");
  link.setAttribute(HIGHLIGHTED, "true");
  setTimeout(() => link.removeAttribute(HIGHLIGHTED), HIGHLIGHT_MS);
}
