import { type Editor, Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { type FunctionComponent, type KeyboardEvent, useEffect, useRef } from "react";
import { FollowedNode, type PlacedNode } from "@/client/editor/extensions/followed-node";
import { FloatingMenuHost } from "@/client/editor/menus/host/floating-menu-host";
import { type HostedMenu, openInHost } from "@/client/editor/menus/host/open-in-host";
import { AboveDialogsContext } from "@/client/kit/overlays/popover";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";

export interface FieldMenuProps {
  readonly editor: Editor;
  /** The field of the card as it is now. */
  readonly node: Node;
  /** Gives the field with its present place; null when it has gone. */
  readonly findField: () => PlacedNode | null;
  readonly onClose: () => void;
}

interface FieldMenuOptions {
  readonly name: string;
  readonly pluginKey: string;
  /** The kinds of field that the menu changes. */
  readonly fields: readonly string[];
  readonly panel: FunctionComponent<FieldMenuProps>;
  /** Whether the page offers the functions that the menu needs. */
  readonly canOpen?: (editor: Editor) => boolean;
}

/** Opens a panel at a click on fields of certain kinds. One panel of a kind is open at a time. */
export function fieldMenu({
  name,
  pluginKey,
  fields,
  panel,
  canOpen = () => true,
}: FieldMenuOptions): Extension {
  let host: FloatingMenuHost | undefined;
  let menu: HostedMenu<PanelProps> | undefined;
  return Extension.create({
    name,
    addProseMirrorPlugins() {
      const { editor } = this;
      return [
        new Plugin({
          key: new PluginKey(pluginKey),
          props: {
            handleDOMEvents: {
              click(_, { target }) {
                const place = fieldAt(editor, target, fields);
                if (!place) return false;
                menu?.close();
                if (!mayChange(editor, place.node) || !canOpen(editor)) return false;
                host ??= new FloatingMenuHost(`zr_field_menu ${name}`);
                menu = openPanel(editor, host, place, panel);
                return true;
              },
            },
          },
        }),
      ];
    },
  });
}

interface FieldPlace extends PlacedNode {
  readonly element: HTMLElement;
}

/** The field of one of these kinds in which an event took place. */
function fieldAt(
  { view, state }: Editor,
  target: EventTarget | null,
  fields: readonly string[],
): FieldPlace | null {
  const element =
    target instanceof Element && target.closest<HTMLElement>(fields.map((each) => `.${each}`).join());
  if (!element || !view.dom.contains(element)) return null;
  const inside = view.posAtDOM(element, 0);
  // Nothing can stand inside most fields: the place found for them is before or behind them.
  for (const position of [inside, inside - 1]) {
    const node = position >= 0 ? state.doc.nodeAt(position) : null;
    if (node && fields.includes(node.type.name) && view.nodeDOM(position) === element)
      return { node, position, element };
  }
  return null;
}

export function mayChange(editor: Editor, { attrs }: Node): boolean {
  return editor.isEditable && !attrs.readOnly;
}

function openPanel(
  editor: Editor,
  host: FloatingMenuHost,
  { element, position, node }: FieldPlace,
  panel: FunctionComponent<FieldMenuProps>,
): HostedMenu<PanelProps> {
  const field = new FollowedNode(editor, position);
  const wasFocused = document.activeElement === element;
  let rect = element.getBoundingClientRect();
  const refresh = () => {
    const place = field.find();
    if (!place) return menu.close();
    menu.update({ node: place.node });
    // Other words in the field, or before it, may have moved it.
    host.maybeUpdatePosition();
  };
  const menu = openInHost<PanelProps>({
    editor,
    host,
    content: FocusedPanel,
    props: { panel, editor, node, findField: () => field.find(), onClose: () => menu.close() },
    anchor: () => {
      const place = field.find();
      const drawn = place && editor.view.nodeDOM(place.position);
      if (drawn instanceof Element) rect = drawn.getBoundingClientRect();
      return rect;
    },
    closesOn: "click",
    onClose(isFocusFree) {
      editor.off("update", refresh);
      field.end();
      // Whoever came by the keys goes on from there.
      if (wasFocused && isFocusFree && element.isConnected) element.focus();
    },
  });
  editor.on("update", refresh);
  return menu;
}

interface PanelProps extends FieldMenuProps {
  readonly panel: FunctionComponent<FieldMenuProps>;
}

/** Takes the keys: Tab goes on to the panel's controls, Escape back to the field. */
function FocusedPanel({ panel: Panel, ...props }: PanelProps) {
  const element = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The panel is put into the page only once it is drawn.
    const frame = requestAnimationFrame(() => {
      const hasFocus = element.current?.contains(document.activeElement);
      if (!hasFocus) element.current?.focus({ preventScroll: true });
    });
    return () => cancelAnimationFrame(frame);
  }, []);
  const closeOnEscape = (event: KeyboardEvent<HTMLElement>) => {
    // A list that is open beside the panel closes first.
    const isInside = event.target instanceof Element && event.currentTarget.contains(event.target);
    if (event.key !== "Escape" || !isInside) return;
    event.stopPropagation();
    props.onClose();
  };
  return (
    <div
      ref={element}
      role="dialog"
      aria-label="Change field"
      tabIndex={-1}
      className="outline-none"
      onKeyDown={closeOnEscape}
    >
      <AboveDialogsContext value={true}>
        <Panel {...props} />
      </AboveDialogsContext>
    </div>
  );
}

/** Gives a field other values, wherever it stands by now. */
export function writeField(
  { editor, findField }: Pick<FieldMenuProps, "editor" | "findField">,
  values: Readonly<Record<string, unknown>>,
): void {
  const place = findField();
  if (!place) return;
  const { tr } = editor.state;
  tr.setNodeMarkup(place.position, null, { ...place.node.attrs, ...values });
  editor.view.dispatch(tr.setMeta(actionItemAttrChangeMeta, true));
}
