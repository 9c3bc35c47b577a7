/*
 * Builds the checkbox field and the choice field from plain elements. Each view makes its
 * container once, and its `draw` copies a node's attributes onto it, so the document decides what
 * is shown. A press doesn't settle the new state itself: it goes to changeField, which checks the
 * field again and dispatches the change. Both views hand `draw` to fieldView together with their
 * element.
 */
import type { Node } from "@tiptap/pm/model";
import type { EditorView } from "@tiptap/pm/view";
import {
  classWriter,
  fieldView,
  offersChange,
  setData,
  setTooltip,
} from "@/client/action-items/fields/field-view";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import {
  type CheckboxFieldAttributes,
  type ChoiceFieldAttributes,
  checkboxField,
  choiceField,
} from "@/shared/document/schema/action-items/field-nodes";

/** What is pressed in the field isn't pressed in the card around it. */
function keepClicks(element: HTMLElement): void {
  // Stops the event on its way up from the field. Other listeners on the same element still run,
  // which the choice field's own click handler relies on.
  for (const type of ["mousedown", "click"])
    element.addEventListener(type, (event) => event.stopPropagation());
}

/** Gives a field another value, if it is still there and may be changed. */
export function changeField(
  view: EditorView,
  position: number | undefined,
  typeName: string,
  values: Readonly<Record<string, unknown>>,
): void {
  const node = position === undefined ? null : view.state.doc.nodeAt(position);
  // Compared with undefined because 0 is a valid position. The type is checked since another node
  // may have taken the field's place.
  if (position === undefined || node?.type.name !== typeName || node.attrs.readOnly || !view.editable) return;
  const { tr } = view.state;
  // Null keeps the node's type. The old attributes are spread first, as the new set replaces them
  // all and those left out would be lost.
  tr.setNodeMarkup(position, null, { ...node.attrs, ...values }).setMeta(actionItemAttrChangeMeta, true);
  view.dispatch(tr);
}

export const checkboxFieldView = checkboxField.extend({
  addNodeView:
    () =>
    ({ node, editor, view, getPos }) => {
      const dom = document.createElement("label");
      dom.contentEditable = "false";
      const box = document.createElement("input");
      box.type = "checkbox";
      const text = document.createElement("span");
      dom.append(box, text);
      keepClicks(dom);
      const setClasses = classWriter(dom);
      // The value last drawn, kept because the browser flips the box before "change" is fired.
      let isChecked = false;
      const draw = (next: Node) => {
        const { className, checked, label, tooltip } = next.attrs as CheckboxFieldAttributes;
        const readOnly = !offersChange(editor, next);
        setClasses(checkboxField.name, readOnly && "readonly", className);
        setTooltip(dom, { tooltip });
        isChecked = checked;
        box.checked = checked;
        box.disabled = readOnly;
        text.textContent = label;
      };
      box.addEventListener("change", () => {
        // Read before the box is put back. With false in the document, a press makes the box true:
        // `checked` takes true, the box returns to false, and changeField asks for true. If it
        // refuses, the box already shows the right value.
        const { checked } = box;
        // Shows what the document holds, also where it can't be changed.
        box.checked = isChecked;
        changeField(view, getPos(), checkboxField.name, { checked });
      });
      return fieldView(node, { editor, dom, draw });
    },
});

export const choiceFieldView = choiceField.extend({
  addNodeView:
    () =>
    ({ node, editor, view, getPos }) => {
      const dom = document.createElement("div");
      dom.contentEditable = "false";
      dom.role = "radiogroup";
      keepClicks(dom);
      const setClasses = classWriter(dom);
      const draw = (next: Node) => {
        const { className, options, selectedValue, tooltip } = next.attrs as ChoiceFieldAttributes;
        const readOnly = !offersChange(editor, next);
        setClasses(choiceField.name, readOnly && "readonly", className);
        setTooltip(dom, { tooltip });
        // Buttons are reused by index. Going from three options to two removes the last button,
        // and going from two to four adds two, so the buttons that stay keep their focus.
        while (dom.children.length > options.length) dom.lastElementChild?.remove();
        for (const [index, option] of options.entries()) {
          const button =
            (dom.children[index] as HTMLButtonElement | undefined) ?? dom.appendChild(createChoice());
          button.textContent = option.label;
          button.ariaChecked = String(option.key === selectedValue);
          // In a read-only field the chosen option stays enabled. Pressing it changes nothing, as
          // the click handler skips an option that is already checked.
          button.disabled = readOnly && option.key !== selectedValue;
          setTooltip(button, option);
          setData(button, "key", option.key);
        }
      };
      // One listener on the group also serves the buttons that `draw` adds later.
      dom.addEventListener("click", ({ target }) => {
        const button = target instanceof Element ? target.closest("button") : null;
        if (!button?.dataset.key || button.ariaChecked === "true") return;
        changeField(view, getPos(), choiceField.name, { selectedValue: button.dataset.key });
      });
      return fieldView(node, { editor, dom, draw });
    },
});

function createChoice(): HTMLButtonElement {
  const button = document.createElement("button");
  // A button's default type would submit a form around it.
  button.type = "button";
  button.role = "radio";
  return button;
}
