/*
 * Draws the heading, the close button and the scrolling content of a usage popover. It holds no
 * open state itself: the button only calls onClose, and closeRef lets the frame focus that button
 * first.
 */
import type { ReactNode, Ref } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";

interface UsagePopoverPanelProps {
  readonly closeRef: Ref<HTMLButtonElement>;
  readonly onClose: () => void;
  readonly children: ReactNode;
}

/** The heading stays in place while what is below it scrolls. */
export function UsagePopoverPanel({ closeRef, onClose, children }: UsagePopoverPanelProps) {
  // Both parts must be direct children of a flex column with a limited height, otherwise min-h-0
  // can't make the content shrink and scroll.
  return (
    <>
      <header className="flex shrink-0 items-center justify-between py-2 pr-2 pl-3">
        <h2 className="font-medium text-sm">Credit usage</h2>
        <Button
          ref={closeRef}
          variant="ghost"
          size="iconXs"
          aria-label="Close usage"
          analyticsId="close-chat-usage-popover"
          analyticsCategory="chat-usage"
          onClick={onClose}
        >
          <Icon name="IconCrossSmall" size={14} />
        </Button>
      </header>
      <div className="min-h-0 overflow-y-auto overscroll-contain px-3 pb-3">{children}</div>
    </>
  );
}
