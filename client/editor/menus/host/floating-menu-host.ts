/*
 * Keeps one fixed element at the end of the page's body and shows it beside an anchor that the
 * caller describes by a function. Content and anchor are set first, then showing starts the
 * position updates and hiding ends them. Listeners around the element keep its focus and scroll
 * events from the rest of the page until it is destroyed.
 */
import { autoUpdate, computePosition, flip, offset, shift } from "@floating-ui/dom";

const GAP_PX = 4;
const EDGE_PX = 8;
/**
 * The order matters: the gap is added first, then flip and shift correct the place with the gap
 * included. An anchor ending at 100 puts the menu at 104, if there is room.
 */
const PLACEMENT = {
  strategy: "fixed",
  placement: "bottom-start",
  middleware: [
    offset(GAP_PX),
    flip({ padding: EDGE_PX, crossAxis: "alignment", fallbackAxisSideDirection: "start" }),
    shift({ padding: EDGE_PX }),
  ],
} as const;

/**
 * Hidden by visibility and not by display, so the element keeps a size that can be measured.
 */
const STYLE: Partial<CSSStyleDeclaration> = {
  position: "fixed",
  top: "0",
  left: "0",
  width: "max-content",
  maxWidth: "24rem",
  zIndex: "60",
  pointerEvents: "auto",
  visibility: "hidden",
  opacity: "0",
  transition: "opacity 0.2s ease-in-out",
};

interface HostProps {
  readonly getReferenceClientRect?: () => DOMRect;
  readonly content?: Element;
}

/** The place on the page where one kind of menu opens beside its part of a document. It stays for the page's lifetime. */
export class FloatingMenuHost {
  readonly element = document.createElement("div");
  #isShown = false;
  #getReferenceClientRect: (() => DOMRect) | undefined;
  #endUpdates: (() => void) | undefined;
  readonly #end = new AbortController();

  constructor(className: string) {
    this.element.className = className;
    Object.assign(this.element.style, STYLE);
    document.body.append(this.element);
    this.#setupDialogCompat();
  }

  get state(): { readonly isShown: boolean } {
    return { isShown: this.#isShown };
  }

  setProps({ getReferenceClientRect, content }: HostProps): void {
    // What isn't given stays as it was, so the content can change without a new anchor.
    if (getReferenceClientRect) this.#getReferenceClientRect = getReferenceClientRect;
    if (content) this.element.replaceChildren(content);
    this.maybeUpdatePosition();
  }

  show(): void {
    this.#isShown = true;
    // A dialog around the document turns off everything outside of it.
    this.element.removeAttribute("inert");
    this.element.removeAttribute("aria-hidden");
    Object.assign(this.element.style, { visibility: "visible", opacity: "1" });
    if (!this.#getReferenceClientRect) return;
    // Ends the updates of an earlier call, which would otherwise go on beside the new ones.
    this.#endUpdates?.();
    this.#endUpdates = autoUpdate(this.#reference, this.element, () => this.updatePosition());
  }

  hide(): void {
    this.#isShown = false;
    Object.assign(this.element.style, { visibility: "hidden", opacity: "0" });
    this.#endUpdates?.();
    this.#endUpdates = undefined;
  }

  maybeUpdatePosition(): void {
    if (this.#isShown) this.updatePosition();
  }

  updatePosition(): void {
    if (!this.#getReferenceClientRect) return;
    // The place is found asynchronously and written when it is ready. The list of middleware is
    // copied because the constant is read-only.
    void computePosition(this.#reference, this.element, {
      ...PLACEMENT,
      middleware: [...PLACEMENT.middleware],
    }).then(({ x, y }) => Object.assign(this.element.style, { left: `${x}px`, top: `${y}px` }));
  }

  destroy(): void {
    this.hide();
    this.#end.abort();
    this.element.remove();
  }

  /**
   * Asks for the anchor anew at each measurement, so a changed one counts without restarting the
   * updates. It names no element, so autoUpdate can't watch the scrolling around the anchor;
   * openInHost asks for an update on scroll instead.
   */
  readonly #reference = {
    getBoundingClientRect: () => this.#getReferenceClientRect?.() ?? new DOMRect(),
  };

  /** A dialog around the document keeps focus and scrolling to itself, and would take them from the menu. */
  #setupDialogCompat(): void {
    const { signal } = this.#end;
    const keep = (event: Event) => event.stopPropagation();
    this.element.addEventListener("wheel", keep, { signal, passive: true });
    this.element.addEventListener("touchmove", keep, { signal, passive: true });
    const isInside = (target: EventTarget | null) => target instanceof Node && this.element.contains(target);
    // The menu's own views hear of the focus in it, and nothing around them does.
    const keepInside = (event: FocusEvent) => {
      if (event.type === "focusin" || isInside(event.relatedTarget)) event.stopPropagation();
    };
    this.element.addEventListener("focusin", keepInside, { signal });
    this.element.addEventListener("focusout", keepInside, { signal });
    // Covers the other side of the move: focus leaving something outside for the menu. Capturing
    // on the document stops the event before it reaches the element that loses focus, so nothing
    // there learns of it.
    const keepArrival = (event: FocusEvent) => {
      const arrives = isInside(event.relatedTarget) && !isInside(event.target);
      if (this.#isShown && arrives) event.stopImmediatePropagation();
    };
    document.addEventListener("focusout", keepArrival, { signal, capture: true });
  }
}
