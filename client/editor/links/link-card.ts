/*
 * Keeps one floating React card beside a link and times how it comes and goes. The first show
 * creates the renderer, and later ones reuse it with new props. Pointer events on the card call
 * keep and hideSoon just as its owner does for the link, and both share a single timer. The owner
 * has to call destroy, since the element hangs on the body and not in the editor.
 */
import type { Editor } from "@tiptap/core";
import { ReactRenderer } from "@tiptap/react";
import type { FunctionComponent } from "react";
import { type CardAnchor, cardPlace } from "./card-place";

/**
 * Time for the pointer to cross from the link to the card, whose mouseenter then calls keep.
 */
const HIDE_DELAY_MS = 120;
/**
 * Matches duration-120 in LOOK. A shorter time would cut the fade off.
 */
const FADE_MS = 120;

/**
 * Hidden by visibility and not by display, so the card has a size that can be measured before it
 * is seen.
 */
const LOOK =
  "invisible fixed z-50 rounded-lg bg-popover p-3 text-foreground text-sm opacity-0 shadow-popover transition-opacity duration-120 ease-[ease]";

interface Options<Props> {
  readonly content: FunctionComponent<Props>;
  readonly className: string;
}

/** A card that tells more about a link, for as long as the pointer rests on either of them. Each editor has its own. */
export class LinkCard<Props extends object> {
  /** The link that the card tells of. */
  link: Element | null = null;
  isVisible = false;

  readonly #editor: Editor;
  readonly #options: Options<Props>;
  #renderer: ReactRenderer<unknown, Props> | undefined;
  /**
   * Set from show until hide. Without it keep and #place do nothing, so a hidden card doesn't come
   * back by itself.
   */
  #anchor: (() => CardAnchor) | undefined;
  #hiding: ReturnType<typeof setTimeout> | undefined;
  /**
   * Content may change its size after show, for instance when update brings other props, and the
   * card may then no longer fit below.
   */
  readonly #sizes = new ResizeObserver(() => this.#place());

  constructor(editor: Editor, options: Options<Props>) {
    this.#editor = editor;
    this.#options = options;
  }

  show(link: Element, props: Props, anchor: () => CardAnchor): void {
    this.link = link;
    this.#anchor = anchor;
    // Has to come after the anchor is set and before keep, which styles the renderer's element.
    this.#renderer ??= this.#create();
    this.#renderer.updateProps(props);
    this.keep();
    this.#place();
  }

  update(props: Props): void {
    this.#renderer?.updateProps(props);
  }

  contains(element: EventTarget | null): boolean {
    return element instanceof Node && this.#renderer?.element.contains(element) === true;
  }

  /** Brings back a card that was about to go. */
  keep(): void {
    // The timer may stand for the wait or for the fade; clearing it stops either.
    clearTimeout(this.#hiding);
    if (!this.#anchor) return;
    this.isVisible = true;
    this.#style({ visibility: "visible", opacity: "1" });
  }

  hideSoon(): void {
    clearTimeout(this.#hiding);
    // Hiding takes two steps: after 120 ms the card fades, and 120 ms later hide drops the anchor.
    // Until then keep can still bring it back.
    this.#hiding = setTimeout(() => {
      this.link = null;
      this.isVisible = false;
      this.#style({ opacity: "0" });
      this.#hiding = setTimeout(() => this.hide(), FADE_MS);
    }, HIDE_DELAY_MS);
  }

  hide(): void {
    clearTimeout(this.#hiding);
    this.link = null;
    this.isVisible = false;
    this.#anchor = undefined;
    this.#style({ visibility: "hidden", opacity: "0" });
  }

  destroy(): void {
    this.hide();
    this.#sizes.disconnect();
    this.#renderer?.element.remove();
    this.#renderer?.destroy();
    // An update that arrives later finds no renderer and does nothing.
    this.#renderer = undefined;
  }

  #create(): ReactRenderer<unknown, Props> {
    const { content, className } = this.#options;
    const renderer = new ReactRenderer<unknown, Props>(content, {
      editor: this.#editor,
      className: `${LOOK} ${className}`,
    });
    const { element } = renderer;
    element.addEventListener("mouseenter", () => this.keep());
    element.addEventListener("mouseleave", () => this.hideSoon());
    document.body.append(element);
    this.#sizes.observe(element);
    return renderer;
  }

  #place(): void {
    if (!this.#anchor || !this.#renderer) return;
    const { offsetWidth: width, offsetHeight: height } = this.#renderer.element;
    const { innerWidth, innerHeight } = window;
    // With below 700, above 676, a card 100 high and a window 768 high, 700 + 100 + 8 exceeds 768,
    // so the top is 676 - 100 = 576.
    const place = cardPlace(this.#anchor(), { width, height }, { width: innerWidth, height: innerHeight });
    this.#style({ left: `${place.left}px`, top: `${place.top}px` });
  }

  #style(style: Partial<CSSStyleDeclaration>): void {
    if (this.#renderer) Object.assign(this.#renderer.element.style, style);
  }
}
