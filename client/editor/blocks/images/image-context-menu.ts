/*
 * Listens for right clicks in the editor and opens a panel at the pointer when a picture was hit.
 * The picture is followed from the opening to the closing, so that removing it finds its present
 * place even after others' edits. Clicks elsewhere keep the browser's own menu.
 */
import { type Editor, Extension } from "@tiptap/core";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { FollowedNode } from "@/client/editor/extensions/followed-node";
import { FloatingMenuHost } from "@/client/editor/menus/host/floating-menu-host";
import { openInHost } from "@/client/editor/menus/host/open-in-host";
import { ImageContextMenuPanel } from "./image-context-menu-panel";

/**
 * Made at the first opening and then shared by the editors of the page.
 */
let host: FloatingMenuHost | undefined;

/** Opens the menu of a picture at a right click on it. */
export const imageContextMenu = Extension.create({
  name: "imageContextMenu",
  addProseMirrorPlugins() {
    const { editor } = this;
    // Each editor keeps the way to close the menu it opened last.
    let close: (() => void) | undefined;
    return [
      new Plugin({
        key: new PluginKey("imageContextMenu"),
        props: {
          handleDOMEvents: {
            contextmenu(_, event) {
              const { target, clientX, clientY } = event;
              const position = target instanceof HTMLImageElement ? imagePosition(editor, target) : null;
              if (position === null) return false;
              event.preventDefault();
              close?.();
              // A DOMRect without width and height is a point, here that of the pointer.
              close = openMenu(editor, position, target as HTMLImageElement, new DOMRect(clientX, clientY));
              return true;
            },
          },
        },
      }),
    ];
  },
});

function openMenu(editor: Editor, position: number, element: HTMLImageElement, pointer: DOMRect): () => void {
  const image = new FollowedNode(editor, position);
  host ??= new FloatingMenuHost("image-context-menu");
  const { close } = openInHost({
    editor,
    host,
    content: ImageContextMenuPanel,
    props: {
      src: String(image.find()?.node.attrs.src ?? ""),
      shownAddress: element.currentSrc || element.src,
      isEditable: editor.isEditable,
      onRemove() {
        // Null when the picture is gone already; then there is nothing to remove.
        const place = image.find();
        if (place)
          editor.commands.deleteRange({ from: place.position, to: place.position + place.node.nodeSize });
      },
      // Wrapped, because `close` gets its value only when `openInHost` returns.
      onClose: () => close(),
    },
    anchor: () => pointer,
    closesOn: "mousedown",
    closesOnScroll: true,
    onClose: () => image.end(),
  });
  return close;
}

/**
 * The position of the picture that an element shows; null for pictures that only belong to the look of something else.
 */
function imagePosition({ view, state }: Editor, element: HTMLImageElement): number | null {
  const position = view.posAtDOM(element, 0);
  // The position found may be that of the picture or the one behind it, so both are tried, in this
  // order.
  const places = [position, position - 1];
  return places.find((place) => place >= 0 && state.doc.nodeAt(place)?.type.name === "image") ?? null;
}
