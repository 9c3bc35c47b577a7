import { type ReactElement, type Ref, useEffect, useEffectEvent } from "react";
import type { ComposerAction } from "@/client/chat/composer/field/composer-action";
import { Popover, PopoverAnchor, PopoverContent } from "@/client/kit/overlays/popover";
import { actionKey } from "./action-key";
import { ComposerMenuItem } from "./composer-menu-item";
import { ComposerMenuSection, RESOURCES_LABEL, ResourceSearchHint } from "./composer-menu-section";
import type { ComposerTrigger } from "./detect-composer-trigger";
import { MENU_ID, menuOptionId } from "./menu-ids";

const BUTTON_SELECTOR = "[data-composer-add-menu-button]";

interface ComposerMenuPopoverProps {
  readonly isOpen: boolean;
  readonly isLoading: boolean;
  readonly actions: readonly ComposerAction[];
  readonly selectedIndex: number;
  readonly activeTrigger: ComposerTrigger | undefined;
  readonly showResourceSearchHint?: boolean;
  readonly onSelect: (action: ComposerAction) => void;
  readonly onOpen?: () => void;
  readonly onOutsidePress?: () => void;
  /** The box of the composer, above which the menu stands. */
  readonly children: ReactElement<{ ref?: Ref<Element> }>;
}

/** The entries above the composer. Only whoever opened the menu closes it. */
export function ComposerMenuPopover({
  isOpen,
  isLoading,
  actions,
  selectedIndex,
  activeTrigger,
  showResourceSearchHint = false,
  onSelect,
  onOpen,
  onOutsidePress,
  children,
}: ComposerMenuPopoverProps) {
  const isShown = isOpen && (actions.length > 0 || isLoading);
  const tellOpen = useEffectEvent(() => onOpen?.());
  useEffect(() => {
    if (isShown) tellOpen();
  }, [isShown]);

  const item = (action: ComposerAction) => {
    const index = actions.indexOf(action);
    return (
      <ComposerMenuItem
        key={actionKey(action)}
        id={menuOptionId(index)}
        isSelected={index === selectedIndex}
        {...{ action, activeTrigger, onSelect }}
      />
    );
  };
  const resources = actions.filter(({ type }) => type === "resource");
  const others = actions.filter(({ type }) => type !== "resource");
  return (
    <Popover
      open={isShown}
      onOpenChange={(_, { reason, event }) => {
        const isOnButton = event.target instanceof Element && event.target.closest(BUTTON_SELECTOR);
        if (reason === "outside-press" && !isOnButton) onOutsidePress?.();
      }}
    >
      <PopoverAnchor render={children} />
      <PopoverContent
        side="top"
        align="start"
        sideOffset={8}
        positionMethod="fixed"
        initialFocus={false}
        finalFocus={false}
        role="listbox"
        id={MENU_ID}
        aria-label={activeTrigger === "/" ? "Commands" : "Mentions"}
        // It has lost its entries by the time it closes.
        className="data-ending-style:hidden max-h-[min(320px,var(--available-height))] w-(--anchor-width) max-w-[calc(100vw-2rem)] overflow-y-auto p-1"
      >
        {actions.length === 0 && <div className="px-2 py-1.5 text-muted-foreground text-sm">Loading...</div>}
        {others.length > 0 && <ComposerMenuSection>{others.map(item)}</ComposerMenuSection>}
        {resources.length > 0 && (
          <ComposerMenuSection label={RESOURCES_LABEL}>{resources.map(item)}</ComposerMenuSection>
        )}
        {showResourceSearchHint && <ResourceSearchHint />}
      </PopoverContent>
    </Popover>
  );
}
