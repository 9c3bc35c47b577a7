/*
 * Draws the buttons and links of action item cards as node views made of plain DOM elements. Each
 * view creates its element once, and its draw function writes the attributes of a node into it;
 * element and function go to fieldView together. Listeners are added once, so what they need from
 * the latest node is kept in a variable that draw sets. What a press does is decided by the
 * handlers in the extension options, not here.
 */
import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { classWriter, fieldView, setData, setTooltip } from "@/client/action-items/fields/field-view";
import { createCardIcon } from "@/client/action-items/fields/parts/card-icon";
import { linkTargetFor, resolveLinkHref } from "@/client/core/links/link-address";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import {
  type ButtonFieldAttributes,
  buttonField,
  type IconButtonFieldAttributes,
  iconButtonField,
  type LinkFieldAttributes,
  linkField,
} from "@/shared/document/schema/action-items/button-nodes";
import { findEnclosingItem } from "@/shared/document/schema/action-items/enclosing-item";

/** Does for an item what a button of its card asks for. */
export type HandleAction = (editor: Editor, action: string, actionItemId: string) => void;

export interface ActionButtonOptions {
  readonly handleAction?: HandleAction;
}

/**
 * Asked at the moment of use, because edits elsewhere in the document move a node. It gives
 * undefined when there is no position.
 */
type GetPosition = () => number | undefined;

const BUTTON_LOOKS = ["primary", "secondary", "outline", "ghost", "destructive"] as const;

/**
 * The variant is a free string from the document: "ghost" is kept, while a name that isn't in the
 * list is drawn as "outline".
 */
export function buttonLook(variant: string, size: "xs" | "sm" | "lg" | "compact"): string {
  return buttonVariants({ variant: BUTTON_LOOKS.find((known) => known === variant) ?? "outline", size });
}

/** The id of the item in whose card a button stands. */
export function itemIdAt(editor: Editor, getPosition: GetPosition): string | undefined {
  const position = getPosition();
  // Compared with undefined because 0 is a position too.
  return position === undefined
    ? undefined
    : findEnclosingItem(editor.state.doc, position)?.node.attrs.actionItemId;
}

export const buttonFieldView = buttonField.extend<ActionButtonOptions>({
  addOptions: () => ({}),
  addNodeView() {
    const { options } = this;
    return ({ node, editor, getPos }) => {
      const dom = document.createElement("button");
      dom.type = "button";
      dom.contentEditable = "false";
      const setClasses = classWriter(dom);
      // Shared by draw and the click listener, so a press uses the action that was drawn last.
      let action = "";
      const draw = ({ attrs }: Node) => {
        const { variant, size, className, iconSrc, label, tooltip } = attrs as ButtonFieldAttributes;
        action = attrs.action ?? "";
        // The size "sm" gets the compact look, but the class below still carries the name "sm".
        setClasses(
          buttonLook(variant, size === "sm" ? "compact" : size),
          buttonField.name,
          `zr_button-${variant}`,
          `zr_button-${size}`,
          className,
        );
        setData(dom, "action", action);
        setTooltip(dom, { tooltip });
        dom.replaceChildren(...createCardIcon(iconSrc), label);
      };
      dom.addEventListener("click", () => {
        const itemId = itemIdAt(editor, getPos);
        if (itemId === undefined) {
          // This is checked before the handler, so a button outside an item throws even when no
          // handler is set.
          throw new Error("Action item button must be inside an action item node to handle actions");
        }
        // Without a handler the press does nothing.
        options.handleAction?.(editor, action, itemId);
      });
      return fieldView(node, { dom, draw });
    };
  },
});

export const linkFieldView = linkField.extend({
  addNodeView:
    () =>
    ({ node, editor }) => {
      const dom = document.createElement("a");
      dom.contentEditable = "false";
      dom.rel = "noopener noreferrer";
      const setClasses = classWriter(dom);
      const draw = ({ attrs }: Node) => {
        const { href, target, text, iconSrc, variant, className, tooltip } = attrs as LinkFieldAttributes;
        // An editor without a canvas still draws its links, as a web client with an empty base
        // address.
        const config = getEditorCanvasApi(editor)?.config ?? { isDesktopClient: false, webBaseUrl: "" };
        // Stays undefined for a missing address and for one that resolveLinkHref gives no result
        // for; the link then loses its href below.
        const address = href ? resolveLinkHref(href, config) : undefined;
        setClasses(
          variant === "outline" && `${buttonLook("outline", "compact")} zr_button-outline zr_button-sm`,
          linkField.name,
          `zr_link-${variant}`,
          className,
        );
        // What mustn't be followed is text.
        if (address) dom.href = address;
        else dom.removeAttribute("href");
        // A target set on the node wins. Otherwise it follows from the address as written, not
        // from the resolved one.
        dom.target = target ?? (href ? linkTargetFor(href, config.webBaseUrl) : "");
        // The written address is kept only where the resolved one differs from it, or where there
        // is none to follow.
        setData(dom, "originalHref", address === href ? null : href);
        setTooltip(dom, { tooltip });
        // A link with text is named by that text. One with only an icon needs a name, taken from
        // the tooltip or else "Open".
        dom.ariaLabel = text ? null : (tooltip ?? "Open");
        dom.replaceChildren(...createCardIcon(iconSrc), text);
      };
      return fieldView(node, { dom, draw });
    },
});

interface IconButtonOptions {
  readonly onClick?: (editor: Editor, node: Node, getPosition: GetPosition) => void;
}

export const iconButtonFieldView = iconButtonField.extend<IconButtonOptions>({
  addOptions: () => ({}),
  addNodeView() {
    const { options } = this;
    return ({ node, editor, getPos }) => {
      const dom = document.createElement("button");
      dom.type = "button";
      dom.contentEditable = "false";
      const setClasses = classWriter(dom);
      // The node given at creation goes stale with the next draw; the handler must get the one
      // whose attributes are on screen.
      let current = node;
      const draw = (next: Node) => {
        current = next;
        const { iconSrc, size, className, tooltip } = next.attrs as IconButtonFieldAttributes;
        setClasses(iconButtonField.name, `zr_icon_button-${size}`, className);
        setTooltip(dom, { tooltip });
        // The button shows only an icon, so the tooltip is its name as well.
        dom.ariaLabel = tooltip;
        dom.replaceChildren(...createCardIcon(iconSrc));
      };
      dom.addEventListener("click", (event) => {
        event.preventDefault();
        // Keeps the press from listeners further up, such as those of the card around it.
        event.stopPropagation();
        options.onClick?.(editor, current, getPos);
      });
      return fieldView(node, { dom, draw });
    };
  },
});
