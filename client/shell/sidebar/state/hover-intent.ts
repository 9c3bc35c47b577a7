/** Long enough that a pointer on its way elsewhere opens nothing. */
const OPEN_DELAY_MS = 120;
/** Long enough to cross the gap between trigger and panel. */
const CLOSE_DELAY_MS = 220;

const NESTED_POPUP =
  '[aria-haspopup][aria-expanded="true"], [data-slot="context-menu-trigger"][data-popup-open]';
const FOCUSABLE = 'a[href], button:enabled, [tabindex="0"]';
const OWN_ESCAPE = '[role="dialog"], [role="menu"], [role="listbox"]';

/** Holds what is open among panels of which only one may be. */
export interface OpenSlot {
  current: HoverIntent | undefined;
}

export type HoverIntent = ReturnType<typeof createHoverIntent>;

/** Decides from pointer and focus when a panel beside its trigger opens and closes. */
export function createHoverIntent(slot: OpenSlot) {
  const listeners = new Set<() => void>();
  let trigger: HTMLElement | null = null;
  let panel: HTMLElement | null = null;
  let isOpen = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let holds = noHolds();

  const setOpen = (open: boolean) => {
    if (isOpen === open) return;
    isOpen = open;
    for (const notify of listeners) notify();
  };

  const schedule = (action: () => void, delayMs: number) => {
    clearTimeout(timer);
    timer = setTimeout(action, delayMs);
  };

  const open = () => {
    if (slot.current !== intent) slot.current?.close(true);
    slot.current = intent;
    setOpen(true);
  };

  const close = (returnFocus = false) => {
    clearTimeout(timer);
    if (returnFocus && panel?.contains(document.activeElement)) trigger?.focus();
    holds = noHolds();
    if (slot.current === intent) slot.current = undefined;
    setOpen(false);
  };

  const hasNestedPopup = () => Boolean(panel?.querySelector(NESTED_POPUP));

  const closeSoon = () =>
    schedule(() => {
      const isHeld = holds.trigger || holds.panel || holds.focus || holds.press;
      if (!isHeld && !hasNestedPopup()) close();
    }, CLOSE_DELAY_MS);

  const takeFocus = () => {
    if (holds.wantsFocus) (panel?.querySelector<HTMLElement>(FOCUSABLE) ?? panel)?.focus();
    holds.wantsFocus = false;
  };

  const handleKeyDown = (event: KeyboardEvent) => {
    if (event.key !== "Escape" || event.isComposing || event.defaultPrevented || hasNestedPopup()) return;
    if (event.target instanceof Element && event.target.closest(OWN_ESCAPE)) return;
    event.preventDefault();
    close(true);
  };

  const releasePress = () => {
    holds.press = false;
    closeSoon();
  };

  const intent = {
    isOpen: () => isOpen,
    subscribe: (notify: () => void) => {
      listeners.add(notify);
      return () => void listeners.delete(notify);
    },
    setTrigger: (element: HTMLElement | null) => {
      trigger = element;
    },
    setPanel: (element: HTMLElement | null) => {
      panel = element;
    },
    close,
    enterTrigger: () => {
      holds.trigger = true;
      schedule(open, OPEN_DELAY_MS);
    },
    leaveTrigger: () => {
      holds.trigger = false;
      closeSoon();
    },
    /** Opens at once and moves the focus into the panel. */
    openWithFocus: () => {
      clearTimeout(timer);
      holds.wantsFocus = true;
      // A panel that is about to show can't take the focus yet.
      if (isOpen) takeFocus();
      else open();
    },
    enterPanel: () => {
      holds.panel = true;
      clearTimeout(timer);
    },
    leavePanel: () => {
      holds.panel = false;
      closeSoon();
    },
    pressPanel: () => {
      holds.press = true;
    },
    focusPanel: () => {
      holds.focus = true;
      clearTimeout(timer);
    },
    blurPanel: () => {
      holds.focus = false;
      closeSoon();
    },
    /** Listens to the page while the panel is shown. Answers what ends it. */
    watchPage: () => {
      takeFocus();
      // A menu that closes while the pointer is elsewhere leaves nothing to hold the panel open.
      const popups = new MutationObserver(closeSoon);
      if (panel) {
        popups.observe(panel, { subtree: true, attributeFilter: ["aria-expanded", "data-popup-open"] });
      }
      document.addEventListener("keydown", handleKeyDown, true);
      document.addEventListener("pointerup", releasePress);
      document.addEventListener("pointercancel", releasePress);
      return () => {
        popups.disconnect();
        document.removeEventListener("keydown", handleKeyDown, true);
        document.removeEventListener("pointerup", releasePress);
        document.removeEventListener("pointercancel", releasePress);
      };
    },
  };
  return intent;
}

/** What keeps a panel open, and whether it takes the focus once it is shown. */
function noHolds() {
  return { trigger: false, panel: false, focus: false, press: false, wantsFocus: false };
}
