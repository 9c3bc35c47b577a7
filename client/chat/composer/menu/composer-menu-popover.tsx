import {
  createContext,
  type MouseEvent,
  type ReactElement,
  type Ref,
  use,
  useEffect,
  useEffectEvent,
  useRef,
} from "react";
import type { ComposerAction } from "@/client/chat/composer/field/composer-action";
import { Popover, PopoverAnchor, PopoverContent } from "@/client/kit/overlays/popover";
import { actionKey } from "./action-key";
import { ComposerMenuItem, forgetSeenPictures } from "./composer-menu-item";
import { ComposerMenuSection, RESOURCES_LABEL, ResourceSearchHint } from "./composer-menu-section";
import type { ComposerTrigger } from "./detect-composer-trigger";
import { MENU_ID, menuOptionId } from "./menu-ids";

const BUTTON_SELECTOR = "[data-composer-add-menu-button]";
/** As many rows as the menu shows without scrolling. */
const VISIBLE_ROWS = 10;

interface ComposerMenuEntries {
  /** The next key is about to come: what can't be seen yet is drawn after it. */
  readonly isTyping?: boolean;
  readonly actions: readonly ComposerAction[];
  readonly selectedIndex: number;
  readonly activeTrigger: ComposerTrigger | undefined;
  readonly showResourceSearchHint?: boolean;
  readonly onSelect: (action: ComposerAction) => void;
}

/** Hands the entries past the popover, which would cost more than they do if it were drawn again with every key. */
const EntriesContext = createContext<ComposerMenuEntries>({
  actions: [],
  selectedIndex: 0,
  activeTrigger: undefined,
  onSelect: () => {},
});

interface ComposerMenuPopoverProps extends ComposerMenuEntries {
  readonly isOpen: boolean;
  readonly isLoading: boolean;
  readonly onOpen?: () => void;
  readonly onOutsidePress?: () => void;
  /** The box of the composer, above which the menu stands. */
  readonly children: ReactElement<{ ref?: Ref<Element> }>;
}

/** The entries above the composer. Only whoever opened the menu closes it. */
export function ComposerMenuPopover({
  isOpen,
  isLoading,
  isTyping = false,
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

  const entries = { isTyping, actions, selectedIndex, activeTrigger, showResourceSearchHint, onSelect };
  return (
    <EntriesContext value={entries}>
      <Popover
        open={isShown}
        onOpenChange={(_, { reason, event }) => {
          const isOnButton = event.target instanceof Element && event.target.closest(BUTTON_SELECTOR);
          if (reason === "outside-press" && !isOnButton) onOutsidePress?.();
        }}
      >
        <PopoverAnchor render={children} />
        <PopoverContent
          unstyled
          side="top"
          align="start"
          sideOffset={8}
          positionMethod="fixed"
          initialFocus={false}
          finalFocus={false}
          role="presentation"
          // Its height stays while the list's changes with every key: placing it anew costs more than the key itself.
          // It has lost its entries by the time it closes.
          className="pointer-events-none flex h-[min(320px,var(--available-height,320px))] w-(--anchor-width) max-w-[calc(100vw-2rem)] flex-col justify-end outline-none data-ending-style:hidden data-[side=bottom]:justify-start"
        >
          <ComposerMenuList />
        </PopoverContent>
      </Popover>
    </EntriesContext>
  );
}

function ComposerMenuList() {
  const { isTyping, actions, selectedIndex, activeTrigger, showResourceSearchHint, onSelect } =
    use(EntriesContext);
  useEffect(() => forgetSeenPictures, []);
  const isScrolled = useRef(false);
  const selected = actions[selectedIndex];
  const selectedKey = selected && actionKey(selected);
  const showSelected = useEffectEvent(() => {
    // The first one can be seen already. Scrolling has the whole page laid out, which costs more than the key.
    if (selectedIndex === 0 && !isScrolled.current) return;
    document.getElementById(menuOptionId(selectedIndex))?.scrollIntoView({ block: "nearest" });
  });
  useEffect(() => {
    if (selectedKey) showSelected();
  }, [selectedKey]);

  const item = (action: ComposerAction) => {
    const index = actions.indexOf(action);
    return (
      <ComposerMenuItem
        // A row stays and shows another entry: new ones with every key cost more than all else.
        key={index}
        id={menuOptionId(index)}
        isSelected={index === selectedIndex}
        {...{ action, activeTrigger }}
      />
    );
  };
  const select = ({ target }: MouseEvent) => {
    const option = target instanceof Element && target.closest("[role=option]");
    const action = actions.find((_, index) => option && option.id === menuOptionId(index));
    if (action) onSelect(action);
  };
  const drawn = isTyping && selectedIndex < VISIBLE_ROWS ? actions.slice(0, VISIBLE_ROWS) : actions;
  const resources = drawn.filter(({ type }) => type === "resource");
  const others = drawn.filter(({ type }) => type !== "resource");
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keys go to the input.
    <div
      role="listbox"
      id={MENU_ID}
      tabIndex={-1}
      aria-label={activeTrigger === "/" ? "Commands" : "Mentions"}
      // The input keeps the focus, also while somebody points at the list.
      onMouseDown={(event) => event.preventDefault()}
      onClick={select}
      onScroll={({ currentTarget }) => {
        isScrolled.current = currentTarget.scrollTop > 0;
      }}
      className="pointer-events-auto max-h-full overflow-y-auto rounded-lg bg-popover p-1 text-foreground text-sm shadow-popover"
    >
      {actions.length === 0 && <div className="px-2 py-1.5 text-muted-foreground text-sm">Loading...</div>}
      {others.length > 0 && <ComposerMenuSection>{others.map(item)}</ComposerMenuSection>}
      {resources.length > 0 && (
        <ComposerMenuSection label={RESOURCES_LABEL}>{resources.map(item)}</ComposerMenuSection>
      )}
      {showResourceSearchHint && <ResourceSearchHint />}
    </div>
  );
}
