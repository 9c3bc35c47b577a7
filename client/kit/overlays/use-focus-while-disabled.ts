import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from "react";
import { useFocusUntilDisabled } from "@/client/kit/focus-until-disabled";

/**
 * Keeps the keyboard in the dialog while the button that was pressed is disabled: browsers take the focus from such a
 * button and leave it nowhere. It returns when the button can be pressed again, unless it has gone on.
 */
export function useFocusWhileDisabled(button: RefObject<HTMLElement | null>, isDisabled: boolean): void {
  const waitingDialog = useRef<HTMLElement>(null);
  const hadFocus = useEffectEvent(useFocusUntilDisabled(button));

  useLayoutEffect(() => {
    const pressed = button.current;
    if (isDisabled) {
      if (!hadFocus()) return;
      waitingDialog.current = pressed?.closest<HTMLElement>("[role=alertdialog]") ?? null;
      waitingDialog.current?.focus();
    } else {
      if (waitingDialog.current && document.activeElement === waitingDialog.current) pressed?.focus();
      waitingDialog.current = null;
    }
  }, [button, isDisabled]);
}
