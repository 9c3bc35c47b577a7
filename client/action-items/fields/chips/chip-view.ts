import type { Editor, NodeViewRendererProps } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import type { NodeView } from "@tiptap/pm/view";
import { classWriter, fieldView, offersChange, setTooltip } from "@/client/action-items/fields/field-view";
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";

interface ChipState {
  /** Nothing is chosen: the chip only offers itself. */
  readonly isEmpty: boolean;
  /** The proposed value isn't what stands there now. */
  readonly isChanged?: boolean;
}

interface ChipOptions {
  /** Fills the chip, and tells how it stands. */
  readonly fill: (chip: HTMLElement, node: Node) => ChipState;
  /** Whether a click opens something. */
  readonly isButton?: boolean;
  /** Opens it, where no menu of the editor does. */
  readonly onPress?: (editor: Editor, position: number) => void;
}

/** A small frame with the value of a field. A menu of the editor opens at a click on it. */
export function chipView(
  { node, editor, getPos }: Pick<NodeViewRendererProps, "node" | "editor" | "getPos">,
  { fill, isButton = true, onPress }: ChipOptions,
): NodeView {
  const dom = document.createElement("div");
  dom.contentEditable = "false";
  const content = document.createElement("span");
  content.className = "zr_chip_content";
  dom.append(content);
  const setClasses = classWriter(dom);

  const draw = (next: Node) => {
    const { className, tooltip } = next.attrs;
    const { isEmpty, isChanged = false } = fill(content, next);
    const isPressable = isButton && offersChange(editor, next);
    setClasses(
      cn(
        buttonVariants({ variant: "outline", size: "xs" }),
        "w-fit max-w-full font-normal",
        isEmpty && "border-transparent bg-transparent text-muted-foreground",
        isChanged && "border-main-200 bg-diff-addition text-main-700",
        // What nothing comes of looks the same under the pointer.
        !isPressable && "cursor-default active:translate-none active:scale-none",
        !isPressable &&
          (isEmpty
            ? "hover:border-transparent"
            : isChanged
              ? "hover:border-main-200"
              : "hover:border-border"),
      ),
      next.type.name,
      "zr_chip zr_button-xs zr_button-outline",
      isPressable ? null : "readonly",
      isEmpty && "zr_chip-empty",
      className,
    );
    setTooltip(dom, { tooltip });
    dom.role = isPressable ? "button" : null;
    dom.ariaHasPopup = isPressable ? "dialog" : null;
    // The tooltip says what the value is of: people who hear the page need both.
    dom.ariaDescription = tooltip;
    dom.tabIndex = isPressable ? 0 : -1;
  };
  dom.addEventListener("keydown", (event) => {
    if (event.target !== dom || (event.key !== "Enter" && event.key !== " ")) return;
    event.preventDefault();
    dom.click();
  });
  if (onPress) {
    dom.addEventListener("click", () => {
      const position = getPos();
      if (position !== undefined) onPress(editor, position);
    });
  }
  return fieldView(node, { editor, dom, draw });
}
