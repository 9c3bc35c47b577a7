import type { Popover } from "@base-ui/react/popover";
import { type Ref, useRef } from "react";
import { isFocusFree } from "@/client/core/ui/focus-after-wait";
import { mergeRefs } from "@/client/kit/merge-refs";

type FinalFocus = Popover.Popup.Props["finalFocus"];
type FindPlace = Extract<FinalFocus, (...closing: never) => unknown>;

interface PopupFocus {
  readonly ref?: Ref<HTMLDivElement> | undefined;
  readonly finalFocus?: FinalFocus;
}

/**
 * These two properties of a popup, so that it gives the focus back only to those who haven't gone on elsewhere while it
 * faded away. The headless parts see to that themselves unless they are told a place.
 */
export function usePopupFocus({ ref, finalFocus }: PopupFocus) {
  const popup = useRef<HTMLDivElement>(null);
  const findPlace: FindPlace = (closedBy) => {
    // What was opened from the popup stands beside it there.
    const closing = popup.current?.closest("[data-base-ui-portal]");
    if (!isFocusFree(closing)) return false;
    if (typeof finalFocus === "function") return finalFocus(closedBy);
    return typeof finalFocus === "object" ? finalFocus.current : finalFocus;
  };
  const isPlaceGiven = typeof finalFocus === "function" || typeof finalFocus === "object";
  return { ref: mergeRefs(popup, ref), finalFocus: isPlaceGiven ? findPlace : finalFocus };
}
