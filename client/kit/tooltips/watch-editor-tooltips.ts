import { TOOLTIP_DELAY_MS, TOOLTIP_TIMEOUT_MS } from "./timing";

/** Long enough to move the pointer from an element onto its tooltip. */
const HIDE_DELAY_MS = 100;

const SIDES = ["top", "bottom", "left", "right"] as const;
const ALIGNMENTS = ["start", "center", "end"] as const;

export interface EditorTooltip {
  readonly text: string;
  /** Where the element stood in the window when its tooltip was shown. */
  readonly rect: DOMRect;
  readonly side: (typeof SIDES)[number];
  readonly align: (typeof ALIGNMENTS)[number];
  /** The name of a shortcut that does the same. */
  readonly shortcut: string | undefined;
}

export interface EditorTooltipWatch {
  /** The pointer came onto the tooltip's text. */
  keep(): void;
  /** The pointer left the tooltip's text. */
  leave(): void;
  end(): void;
}

/** Follows the pointer over the page and tells which element's `data-editor-tooltip` to show, or null for none. */
export function watchEditorTooltips(show: (tooltip: EditorTooltip | null) => void): EditorTooltipWatch {
  let shownFor: Element | null = null;
  let closedAt = 0;
  let showTimer = 0;
  let hideTimer = 0;

  const cancelTimers = () => {
    clearTimeout(showTimer);
    clearTimeout(hideTimer);
  };
  const hide = () => {
    if (!shownFor) return;
    shownFor = null;
    closedAt = Date.now();
    show(null);
  };
  const hideSoon = () => {
    cancelTimers();
    hideTimer = window.setTimeout(hide, HIDE_DELAY_MS);
  };

  const enter = (event: Event) => {
    const element = tooltipElement(event);
    const text = element?.dataset.editorTooltip;
    if (!element || !text) {
      // No pointer leaves an element that was taken out of the page.
      if (shownFor && !shownFor.isConnected) hide();
      return;
    }
    cancelTimers();
    const tooltip: EditorTooltip = {
      text,
      rect: element.getBoundingClientRect(),
      side: oneOf(SIDES, element.dataset.editorTooltipSide) ?? "top",
      align: oneOf(ALIGNMENTS, element.dataset.editorTooltipAlign) ?? "center",
      shortcut: element.dataset.editorTooltipShortcut,
    };
    const open = () => {
      shownFor = element;
      show(tooltip);
    };
    if (shownFor || Date.now() - closedAt < TOOLTIP_TIMEOUT_MS) open();
    else showTimer = window.setTimeout(open, TOOLTIP_DELAY_MS);
  };
  const leave = (event: Event) => {
    if (tooltipElement(event)) hideSoon();
  };

  /** What is pressed does something, after which it may be called otherwise. */
  const press = (event: Event) => {
    if (!tooltipElement(event)) return;
    cancelTimers();
    hide();
  };

  // These events don't bubble; capturing on the document still sees them for every element.
  document.addEventListener("pointerenter", enter, true);
  document.addEventListener("pointerleave", leave, true);
  document.addEventListener("pointerdown", press, true);
  return {
    keep: () => clearTimeout(hideTimer),
    leave: hideSoon,
    end() {
      cancelTimers();
      document.removeEventListener("pointerenter", enter, true);
      document.removeEventListener("pointerleave", leave, true);
      document.removeEventListener("pointerdown", press, true);
    },
  };
}

function tooltipElement({ target }: Event): HTMLElement | null {
  return target instanceof Element ? target.closest<HTMLElement>("[data-editor-tooltip]") : null;
}

function oneOf<Value extends string>(values: readonly Value[], value: string | undefined): Value | undefined {
  return values.find((known) => known === value);
}
