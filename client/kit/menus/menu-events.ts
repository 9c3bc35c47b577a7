import type { BaseUIEvent } from "@base-ui/react/types";
import type { KeyboardEvent, SyntheticEvent } from "react";

type KeyDownHandler = (event: BaseUIEvent<KeyboardEvent<HTMLDivElement>>) => void;

/**
 * The key handler of every menu popup. A dialog or field that a menu item opened belongs to the menu in the view
 * tree, so its key presses arrive here too; they must not move the menu's highlight or close it.
 */
export function guardMenuKeyDown(onKeyDown: KeyDownHandler | undefined): KeyDownHandler {
  return (event) => {
    onKeyDown?.(event);
    const isFromElsewhere = event.target instanceof Element && !event.target.closest('[role="menu"]');
    if (isFromElsewhere) event.preventBaseUIHandler();
  };
}

/** Runs the handlers in order and tells whether any of them prevented the event's default. */
export function runHandlersTrackingPrevent<E extends Pick<SyntheticEvent, "preventDefault">>(
  event: E,
  handlers: readonly (((event: E) => void) | undefined)[],
): boolean {
  const preventDefault = event.preventDefault;
  let isPrevented = false;
  event.preventDefault = () => {
    isPrevented = true;
    preventDefault.call(event);
  };
  try {
    for (const handler of handlers) handler?.(event);
  } finally {
    event.preventDefault = preventDefault;
  }
  return isPrevented;
}

/**
 * What a menu item takes over from its caller. A dialog's trigger drawn as an item hands it a button's role and place
 * in the tab order, with which the keyboard would no longer reach it; the menu's own hold.
 */
export function menuItemProps<Props extends object>(props: Props): Omit<Props, "role" | "tabIndex"> {
  const { role, tabIndex, ...rest } = props as Props & { role?: unknown; tabIndex?: unknown };
  return rest;
}
