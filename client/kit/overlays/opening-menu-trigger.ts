import type { Dialog } from "@base-ui/react/dialog";
import { createContext, type RefObject, useContext, useRef } from "react";

type MenuTriggerRef = RefObject<HTMLElement | null>;
type FinalFocus = Dialog.Popup.Props["finalFocus"];

/**
 * The button of the menu from which the dialog around was opened. Its item is gone with the menu when the dialog
 * closes, so focus returns to the button.
 */
export const openingMenuTriggerContext = createContext<MenuTriggerRef>({ current: null });

/** The same for alert dialogs, which may stand inside a dialog. */
export const openingAlertMenuTriggerContext = createContext<MenuTriggerRef>({ current: null });

/** The button of the menu in which the element stands, if it stands in one. */
export function findOpeningMenuTrigger(element: Element | null | undefined): HTMLElement | null {
  const triggerId = element?.closest('[role="menu"]')?.getAttribute("aria-labelledby");
  return triggerId ? document.getElementById(triggerId) : null;
}

/** Remembers the menu's button each time a trigger opens the dialog. */
export function useOpeningMenuTrigger(): [MenuTriggerRef, (trigger: Element | undefined) => void] {
  const menuTrigger = useRef<HTMLElement>(null);
  const remember = (trigger: Element | undefined) => {
    menuTrigger.current = findOpeningMenuTrigger(trigger);
  };
  return [menuTrigger, remember];
}

/** Where focus goes when the dialog closes: as its caller says, to the menu's button, or to the trigger. */
export function useFinalFocus(context: typeof openingMenuTriggerContext, finalFocus: FinalFocus): FinalFocus {
  const menuTrigger = useContext(context);
  return finalFocus ?? (() => menuTrigger.current ?? true);
}
