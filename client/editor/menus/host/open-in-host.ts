import type { Editor } from "@tiptap/core";
import { ReactRenderer } from "@tiptap/react";
import type { FunctionComponent } from "react";
import { isFocusFree } from "@/client/core/ui/focus-after-wait";
import type { FloatingMenuHost } from "./floating-menu-host";

/** The press or click that opened a menu is still on its way then. */
const OUTSIDE_DELAY_MS = 5;

interface HostedMenuOptions<Props> {
  readonly editor: Editor;
  readonly host: FloatingMenuHost;
  readonly content: FunctionComponent<Props>;
  readonly props: Props;
  readonly anchor: () => DOMRect;
  /** The event outside the menu that closes it. */
  readonly closesOn: "click" | "mousedown";
  readonly closesOnScroll?: boolean;
  /** Hears whether the keys are free to go elsewhere: a click that closes the menu may have led them away. */
  readonly onClose?: (isFocusFree: boolean) => void;
}

export interface HostedMenu<Props> {
  readonly update: (props: Partial<Props>) => void;
  /** Does nothing once it is closed: another menu may stand in the same place by then. */
  readonly close: () => void;
}

/**
 * A list that a control of the menu opens floats beside the menu. While it is open, a press anywhere else closes it alone
 * and lands on the page itself.
 */
function isInOwnPopup(target: Element, editor: Editor): boolean {
  if (target === document.documentElement) return true;
  const popup = target.closest("[data-side][data-align]");
  return popup !== null && !popup.contains(editor.view.dom);
}

/** Opens a menu for a part of a document. It goes with its editor. */
export function openInHost<Props extends object>({
  editor,
  host,
  content,
  props,
  anchor,
  closesOn,
  closesOnScroll = false,
  onClose,
}: HostedMenuOptions<Props>): HostedMenu<Props> {
  const end = new AbortController();
  const options = { signal: end.signal, capture: true };
  const view = new ReactRenderer<unknown, Props>(content, { editor, props });
  const isInside = ({ target }: Event) =>
    target instanceof Element && (host.element.contains(target) || isInOwnPopup(target, editor));

  const close = () => {
    if (end.signal.aborted) return;
    end.abort();
    editor.off("destroy", close);
    const isFree = isFocusFree(host.element);
    host.hide();
    view.element.remove();
    view.destroy();
    if (isFree && !editor.isDestroyed) editor.view.focus();
    onClose?.(isFree);
  };
  const closeFromOutside = (event: Event) => {
    if (!isInside(event)) close();
  };

  host.setProps({ getReferenceClientRect: anchor, content: view.element });
  host.show();
  editor.on("destroy", close);
  document.addEventListener(
    "scroll",
    (event) => {
      if (isInside(event)) return;
      if (closesOnScroll) close();
      else host.maybeUpdatePosition();
    },
    options,
  );
  setTimeout(() => document.addEventListener(closesOn, closeFromOutside, options), OUTSIDE_DELAY_MS);

  return { update: (changes) => view.updateProps(changes), close };
}
