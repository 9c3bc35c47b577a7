/*
 * Joins pointer events on an editor's links to what is shown or opened for them. The address and
 * its meaning are read from the element at each event, so nothing about a link is stored here.
 * Claims go to a ClaimPopover shared by clicks and hovering, while citations fill a LinkCard that
 * lives as long as the editor's view. A click on an ordinary link is left to others.
 */
import type { Editor } from "@tiptap/core";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { CitationCard, type CitationCardProps } from "./citation-card";
import { ClaimPopover } from "./claim-popover";
import { followLink } from "./follow-link";
import { LinkCard } from "./link-card";
import { getCitedText, type LinkMeaning, linkMeaning, writtenAddress } from "./link-meaning";
import { linkAt, watchLinks } from "./watch-links";
import { scrollToWikiClaimRow } from "./wiki-claims";

const GAP_PX = 2;

/** Shows what citations and claims say when the pointer rests on them, and follows them on a click. */
export function linkHover(editor: Editor): Plugin {
  const claims = new ClaimPopover(editor);
  // The canvas id is asked for at each call, because it decides whether a claim belongs to this
  // page.
  const read = (link: Element): { readonly address: string; readonly meaning: LinkMeaning } => {
    const address = writtenAddress(link) ?? "";
    return { address, meaning: linkMeaning(address, getEditorCanvasApi(editor)?.canvas?.id) };
  };

  return new Plugin({
    key: new PluginKey("linkHover"),
    props: {
      handleDOMEvents: {
        click(_, event) {
          const link = linkAt(event.target);
          if (!link) return false;
          const { address, meaning } = read(link);
          if (meaning.kind === "ordinary") return false;
          if (meaning.kind === "claim") {
            const { slug } = meaning;
            // Open answers true also while text is selected, so the list of claims is scrolled
            // only where the claim is unknown or the canvas isn't there.
            const isShown =
              claims.open({ slug, anchorEl: link, mode: "click", pointerX: event.clientX }) ||
              scrollToWikiClaimRow(editor, slug);
            // ProseMirror leaves preventDefault to handlers of DOM events; returning true only
            // keeps its own handling away.
            if (isShown) event.preventDefault();
            return isShown;
          }
          // Reached by citations and by claims of other canvases.
          const config = getEditorCanvasApi(editor)?.config;
          // The page may have opened it already, in a tab of its own.
          if (config && !event.defaultPrevented) followLink(address, config);
          // Comes after followLink, which depends on whether somebody else had prevented the click
          // before.
          event.preventDefault();
          return true;
        },
      },
    },
    view({ dom }) {
      // One signal takes away the listeners of watchLinks when the view goes.
      const end = new AbortController();
      const card = new LinkCard<CitationCardProps>(editor, {
        content: CitationCard,
        className: "w-max max-w-96",
      });
      watchLinks(
        dom,
        {
          enter(link, { clientX }) {
            const { address, meaning } = read(link);
            // Links to claims elsewhere and ordinary ones get no card from here.
            if (meaning.kind === "claim") {
              claims.openSoon({ slug: meaning.slug, anchorEl: link, mode: "hover", pointerX: clientX });
            } else if (meaning.kind === "citation") {
              // Measured once on entering. A link from 80 to 100 gives below 102 and above 78, and
              // the card keeps to these when its size changes.
              const { left, bottom, top } = link.getBoundingClientRect();
              const anchor = { left, below: bottom + GAP_PX, above: top - GAP_PX };
              const text = getCitedText(address);
              card.show(link, { address, text, label: link.textContent || address }, () => anchor);
            }
          },
          leave(link, { relatedTarget }) {
            const { meaning } = read(link);
            // A pointer that moves straight onto the card doesn't start the hiding. The card's own
            // mouseleave does so later.
            if (meaning.kind === "claim") claims.pointerLeft(meaning.slug);
            else if (card.link === link && !card.contains(relatedTarget)) card.hideSoon();
          },
          wheel() {
            // Scrolling moves the link away from the place that was measured, so whatever is open
            // closes.
            claims.close();
            if (card.isVisible) card.hideSoon();
          },
        },
        end.signal,
      );
      return {
        // Only the step from no selection to some selection closes the popover, not each change of
        // a selection.
        update({ state }, previous) {
          if (previous.selection.empty && !state.selection.empty) claims.close();
        },
        // The listeners go first, so no pointer event can open a card that is being taken down.
        destroy() {
          end.abort();
          claims.destroy();
          card.destroy();
        },
      };
    },
  });
}
