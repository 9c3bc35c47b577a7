/*
 * Draws a button in two halves: the main one runs the chosen action, the arrow opens a menu that
 * changes the choice. A choice isn't kept here but written to the node through changeField, and
 * draw shows what the node says. The menu hangs on the document body while it is open, outside the
 * view's own element, so the view has to place it, close it and remove it by itself.
 */
import type { Node } from "@tiptap/pm/model";
import { classWriter, fieldView } from "@/client/action-items/fields/field-view";
import { changeField } from "@/client/action-items/fields/parts/choice-views";
import { createIconElement } from "@/client/kit/icons/icon-element";
import {
  type SplitButtonAttributes,
  type SplitButtonOption,
  splitButton,
} from "@/shared/document/schema/action-items/button-nodes";
import { type ActionButtonOptions, buttonLook, itemIdAt } from "./button-views";

const GAP_PX = 4;

/** A button whose menu chooses what it does. */
export const splitButtonView = splitButton.extend<ActionButtonOptions>({
  addOptions: () => ({}),
  addNodeView() {
    const { handleAction } = this.options;
    return ({ node, editor, view, getPos }) => {
      // Ends the listeners on the document, which would outlive the view otherwise.
      const end = new AbortController();
      const dom = document.createElement("span");
      dom.contentEditable = "false";
      const main = createButton();
      const arrow = createButton();
      arrow.ariaLabel = "More options";
      arrow.ariaHasPopup = "menu";
      arrow.append(createIconElement("IconChevronDownSmall"));
      dom.append(main, arrow);
      const menu = document.createElement("div");
      menu.className = "zr_split_button_menu";
      menu.role = "menu";
      const setClasses = classWriter(dom);
      // Set by each draw and read by the listeners and the menu, so these follow the latest node.
      let attributes = node.attrs as SplitButtonAttributes;

      // Being in the page is the only record of the open state, so there is no flag that could
      // disagree with it.
      const isOpen = () => menu.isConnected;
      const close = () => {
        // Has to come before the removal: a focused row that leaves the page would take the
        // keyboard focus with it.
        if (isOpen() && menu.contains(document.activeElement)) arrow.focus();
        menu.remove();
        arrow.ariaExpanded = "false";
      };
      const open = () => {
        menu.replaceChildren(
          ...attributes.options.map((option) => createRow(option, attributes.currentValue)),
        );
        // The menu has no height or width to measure until it is in the page.
        document.body.append(menu);
        const place = arrow.getBoundingClientRect();
        const below = place.bottom + GAP_PX;
        // With the arrow from 672 to 700 in a window 800 high, a menu of 120 would end at 824, so
        // it goes above, to 672 - 4 - 120 = 548.
        const hasRoom = below + menu.offsetHeight <= window.innerHeight;
        menu.style.top = `${hasRoom ? below : Math.max(GAP_PX, place.top - GAP_PX - menu.offsetHeight)}px`;
        // Lines up the right edges of menu and arrow, but keeps the gap to the window's left edge.
        menu.style.left = `${Math.max(GAP_PX, place.right - menu.offsetWidth)}px`;
        arrow.ariaExpanded = "true";
        menu.querySelector<HTMLElement>("[aria-checked=true]")?.focus();
      };
      const draw = ({ attrs }: Node) => {
        attributes = attrs as SplitButtonAttributes;
        const { variant, className } = attributes;
        setClasses(splitButton.name, `zr_split_button-${variant}`, className);
        main.className = buttonLook(variant, "compact");
        arrow.className = buttonLook(variant, "compact");
        main.textContent = currentOption(attributes)?.label ?? "";
        // Builds the rows anew and measures again, as options or the button's width may have
        // changed.
        if (isOpen()) open();
      };

      main.addEventListener("click", () => {
        const itemId = itemIdAt(editor, getPos);
        if (itemId === undefined) throw new Error("Split button must be inside an action item node");
        // Unlike the plain button, which ignores a press without a handler, this one throws.
        if (!handleAction) throw new Error("Split button node without handleAction implementation");
        const { options, currentValue } = attributes;
        handleAction(editor, options.find(({ value }) => value === currentValue)?.action ?? "accept", itemId);
      });
      arrow.addEventListener("click", () => (isOpen() ? close() : open()));
      // One listener on the menu serves all rows, which are replaced at each opening. The press
      // may land on an icon or text within a row, hence the search upwards.
      menu.addEventListener("click", ({ target }) => {
        const row = target instanceof Element ? target.closest<HTMLElement>("[role=menuitemradio]") : null;
        if (!row) return;
        // Closed before the change, so that a draw that follows it doesn't find the menu open and
        // open it again.
        close();
        changeField(view, getPos(), splitButton.name, { currentValue: row.dataset.value ?? null });
      });
      menu.addEventListener("keydown", (event) => {
        if (event.key === "Escape") close();
        const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
        if (!step) return;
        event.preventDefault();
        const rows = [...menu.querySelectorAll<HTMLElement>("[role=menuitemradio]")];
        const current = rows.indexOf(document.activeElement as HTMLElement);
        // Goes round at both ends. Of three rows, down from the last gives 3 % 3 = 0, and up from
        // the first gives -1, which at() reads as the last.
        rows.at((current + step) % rows.length)?.focus();
      });
      const closeFromOutside = ({ target }: Event) => {
        // The target of a page scroll is the document, not an element, so it counts as outside.
        // Scrolling within the menu leaves it open.
        const isInside = target instanceof Element && (dom.contains(target) || menu.contains(target));
        if (isOpen() && !isInside) close();
      };
      // Scroll events of inner elements don't bubble; only capturing lets the document hear them.
      const options = { signal: end.signal, capture: true };
      document.addEventListener("mousedown", closeFromOutside, options);
      // It would stay behind where it was opened.
      document.addEventListener("scroll", closeFromOutside, options);

      const destroy = () => {
        end.abort();
        // The menu isn't a child of the view's element and wouldn't leave the page with it.
        menu.remove();
      };
      return fieldView(node, { dom, draw, destroy });
    };
  },
});

/**
 * A value that matches no option shows the first one; with no options at all the label stays
 * empty.
 */
function currentOption({ options, currentValue }: SplitButtonAttributes): SplitButtonOption | undefined {
  return options.find(({ value }) => value === currentValue) ?? options[0];
}

function createButton(): HTMLButtonElement {
  const button = document.createElement("button");
  button.type = "button";
  return button;
}

function createRow(
  { label, description, value }: SplitButtonOption,
  currentValue: string | null,
): HTMLElement {
  const row = createButton();
  row.role = "menuitemradio";
  // The menu looks for this mark when it opens, to focus the chosen row.
  row.ariaChecked = String(value === currentValue);
  // The click listener reads the choice from here.
  row.dataset.value = value;
  const text = document.createElement("span");
  const name = document.createElement("strong");
  name.textContent = label;
  text.append(name, ...(description ? [description] : []));
  row.append(createIconElement("IconCheckmark2Small"), text);
  return row;
}
