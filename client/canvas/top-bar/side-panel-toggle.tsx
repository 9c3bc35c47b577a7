/*
 * Offers one action, opening or closing the side panel, through a button and a keyboard shortcut.
 * The layout mode passed in decides which of the two callbacks is current, and icon, colour and
 * analytics id follow the same decision. Nothing is stored here, so the parent must change the
 * mode for the button to flip.
 */
import type { LayoutMode } from "@/client/canvas/page/layout-mode";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface SidePanelToggleProps {
  /** Whether something in the closed panel changed since it was last seen. */
  readonly hasUnviewedContent: boolean;
  readonly layoutMode: LayoutMode;
  readonly onClosePanel: () => void;
  readonly onOpenPanel: () => void;
}

/** Opens and closes the panel beside a canvas's chat. */
export function SidePanelToggle({
  hasUnviewedContent,
  layoutMode,
  onClosePanel,
  onOpenPanel,
}: SidePanelToggleProps) {
  // Every mode but "chat-only" counts as open, so a new mode would be treated as open too.
  const isOpen = layoutMode !== "chat-only";
  const toggle = isOpen ? onClosePanel : onOpenPanel;
  // Built from the same callback that the button uses, so key and click can't disagree. The
  // tooltip receives this binding as well.
  const shortcut = getShortcutBinding("canvasPanel", toggle);
  useKeyboardShortcuts(shortcut);
  return (
    <Tooltip content="Toggle side panel" keyboardBinding={shortcut}>
      <Button
        variant="ghost"
        size="iconCompact"
        aria-label="Toggle side panel"
        aria-expanded={isOpen}
        analyticsId={isOpen ? "close-canvas-panel" : "open-canvas-panel"}
        analyticsCategory="canvas"
        className={cn("relative", isOpen ? "bg-accent" : "text-icon-stroke")}
        onClick={toggle}
      >
        <Icon name={isOpen ? "IconSidebarSimpleRightWide" : "IconSidebarHiddenRightWide"} />
        {hasUnviewedContent && !isOpen && (
          <span className="absolute top-1 right-1 size-1.5 rounded-full bg-primary ring-2 ring-background" />
        )}
      </Button>
    </Tooltip>
  );
}
