import type { ComponentProps, ReactNode } from "react";
import type { PanelItem, PanelTabId } from "@/client/canvas/tabs/panel-item";
import { panelTabButtonId } from "@/client/canvas/tabs/panel-tab-ids";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";

interface LibraryItemControlProps
  extends Pick<ComponentProps<"button">, "aria-current" | "aria-describedby" | "aria-description"> {
  readonly item: PanelItem;
  readonly onSelect: (id: PanelTabId) => void;
  readonly className?: string;
  readonly children: ReactNode;
}

/** Opens an item of the library: in the panel, or at its own address when that lies outside. */
export function LibraryItemControl({
  item: { id, kind, externalUrl },
  onSelect,
  className,
  children,
  ...props
}: LibraryItemControlProps) {
  const classes = cn("text-left focus-visible:outline-2 focus-visible:outline-primary", className);
  if (externalUrl) {
    return (
      <ExternalLink
        {...(props as ComponentProps<"a">)}
        unstyled
        href={externalUrl}
        analyticsId="open-library-external-reference"
        analyticsCategory="canvas-library"
        className={classes}
      >
        {children}
      </ExternalLink>
    );
  }
  return (
    <Button
      {...props}
      variant="base"
      size="fitContent"
      analyticsId={`open-library-item-${kind}`}
      analyticsCategory="canvas-library"
      onClick={() => {
        onSelect(id);
        requestAnimationFrame(() => keepFocus(id));
      }}
      className={cn("justify-start gap-0 whitespace-normal active:translate-none active:scale-none", classes)}
    >
      {children}
    </Button>
  );
}

/**
 * Moves the focus to the tab that an item has opened: it takes the library's place, and the focus would be lost with
 * it.
 */
function keepFocus(openedTab: PanelTabId): void {
  const { activeElement, body } = document;
  if (activeElement !== body && activeElement?.checkVisibility()) return;
  document.getElementById(panelTabButtonId(openedTab))?.focus({ preventScroll: true });
}
