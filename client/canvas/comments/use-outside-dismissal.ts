import {
  type PointerEvent,
  type KeyboardEvent as ReactKeyboardEvent,
  useEffect,
  useEffectEvent,
  useRef,
} from "react";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";

interface Dismissal {
  readonly isOpen: boolean;
  readonly isSending: boolean;
  /** The text, in which a press on a marked passage opens that thread. */
  readonly text: HTMLElement | undefined;
  readonly onDismiss: (options: { readonly returnFocus: boolean }) => void;
}

/**
 * Closes the open thread with a press outside or Escape. Gives the handlers by which the popover tells of what happens in
 * it: presses in menus and dialogs that it opened are its own.
 */
export function useOutsideDismissal({ isOpen, isSending, text, onDismiss }: Dismissal) {
  const ownPress = useRef<Event>(undefined);
  const pressPointer = useEffectEvent((event: globalThis.PointerEvent) => {
    if (isSending || event.button !== PRIMARY_BUTTON || event === ownPress.current) return;
    const { target } = event;
    const isOnMark =
      target instanceof Element && text?.contains(target) && target.closest("[data-comment-thread]");
    if (!isOnMark) onDismiss({ returnFocus: false });
  });
  const pressKey = (event: KeyboardEvent) => {
    if (event.key !== "Escape" || event.defaultPrevented || event.isComposing || isSending) return;
    event.preventDefault();
    onDismiss({ returnFocus: true });
  };
  const pressKeyOutside = useEffectEvent(pressKey);

  useEffect(
    function dismissCommentThreadOnOutsideInteraction() {
      if (!isOpen) return undefined;
      const end = new AbortController();
      window.addEventListener("pointerdown", (event) => pressPointer(event), { signal: end.signal });
      window.addEventListener("keydown", (event) => pressKeyOutside(event), { signal: end.signal });
      return () => end.abort();
    },
    [isOpen],
  );

  return {
    onPointerDownCapture({ nativeEvent }: PointerEvent) {
      ownPress.current = nativeEvent;
    },
    /** Before the page makes Escape leave the field. */
    onKeyDown({ currentTarget, target, nativeEvent }: ReactKeyboardEvent) {
      if (target instanceof Node && currentTarget.contains(target)) pressKey(nativeEvent);
    },
  };
}
