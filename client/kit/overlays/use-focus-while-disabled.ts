import { type RefObject, useLayoutEffect, useRef } from "react";

/**
 * Keeps the keyboard in the dialog while the button that was pressed is disabled: browsers take the focus from such a
 * button and leave it nowhere. It returns when the button can be pressed again, unless it has gone on.
 */
export function useFocusWhileDisabled(button: RefObject<HTMLElement | null>, isDisabled: boolean): void {
  const waitingDialog = useRef<HTMLElement>(null);

  useLayoutEffect(() => {
    const pressed = button.current;
    if (isDisabled) {
      if (!pressed || document.activeElement !== pressed) return;
      waitingDialog.current = pressed.closest<HTMLElement>("[role=alertdialog]");
      waitingDialog.current?.focus();
    } else {
      if (waitingDialog.current && document.activeElement === waitingDialog.current) pressed?.focus();
      waitingDialog.current = null;
    }
  }, [button, isDisabled]);
}
