/*
 * Draws an outdated change as a fixed notice in place of its content. The button appears only if
 * the options bring a function to call, and a click hands that function the item's id.
 */
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { deprecatedActionItem } from "@/shared/document/schema/action-items/old-cards";

export interface DeprecatedActionItemOptions {
  /** Asks for the change to be proposed anew. */
  readonly recreateDeprecatedActionItem?: (actionItemId: string) => void;
}

/** Shows that a change is out of date, with a button that makes it anew. */
export const deprecatedActionItemBlock = deprecatedActionItem.extend<DeprecatedActionItemOptions>({
  addOptions: () => ({}),
  addNodeView() {
    return ({ node }) => {
      const dom = document.createElement("div");
      dom.className = "deprecated_action_item_node";
      dom.contentEditable = "false";
      dom.append("This change proposal has been deprecated and can not be rendered.");
      const { recreateDeprecatedActionItem: recreate } = this.options;
      if (!recreate) return { dom, ignoreMutation: () => true };
      const button = document.createElement("button");
      button.type = "button";
      button.className = cn(
        buttonVariants({ variant: "primary", size: "sm" }),
        "zr_button-primary zr_button zr_button-sm",
      );
      button.textContent = "Fix me";
      button.addEventListener("click", () => {
        // Without an own id the one of the issue counts: { id: null, issue: { id: "item_1" } }
        // gives "item_1".
        const id: string | undefined = node.attrs.id ?? node.attrs.issue?.id;
        if (!id) return;
        recreate(id);
        // This takes the button away too, so a second click can't ask again. Since ignoreMutation
        // returns true, ProseMirror doesn't take the new text for an edit.
        dom.replaceChildren("Loading...");
      });
      dom.append(button);
      return { dom, ignoreMutation: () => true, stopEvent: ({ target }) => target === button };
    };
  },
});
