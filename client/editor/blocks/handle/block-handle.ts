import "./block-handle.css";
import { type Editor, Extension } from "@tiptap/core";
import {
  DragHandlePlugin,
  defaultComputePositionConfig,
  normalizeNestedOptions,
} from "@tiptap/extension-drag-handle";
import type { Node } from "@tiptap/pm/model";
import { FollowedNode } from "@/client/editor/extensions/followed-node";
import { draggedContent } from "./dragged-content";

interface BlockChange {
  readonly editor: Editor;
  readonly node: Node | null;
  readonly pos: number;
}

/** The element beside the block under the pointer. Who drags it moves the block; its controls come with the menus. */
export class BlockHandle {
  readonly element = document.createElement("div");
  #block: FollowedNode | undefined;
  #isLocked = false;
  /** The last block that the handle was told to stand beside while it was locked. */
  #missed: BlockChange | undefined;

  constructor() {
    this.element.className = "drag-handle";
    this.element.style.visibility = "hidden";
    this.element.style.position = "absolute";
    hearOnlyNews(this.element);
  }

  /** The block beside which it stands; null when others have removed it since. */
  get block() {
    return this.#block?.find() ?? null;
  }

  /** Keeps it beside its block, wherever the pointer goes. */
  lock(editor: Editor, isLocked: boolean): void {
    this.#isLocked = isLocked;
    if (!isLocked && this.#missed) this.follow(this.#missed);
    editor.view.dispatch(editor.state.tr.setMeta("lockDragHandle", isLocked));
  }

  readonly follow = (change: BlockChange): void => {
    this.#missed = this.#isLocked ? change : undefined;
    if (this.#isLocked) return;
    this.#block?.end();
    this.#block = change.pos < 0 ? undefined : new FollowedNode(change.editor, change.pos);
    // What stands above a text for machines is no block of it.
    this.element.hidden = change.node?.type.name === "frontmatter";
  };
}

declare module "@tiptap/core" {
  interface Storage {
    blockHandle?: { readonly handle: BlockHandle };
  }
}

/** Part of the editor from its start: one that joins a shared document later has it drawn anew. */
export const blockHandle = Extension.create({
  name: "blockHandle",
  addStorage: () => ({ handle: new BlockHandle() }),
  addProseMirrorPlugins() {
    const { handle } = this.storage;
    const { plugin } = DragHandlePlugin({
      pluginKey: "ContentItemMenu",
      editor: this.editor,
      element: handle.element,
      onNodeChange: handle.follow,
      getReferencedVirtualElement: () => {
        const rect = handle.block && blockRect(this.editor, handle.block.position);
        return rect && { getBoundingClientRect: () => rect };
      },
      computePositionConfig: defaultComputePositionConfig,
      nestedOptions: normalizeNestedOptions(false),
    });
    return [plugin, draggedContent()];
  },
});

/** The library says with each letter that the handle can be dragged, and each time the browser restyles the page. */
function hearOnlyNews(element: HTMLElement): void {
  Object.defineProperty(element, "draggable", {
    get: () => element.getAttribute("draggable") === "true",
    set(isDraggable: boolean) {
      if (isDraggable !== element.draggable) element.setAttribute("draggable", String(isDraggable));
    },
  });
}

/** The place of a block as people see it: without the room around tables, which is for their grips. */
function blockRect({ view }: Editor, position: number): DOMRect | null {
  const element = view.nodeDOM(position);
  if (!(element instanceof HTMLElement)) return null;
  const { top, height } = (element.querySelector("table") ?? element).getBoundingClientRect();
  const { left, width } = view.dom.getBoundingClientRect();
  return new DOMRect(left, top, width, height);
}
