import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import type { NodeView } from "@tiptap/pm/view";
import { TEXT_FIELDS } from "@/client/core/ui/text-fields";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";

interface FieldView {
  /** Given for a field that offers to be changed: it is drawn anew when the user may do so from now on, or no longer. */
  readonly editor?: Editor;
  readonly dom: HTMLElement;
  /** Where the document's own text stands; none for a field that draws itself. */
  readonly contentDOM?: HTMLElement;
  /** Shows the field as it is now. */
  readonly draw: (node: Node) => void;
  readonly destroy?: () => void;
}

/** The view of a part of a card. Controls in it are their own masters: the document hears of no press in them. */
export function fieldView(node: Node, { editor, dom, contentDOM, draw, destroy }: FieldView): NodeView {
  let current = node;
  const redraw = () => draw(current);
  redraw();
  editor?.on("canvasRightsChange", redraw);
  return {
    dom,
    contentDOM: contentDOM ?? null,
    update(next) {
      if (next.type !== node.type) return false;
      current = next;
      redraw();
      return true;
    },
    stopEvent(event) {
      const { target } = event;
      if (takesBackChoice(event)) return false;
      return (
        !(contentDOM && target instanceof globalThis.Node && contentDOM.contains(target)) ||
        // A box that is a control itself: its keys would change the text that somebody wrote in before.
        (target instanceof Element && target.role === "button")
      );
    },
    ignoreMutation: (mutation) =>
      mutation.type !== "selection" &&
      !(contentDOM?.contains(mutation.target) && mutation.type !== "attributes"),
    destroy() {
      editor?.off("canvasRightsChange", redraw);
      destroy?.();
    },
  };
}

/** The keys of undo and redo reach the document from a control too. A text that is typed into one has its own steps. */
function takesBackChoice(event: Event): boolean {
  if (!(event instanceof KeyboardEvent) || !(event.ctrlKey || event.metaKey)) return false;
  const isTyping = event.target instanceof Element && event.target.matches(TEXT_FIELDS);
  return !isTyping && ["z", "y"].includes(event.key.toLowerCase());
}

/** Whether a field offers to be changed. A document that is only on its way can't be changed yet, but will be. */
export function offersChange(editor: Editor, { attrs }: Node): boolean {
  return !attrs.readOnly && getEditorCanvasApi(editor)?.config.userCanEditCanvas !== false;
}

/** Sets the classes of a field's element, and leaves those that the editor has put there. */
export function classWriter(element: HTMLElement): (...names: readonly (string | false | null)[]) => void {
  let own: readonly string[] = [];
  return (...names) => {
    element.classList.remove(...own);
    own = names.flatMap((each) => (each ? each.split(/\s+/).filter(Boolean) : []));
    element.classList.add(...own);
  };
}

interface Tooltip {
  readonly tooltip?: string | null;
  readonly tooltipSide?: string | null;
  readonly tooltipAlign?: string | null;
}

export function setTooltip(element: HTMLElement, { tooltip, tooltipSide, tooltipAlign }: Tooltip): void {
  setData(element, "editorTooltip", tooltip);
  setData(element, "editorTooltipSide", tooltip && tooltipSide);
  setData(element, "editorTooltipAlign", tooltip && tooltipAlign);
}

export function setData(element: HTMLElement, name: string, value: string | null | undefined): void {
  if (value) element.dataset[name] = value;
  else delete element.dataset[name];
}
