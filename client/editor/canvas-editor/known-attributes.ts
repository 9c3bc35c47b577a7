import type { Editor } from "@tiptap/core";

/**
 * Has an editor that is being created gather its attributes once. They never change, and it would go through all
 * extensions again for each kind of node that has a view.
 */
export function keepAttributes({ extensionManager }: Editor): void {
  Object.defineProperty(extensionManager, "attributes", { value: extensionManager.attributes });
}
