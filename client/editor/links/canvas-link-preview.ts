/*
 * Ties the pointer's events on links to one card for each editor view. Entering a link to another
 * canvas starts a timer, and when it fires the card shows a loading state and then the fetched
 * preview. Leaving the link, turning the wheel or pressing the mouse stops a waiting timer and
 * hides a shown card. The handlers share the timer, the last pointer position and the card.
 */
import { Extension } from "@tiptap/core";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { isCitationHref } from "@/client/core/links/citations";
import { canvasIdFromHref } from "@/client/core/links/link-address";
import { type CanvasApi, getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { CanvasPreviewCard, type CanvasPreviewCardProps } from "./canvas-preview-card";
import { LinkCard } from "./link-card";
import { writtenAddress } from "./link-meaning";
import { watchLinks } from "./watch-links";

/**
 * A pointer that crosses a link faster than this fetches nothing, since leaving clears the timer.
 */
const SHOW_DELAY_MS = 250;
/** From the pointer's tip to the card, so that its arrow covers nothing. */
const OFFSET_PX = { left: 16, below: 18, above: 12 };

/** Shows the beginning of a canvas when the pointer rests on a link to it. */
export const canvasLinkPreview = Extension.create({
  name: "canvasLinkPreview",
  addProseMirrorPlugins() {
    const { editor } = this;
    return [
      new Plugin({
        key: new PluginKey("canvasLinkPreview"),
        view({ dom }) {
          const card = new LinkCard<CanvasPreviewCardProps>(editor, {
            content: CanvasPreviewCard,
            className: "w-96 max-w-[calc(100vw-2rem)]",
          });
          const end = new AbortController();
          let showing: ReturnType<typeof setTimeout> | undefined;
          let pointer = { x: 0, y: 0 };
          // Uses the pointer as it is when called, not where it entered: at x 100 and y 200 it
          // answers left 84, below 218 and above 188.
          const anchor = () => ({
            left: pointer.x - OFFSET_PX.left,
            below: pointer.y + OFFSET_PX.below,
            above: pointer.y - OFFSET_PX.above,
          });
          const show = async (link: Element, canvasId: string, fetchPreview: FetchPreview) => {
            card.show(link, { state: "loading" }, anchor);
            // A failed fetch becomes null and still ends the loading state.
            const preview = await fetchPreview(canvasId).catch(() => null);
            // By now the pointer may rest on another link, or the editor be gone.
            if (card.link === link) card.update({ state: "loaded", preview });
          };
          watchLinks(
            dom,
            {
              enter(link, { clientX: x, clientY: y }) {
                const api = getEditorCanvasApi(editor);
                const canvasId = api && otherCanvas(writtenAddress(link) ?? "", api);
                const fetchPreview = api?.api.fetchCanvasPreview;
                if (!canvasId || !fetchPreview) return;
                pointer = { x, y };
                // The card already belongs to this link, so it is kept and nothing is fetched
                // again.
                if (card.link === link) return card.keep();
                showing = setTimeout(() => void show(link, canvasId, fetchPreview), SHOW_DELAY_MS);
              },
              leave(link, { relatedTarget }) {
                clearTimeout(showing);
                // Moving from the link into the card does not hide it, so its content stays within
                // reach.
                if (card.link === link && !card.contains(relatedTarget)) card.hideSoon();
              },
              wheel() {
                clearTimeout(showing);
                if (card.isVisible) card.hideSoon();
              },
            },
            end.signal,
          );
          const follow = ({ clientX: x, clientY: y }: MouseEvent) => {
            pointer = { x, y };
          };
          const hide = () => {
            // Without this, a press during the delay would be followed by the card all the same.
            clearTimeout(showing);
            card.hide();
          };
          dom.addEventListener("mousemove", follow, { signal: end.signal, passive: true });
          dom.addEventListener("mousedown", hide, { signal: end.signal });
          return {
            destroy() {
              // Takes away the listeners first, so that none can start a timer or reach the card
              // afterwards.
              end.abort();
              clearTimeout(showing);
              card.destroy();
            },
          };
        },
      }),
    ];
  },
});

type FetchPreview = NonNullable<CanvasApi["api"]["fetchCanvasPreview"]>;

/** The canvas that an address leads to, unless it is the one that the link stands in. */
function otherCanvas(address: string, { canvas, config }: CanvasApi): string | undefined {
  if (isCitationHref(address)) return undefined;
  const canvasId = canvasIdFromHref(address, config.webBaseUrl);
  // Where no canvas is known there is nothing to exclude, and each canvas address counts as
  // another one.
  return canvasId === canvas?.id ? undefined : canvasId;
}
