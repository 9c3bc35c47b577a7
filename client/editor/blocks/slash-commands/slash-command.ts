/*
 * Connects the suggestion plugin to the slash list. The plugin finds the "/" and its query,
 * `isCommandLine` decides whether the line qualifies, and `popupAtCaret` mounts the React list and
 * hands it queries and keys. A chosen command comes back through `runSlashCommand`, which removes
 * the typed text and applies the block in its place.
 */
import { shift } from "@floating-ui/dom";
import { type Editor, Extension } from "@tiptap/core";
import { type EditorState, PluginKey } from "@tiptap/pm/state";
import { ReactRenderer } from "@tiptap/react";
import { Suggestion, type SuggestionOptions } from "@tiptap/suggestion";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import type { SlashCommand } from "./slash-command-groups";
import {
  type SlashCommandMenuHandle,
  SlashCommandMenuList,
  type SlashCommandMenuListProps,
} from "./slash-command-menu-list";

const VIEWPORT_MARGIN_PX = 16;

/**
 * Shared by the plugin and `shouldShow`, which looks up under this key whether the list is already
 * open.
 */
const slashCommandKey = new PluginKey<{ readonly active: boolean }>("slashCommand");

/** Offers blocks where somebody begins a paragraph of the document with "/". */
export const slashCommand = Extension.create({
  name: "slashCommand",
  priority: 200,
  addProseMirrorPlugins() {
    return [
      Suggestion<never, SlashCommand>({
        pluginKey: slashCommandKey,
        editor: this.editor,
        char: "/",
        allowSpaces: true,
        startOfLine: true,
        offset: { mainAxis: 8, crossAxis: 16 },
        floatingUi: { middleware: [shift({ padding: VIEWPORT_MARGIN_PX })] },
        allow: ({ state }) => isCommandLine(state),
        // What others write may change the line, but opens nothing here.
        shouldShow: ({ editor, transaction }) =>
          !isFromSharedDocument(transaction) || slashCommandKey.getState(editor.state)?.active === true,
        // After Escape the next letter asks again.
        shouldResetDismissed: ({ transaction }) =>
          transaction.docChanged && !isFromSharedDocument(transaction),
        command: ({ editor, props }) => runSlashCommand(editor, props),
        render: () => popupAtCaret(),
      }),
    ];
  },
});

/**
 * Holds for a paragraph that begins with "/" and lies directly in the document, at depth 1, or
 * anywhere inside a column. Paragraphs in list items or table cells outside a column are refused.
 */
function isCommandLine({ selection: { $from } }: EditorState): boolean {
  const { parent } = $from;
  if (parent.type.name !== "paragraph" || !parent.textContent.startsWith("/")) return false;
  // Walks the ancestors from the document at depth 0 down to the paragraph's parent.
  const isInColumn = Array.from({ length: $from.depth }, (_, depth) => $from.node(depth)).some(
    ({ type }) => type.name === "column",
  );
  // Two spaces end the query: the line is meant as text.
  return ($from.depth === 1 || isInColumn) && !parent.textContent.endsWith("  ");
}

function runSlashCommand(editor: Editor, { action }: SlashCommand): void {
  const { $from } = editor.state.selection;
  const text = $from.nodeBefore?.text;
  // With "/tab" in the document's first paragraph and the caret behind it, `pos` is 5 and the text
  // 4 long, so `from` is 5 - 4 + 0 = 1 and 1 to 5 is deleted. If the text node before the caret
  // has no slash, -1 becomes 0 and deletion begins at that node.
  const from = text === undefined ? $from.start() : $from.pos - text.length + Math.max(0, text.indexOf("/"));
  // Deletion and action share one chain, hence one transaction: the action already finds the line
  // without its query.
  action(editor.chain().focus().deleteRange({ from, to: $from.pos })).run();
}

function popupAtCaret(): ReturnType<NonNullable<SuggestionOptions<never, SlashCommand>["render"]>> {
  let list: ReactRenderer<SlashCommandMenuHandle, SlashCommandMenuListProps> | undefined;
  let unmount: (() => void) | undefined;
  return {
    onStart({ editor, query, command, mount }) {
      list = new ReactRenderer(SlashCommandMenuList, {
        editor,
        props: { editor, query, command },
        className: "slash-command-popup z-40 max-w-64",
      });
      // Others may write above the line without the text growing as a whole.
      unmount = mount(list.element, { autoUpdate: { animationFrame: true } });
    },
    // `editor` isn't passed again, as `updateProps` merges into the props given at the start.
    onUpdate: ({ query, command }) => list?.updateProps({ query, command }),
    // Until React has set the ref, and after the exit, keys count as unused and go to the editor.
    onKeyDown: ({ event }) => list?.ref?.onKeyDown(event) ?? false,
    onExit() {
      // Positioning ends first, while the element it follows still exists.
      unmount?.();
      list?.destroy();
      list = undefined;
    },
  };
}
