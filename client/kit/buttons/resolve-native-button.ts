import { isValidElement, type JSXElementConstructor } from "react";
import { Button } from "./button";

const MENU_ITEM_ROLES: Record<string, "menuitem" | "menuitemcheckbox" | "menuitemradio"> = {
  DropdownMenuItem: "menuitem",
  DropdownMenuCheckboxItem: "menuitemcheckbox",
  DropdownMenuRadioItem: "menuitemradio",
  ContextMenuItem: "menuitem",
  ContextMenuCheckboxItem: "menuitemcheckbox",
  ContextMenuRadioItem: "menuitemradio",
};

/**
 * Tells a trigger whether the element it renders ends up as a native `button`. Undefined leaves the decision to
 * the headless part, which then expects one.
 */
export function resolveNativeButton(render: unknown, nativeButton?: boolean): boolean | undefined {
  if (nativeButton !== undefined) return nativeButton;
  if (!isValidElement(render)) return undefined;
  if (typeof render.type === "string") return render.type === "button";
  if (render.type === Button) return true;
  return componentName(render.type) in MENU_ITEM_ROLES ? false : undefined;
}

/** Keeps a menu item that a trigger renders an item of its menu: a headless trigger would make it a button. */
export function menuItemTriggerProps(render: unknown) {
  if (!isValidElement(render) || typeof render.type === "string") return undefined;
  const role = MENU_ITEM_ROLES[componentName(render.type)];
  return role && { role };
}

/** Components are functions, or objects once they are wrapped; both may carry a display name. */
function componentName(component: JSXElementConstructor<never>): string {
  const { displayName, name } = component as { displayName?: string; name?: string };
  return displayName ?? name ?? "";
}
