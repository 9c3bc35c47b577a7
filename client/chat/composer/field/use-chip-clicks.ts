/*
 * Gives one click handler for the whole text, which finds the chip under the pointer, records the
 * click, offers it to the link interceptor and at last navigates by the router. Middle clicks and
 * clicks with a modifier key are never navigated here.
 */
import { useRouter } from "@tanstack/react-router";
import type { MouseEvent } from "react";
import { MIDDLE_BUTTON, PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { useLinkIntercept } from "@/client/kit/basics/link-intercept";
import { useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { linkChipAt } from "./chips";

/** Follows the links in a text that is being written: chips aren't views, so no link of the client's sees the click. */
export function useChipClicks(): (event: MouseEvent) => void {
  const router = useRouter({ warn: false });
  const intercept = useLinkIntercept();
  const recordClick = useAnalyticsClick({
    analyticsId: "open-composer-reference-link",
    analyticsCategory: "canvas-chat",
  });
  return (event) => {
    const { button, metaKey, ctrlKey, shiftKey, altKey } = event;
    const chip = linkChipAt(event.target);
    if (!chip || (button !== PRIMARY_BUTTON && button !== MIDDLE_BUTTON)) return;
    if (button === PRIMARY_BUTTON) recordClick(event);
    // Has to run before `defaultPrevented` is read below: an interceptor that prevents the default
    // thereby keeps the router from navigating too.
    intercept?.(event, chip.element);
    const isPlain = button === PRIMARY_BUTTON && !(metaKey || ctrlKey || shiftKey || altKey);
    if (event.defaultPrevented || !isPlain) return;
    event.preventDefault();
    void router?.navigate({ href: chip.path });
  };
}
