import type { Dialog } from "@base-ui/react/dialog";
import { createContext, type FocusEvent, type RefObject, useContext, useLayoutEffect, useRef } from "react";

export type FindOpener = () => HTMLElement | null;
type FinalFocus = Dialog.Popup.Props["finalFocus"];

const findNothing: FindOpener = () => null;

/** Finds what opened the dialog around, to which the focus returns. */
export const dialogOpenerContext = createContext<RefObject<FindOpener>>({ current: findNothing });

/** The same for alert dialogs, which may stand inside a dialog. */
export const alertOpenerContext = createContext<RefObject<FindOpener>>({ current: findNothing });

/** Leads back to what has the focus when something opens; from an entry of a menu that closes, to what opened that. */
export function findWayBack(element: Element | null | undefined): FindOpener {
  const [entry, opener] = [wayBackTo(element), wayBackTo(outsideMenus(element))];
  return () => {
    const found = entry();
    return found?.checkVisibility() ? found : opener();
  };
}

/** Remembers what had the focus, or the trigger, each time the dialog opens. */
export function useDialogOpener(isOpen: boolean | undefined) {
  const findOpener = useRef(findNothing);
  const remember = (opener: Element | null | undefined) => {
    findOpener.current = wayBackTo(outsideMenus(opener));
  };
  // The dialog's own fields come a moment later.
  useLayoutEffect(() => {
    if (isOpen) findOpener.current = wayBackTo(outsideMenus(document.activeElement));
  }, [isOpen]);
  return [findOpener, remember] as const;
}

/** Where focus goes when the dialog closes: as its caller says, or to what opened it. */
export function useFinalFocus(context: typeof dialogOpenerContext, finalFocus: FinalFocus): FinalFocus {
  const findOpener = useContext(context);
  return finalFocus ?? (() => findOpener.current() ?? true);
}

/** By menus without a button of their own. */
const menuOpeners = new WeakMap<Element, Element>();

/** For the focus events of a menu that opens from a region: remembers what had the focus there. */
export function rememberMenuOpener({ currentTarget, relatedTarget }: FocusEvent): void {
  if (relatedTarget && !relatedTarget.closest('[role="menu"]')) menuOpeners.set(currentTarget, relatedTarget);
}

/** The items of a menu are gone with it when the dialog closes: what opened the menu stays. */
function outsideMenus(element: Element | null | undefined): Element | null | undefined {
  const menu = element?.closest('[role="menu"]');
  if (!menu) return element;
  const button = document.getElementById(menu.getAttribute("aria-labelledby") ?? "");
  return outsideMenus(button ?? menuOpeners.get(menu));
}

/** What changes behind a dialog may be drawn anew, and its buttons with it: one of the same name takes their place. */
function wayBackTo(element: Element | null | undefined): FindOpener {
  if (!(element instanceof HTMLElement) || element === document.body) return findNothing;
  const parents: Element[] = [];
  for (let parent = element.parentElement; parent; parent = parent.parentElement) parents.push(parent);
  const name = nameOf(element);
  const { pathname } = window.location;
  return () => {
    if (element.isConnected) return element;
    const rest = parents.find((parent) => parent.isConnected);
    if (!name || !rest || rest === document.body || window.location.pathname !== pathname) return null;
    const alike = [...rest.querySelectorAll<HTMLElement>(element.localName)].filter(
      (other) => nameOf(other) === name,
    );
    return alike.length === 1 ? (alike[0] ?? null) : null;
  };
}

function nameOf(element: Element): string | null {
  return element.getAttribute("aria-label") ?? element.textContent;
}
