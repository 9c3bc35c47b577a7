/*
 * Builds the DOM for the layout parts of a card: boxes, folding sections, short texts and icons.
 * Each node view creates its element once and hands `fieldView` a `draw` function that writes a
 * node's attributes onto that same element. Only the section listens for clicks itself; in an
 * editable view it changes the document, in a read-only one just its own element.
 */
import type { Node } from "@tiptap/pm/model";
import { classWriter, fieldView, setTooltip } from "@/client/action-items/fields/field-view";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import { cardIcon, cardText, layoutBox, section } from "@/shared/document/schema/action-items/layout-nodes";
import { createCardIcon } from "./card-icon";

export const layoutBoxView = layoutBox.extend({
  addNodeView:
    () =>
    ({ node }) => {
      const dom = document.createElement("div");
      const setClasses = classWriter(dom);
      const draw = ({ attrs }: Node) => {
        setClasses(layoutBox.name, attrs.className);
        setTooltip(dom, attrs);
        if (!attrs.contentEditable) dom.contentEditable = "false";
        // This check reads the class list, so it has to come after `setClasses`.
        if (!dom.classList.contains("collapse-trigger")) return;
        // The card answers its click and its keys.
        dom.role = "button";
        dom.tabIndex = 0;
        dom.ariaLabel = attrs.tooltip;
      };
      return fieldView(node, { dom, contentDOM: dom, draw });
    },
});

export const sectionView = section.extend({
  addNodeView:
    () =>
    ({ node, view, getPos }) => {
      const dom = document.createElement("div");
      const setClasses = classWriter(dom);
      const draw = ({ attrs }: Node) => {
        setClasses(section.name, attrs.className);
        // A data attribute holds text, so an open section gets "false" here and a folded one
        // "true".
        dom.dataset.collapsed = String(!attrs.isOpen);
      };
      dom.addEventListener("click", (event) => {
        const { target } = event;
        // Only the first child works as the handle. Clicks in the rest of the section, or on a
        // link inside the handle, go on as usual.
        if (!(target instanceof Element) || !dom.firstElementChild?.contains(target) || target.closest("a"))
          return;
        // Otherwise a section whose own handle contains this one would fold along with it.
        event.stopPropagation();
        if (!view.editable) {
          // Who may only read folds for themselves.
          dom.dataset.collapsed = String(dom.dataset.collapsed !== "true");
          return;
        }
        // The position is asked for at the time of the click, because edits above may have moved
        // the section. If it is gone, or another kind of node stands there, nothing happens.
        const position = getPos();
        const current = position === undefined ? null : view.state.doc.nodeAt(position);
        if (position === undefined || current?.type !== node.type) return;
        const { tr } = view.state;
        // Toggles what the document says now: `node` is the one the view was made with and may be
        // out of date.
        tr.setNodeAttribute(position, "isOpen", !current.attrs.isOpen).setMeta(
          actionItemAttrChangeMeta,
          true,
        );
        view.dispatch(tr);
      });
      return fieldView(node, { dom, contentDOM: dom, draw });
    },
});

export const cardTextView = cardText.extend({
  addNodeView:
    () =>
    ({ node }) => {
      const dom = document.createElement("span");
      dom.contentEditable = "false";
      const setClasses = classWriter(dom);
      const draw = ({ attrs }: Node) => {
        setClasses(cardText.name, attrs.className);
        setTooltip(dom, attrs);
      };
      return fieldView(node, { dom, contentDOM: dom, draw });
    },
});

export const cardIconView = cardIcon.extend({
  addNodeView:
    () =>
    ({ node }) => {
      const dom = document.createElement("span");
      dom.contentEditable = "false";
      dom.ariaHidden = "true";
      const setClasses = classWriter(dom);
      let shown: string | undefined;
      const draw = ({ attrs }: Node) => {
        setClasses(cardIcon.name, attrs.className);
        dom.style.setProperty("--icon-size", `${attrs.size}rem`);
        // The icon is built anew only for another source, so a change of class or size leaves its
        // elements alone.
        if (attrs.src !== shown) dom.replaceChildren(...createCardIcon(attrs.src));
        shown = attrs.src;
      };
      // No `contentDOM` here: the icon's children are drawn by this view and aren't document
      // content.
      return fieldView(node, { dom, draw });
    },
});
