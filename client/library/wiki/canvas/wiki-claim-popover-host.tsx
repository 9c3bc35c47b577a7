/*
 * Listens on the document for events that open a claim's card, end a hover or close the card, and
 * keeps the open claim in one piece of state. A card opened by hovering closes shortly after the
 * pointer leaves; a click or focus inside keeps it. While it is open, the link's place is
 * followed, so the card moves with it and closes when the link leaves the window. Edits go to the
 * callback that came with the event and are merged into the shown claim as well.
 */
import { type ComponentProps, useEffect, useEffectEvent, useRef, useState } from "react";
import {
  type WikiClaimPopoverOpenDetail,
  wikiClaimHoverEnd,
  wikiClaimPopoverClose,
  wikiClaimPopoverOpen,
} from "@/client/editor/links/wiki-claim-events";
import { Popover, PopoverContent } from "@/client/kit/overlays/popover";
import { useLastShown } from "@/client/kit/overlays/use-last-shown";
import type { WikiClaimChanges } from "@/client/library/wiki/claims/wiki-claim-row";
import { parseWikiClaims } from "@/client/library/wiki/claims/wiki-claims";
import { followAnchor } from "./follow-anchor";
import { WikiClaimPopoverContent } from "./wiki-claim-popover-content";

/** Enough to reach the card from the link. */
const CLOSE_DELAY_MS = 200;
const GAP_PX = 6;

interface ShownClaim extends WikiClaimPopoverOpenDetail {
  /** Where the link stands in the window. */
  readonly rect: DOMRect;
}

/** Tells more about a claim beside the link to it, once a document's editor asks for that. */
export function WikiClaimPopoverHost() {
  const [open, setOpen] = useState<ShownClaim>();
  const card = useRef<HTMLDivElement>(null);
  // The one pending timer, kept in a ref because starting or stopping it needn't draw anything.
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Does nothing once the card is closed, so a late change can't bring it back.
  const change = (update: (claim: ShownClaim) => ShownClaim) => setOpen((claim) => claim && update(claim));
  const keepOpen = () => clearTimeout(closing.current);
  const close = () => {
    keepOpen();
    setOpen(undefined);
  };
  // Applies to cards opened by hovering only. After the delay it asks whether the pointer is over
  // the card, so the way from the link across the gap doesn't close it.
  const closeSoon = () => {
    if (open?.mode !== "hover") return;
    keepOpen();
    closing.current = setTimeout(() => {
      if (!card.current?.matches(":hover")) close();
    }, CLOSE_DELAY_MS);
  };

  const show = useEffectEvent(({ detail }: DocumentEventMap[typeof wikiClaimPopoverOpen]) => {
    // Without this, a timer started by leaving one link would close the card of the next one
    // entered within 200 ms.
    keepOpen();
    setOpen({ ...detail, rect: detail.anchorEl.getBoundingClientRect() });
  });
  const leaveLink = useEffectEvent(({ detail }: DocumentEventMap[typeof wikiClaimHoverEnd]) => {
    // Leaving a link whose claim is no longer the shown one must not close the card that replaced
    // it.
    if (detail.slug === open?.slug) closeSoon();
  });
  const end = useEffectEvent(close);
  // Registers the listeners once; the effect events still see the latest state, which plain
  // closures from the first render would not.
  useEffect(() => {
    const listeners = new AbortController();
    const { signal } = listeners;
    document.addEventListener(wikiClaimPopoverOpen, (event) => show(event), { signal });
    document.addEventListener(wikiClaimHoverEnd, (event) => leaveLink(event), { signal });
    document.addEventListener(wikiClaimPopoverClose, () => end(), { signal });
    return () => {
      listeners.abort();
      // Who comes back to the page's tab finds it without the card.
      end();
    };
  }, []);

  // The effect depends on the element, not on the whole state: each scroll stores a new rect, and
  // following would otherwise start over every time.
  const anchorEl = open?.anchorEl;
  useEffect(() => {
    if (!anchorEl) return undefined;
    // Handing back the same object when nothing has moved lets React skip the render.
    return followAnchor(anchorEl, {
      onMove: (rect) =>
        setOpen((claim) => (claim && !isSamePlace(claim.rect, rect) ? { ...claim, rect } : claim)),
      onGone: () => end(),
    });
  }, [anchorEl]);

  // While the card fades out it keeps what it said.
  const shown = useLastShown(open);
  // Nothing is drawn before the first claim, nor for one that parsing doesn't return.
  const [claim] = parseWikiClaims(shown && [shown.claim]);
  if (!shown || !claim) return null;
  const { slug, claimNumber, pointerX, rect } = shown;

  const dismiss: ComponentProps<typeof Popover>["onOpenChange"] = (isOpen, { event }) => {
    // A click on another link shows that one's claim.
    const isOnLink = event.target instanceof Element && event.target.closest("[data-wiki-claim]");
    if (!isOpen && !isOnLink) close();
  };
  // Tells the opener first, then merges the same fields here: a changed status replaces the old
  // one and leaves the text and note alone. The slug is compared in case another claim has been
  // opened since.
  const update = (changes: WikiClaimChanges) => {
    shown.onUpdateClaim(changes);
    change((current) =>
      current.slug === slug ? { ...current, claim: { ...current.claim, ...changes } } : current,
    );
  };
  // The anchor is a strip without width at pointerX, with the link's top and height. The card thus
  // opens at that point of the link and follows it up and down, but not sideways.
  return (
    <Popover open={open !== undefined} onOpenChange={dismiss}>
      <PopoverContent
        ref={card}
        anchor={{ getBoundingClientRect: () => new DOMRect(pointerX, rect.top, 0, rect.height) }}
        positionMethod="fixed"
        align="start"
        sideOffset={GAP_PX}
        initialFocus={false}
        aria-label={`Claim ${claimNumber}`}
        onMouseLeave={closeSoon}
        onFocus={() => {
          // Ends a timer already running; the change of mode only keeps new ones from starting.
          keepOpen();
          // Who writes a note there isn't interrupted by where the pointer goes.
          change((current) => ({ ...current, mode: "click" }));
        }}
        onBlur={({ relatedTarget }) => {
          // Behind its last control, and before its first, the text goes on.
          if (!relatedTarget?.hasAttribute("data-base-ui-focus-guard")) return;
          // Closing doesn't touch this render's anchorEl, so focus can still go back to the text
          // around the link, without scrolling it.
          close();
          anchorEl?.closest<HTMLElement>("[contenteditable]")?.focus({ preventScroll: true });
        }}
        className="max-h-(--available-height) w-80 overflow-y-auto px-3 py-2"
      >
        <WikiClaimPopoverContent
          claim={claim}
          claimNumber={claimNumber}
          canEdit={shown.canEdit}
          currentCanvasId={shown.currentCanvasId}
          onShowInPanel={() => {
            shown.onShowInPanel();
            close();
          }}
          onUpdateClaim={update}
        />
      </PopoverContent>
    </Popover>
  );
}

/**
 * Each measurement makes a new DOMRect, so comparing the objects themselves would never find them
 * equal.
 */
function isSamePlace(one: DOMRect, other: DOMRect): boolean {
  return (
    one.top === other.top &&
    one.left === other.left &&
    one.width === other.width &&
    one.height === other.height
  );
}
