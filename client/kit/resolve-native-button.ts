import { isValidElement, type JSXElementConstructor } from "react";
import { Button } from "@/client/kit/buttons/button";

const MENU_ITEM_NAMES = new Set([
  "DropdownMenuItem",
  "DropdownMenuCheckboxItem",
  "DropdownMenuRadioItem",
  "ContextMenuItem",
  "ContextMenuCheckboxItem",
  "ContextMenuRadioItem",
]);

/**
 * Tells a trigger whether the element it renders ends up as a native `button`. Undefined leaves the decision to
 * the headless part, which then expects one.
 */
export function resolveNativeButton(render: unknown, nativeButton?: boolean): boolean | undefined {
  if (nativeButton !== undefined) return nativeButton;
  if (!isValidElement(render)) return undefined;
  if (typeof render.type === "string") return render.type === "button";
  if (render.type === Button) return true;
  return MENU_ITEM_NAMES.has(componentName(render.type)) ? false : undefined;
}

/** Components are functions, or objects once they are wrapped; both may carry a display name. */
function componentName(component: JSXElementConstructor<never>): string {
  const { displayName, name } = component as { displayName?: string; name?: string };
  return displayName ?? name ?? "";
}
