/*
 * Opens a floating menu for the pill that was clicked or is selected, and writes what is chosen
 * there into the document. Both ways in lead through one function that closes the editor's
 * previous menu first. While a menu is open it follows its pill through changes of the document,
 * and lets go of it on closing.
 */
import { type Editor, Extension } from "@tiptap/core";
import { NodeSelection, Plugin, PluginKey } from "@tiptap/pm/state";
import { FollowedNode } from "@/client/editor/extensions/followed-node";
import { FloatingMenuHost } from "@/client/editor/menus/host/floating-menu-host";
import { type HostedMenu, openInHost } from "@/client/editor/menus/host/open-in-host";
import { pillType } from "./pill-types";
import { ResourcePillMenu, type ResourcePillMenuProps } from "./resource-pill-menu";

/**
 * Made with the first menu, then shared by the menus of all editors.
 */
let host: FloatingMenuHost | undefined;

/** Opens the choice of what a pill names: by a click on it, or by Enter and Space while it is selected. */
export const resourcePillMenu = Extension.create({
  name: "resourcePillMenu",
  addProseMirrorPlugins() {
    const { editor } = this;
    let menu: HostedMenu<ResourcePillMenuProps> | undefined;
    const open = (element: Element | null, position: number | null) => {
      // False leaves the click or key to the editor, as when the document can't be edited.
      if (!editor.isEditable || !element || position === null) return false;
      menu?.close();
      menu = openMenu(editor, element, position);
      // A pill of an unknown kind opens nothing, so its event isn't taken either.
      return menu !== undefined;
    };
    return [
      new Plugin({
        key: new PluginKey("resource-pill-menu-renderer"),
        props: {
          handleDOMEvents: {
            click(_, event) {
              const element = event.target instanceof Element ? event.target.closest(".resource-pill") : null;
              const isOpened = open(element, element && pillPosition(editor, element));
              if (isOpened) event.preventDefault();
              return isOpened;
            },
          },
          handleKeyDown(view, { key }) {
            const { selection } = view.state;
            if ((key !== "Enter" && key !== " ") || !(selection instanceof NodeSelection)) return false;
            if (selection.node.type.name !== "zr_resource_pill") return false;
            const element = view.nodeDOM(selection.from);
            return open(element instanceof Element ? element : null, selection.from);
          },
        },
      }),
    ];
  },
});

function pillPosition({ view, state }: Editor, element: Element): number | null {
  const position = view.posAtDOM(element, 0);
  // The position found inside the element may lie just behind the pill's own, so the place before
  // is tried as well.
  const places = [position, position - 1];
  return (
    places.find((place) => place >= 0 && state.doc.nodeAt(place)?.type.name === "zr_resource_pill") ?? null
  );
}

function openMenu(
  editor: Editor,
  element: Element,
  position: number,
): HostedMenu<ResourcePillMenuProps> | undefined {
  const pill = new FollowedNode(editor, position);
  const { resourceType, selectedOptions } = pill.find()?.node.attrs ?? {};
  const type = pillType(resourceType);
  if (!type) {
    // No menu will close here, so the following must end at once.
    pill.end();
    return undefined;
  }
  let rect = element.getBoundingClientRect();
  const anchor = () => {
    // An element that has left the page would measure as zeros; the menu stays at the last place
    // known.
    if (element.isConnected) rect = element.getBoundingClientRect();
    return rect;
  };
  host ??= new FloatingMenuHost("resource-pill-menu");
  const menu = openInHost<ResourcePillMenuProps>({
    editor,
    host,
    content: ResourcePillMenu,
    props: {
      editor,
      type,
      selectedOptions,
      onSelect(selection) {
        // The pill may have moved or gone since the menu opened, so its place is looked up for
        // each choice.
        const place = pill.find();
        if (!place) return;
        // An empty choice is stored as null, which writes the pill without keys, as
        // {{resource:slack_channel}}.
        const chosen = selection.length > 0 ? selection : null;
        editor.view.dispatch(editor.state.tr.setNodeAttribute(place.position, "selectedOptions", chosen));
        // The menu holds the selection it was opened with and has to be told of the new one.
        menu.update({ selectedOptions: chosen });
      },
      onClose: () => menu.close(),
    },
    anchor,
    closesOn: "click",
    onClose: () => pill.end(),
  });
  return menu;
}
