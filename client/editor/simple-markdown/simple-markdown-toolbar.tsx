/*
 * Floats a small toolbar over the selected text of a markdown field. The table of controls pairs
 * each button with the name of a flag in textMenuState and of a handler in textMenuCommands, so a
 * new button needs an entry there and no markup. A click runs the handler, the editor changes, and
 * the flags read again from it show the button as pressed.
 */
import type { Editor } from "@tiptap/core";
import { useEditorState } from "@tiptap/react";
import { Fragment } from "react";
import { FloatingPanel } from "@/client/editor/menus/panel/floating-panel";
import { textMenuCommands } from "@/client/editor/menus/text/text-menu-commands";
import { textMenuState } from "@/client/editor/menus/text/text-menu-state";
import { Toolbar } from "@/client/editor/menus/toolbar";
import { Icon } from "@/client/kit/icons/icon";

/** In groups, with a line between them. */
const CONTROLS = [
  [
    { label: "Bold", icon: "IconBold", shortcut: ["Mod", "B"], state: "isBold", command: "onBold" },
    { label: "Italic", icon: "IconItalic", shortcut: ["Mod", "I"], state: "isItalic", command: "onItalic" },
    {
      label: "Strikethrough",
      icon: "IconStrikeThrough",
      shortcut: ["Mod", "Shift", "S"],
      state: "isStrike",
      command: "onStrike",
    },
  ],
  [{ label: "Code", icon: "IconCode", shortcut: ["Mod", "E"], state: "isCode", command: "onCode" }],
  [
    {
      label: "Bullet list",
      icon: "IconBulletList",
      shortcut: undefined,
      state: "isBulletList",
      command: "onBulletList",
    },
    {
      label: "Numbered list",
      icon: "IconNumberedList",
      shortcut: undefined,
      state: "isNumberedList",
      command: "onNumberedList",
    },
  ],
] as const;

/** Formats the selected text of a markdown field. */
export function SimpleMarkdownToolbar({ editor }: { readonly editor: Editor }) {
  return (
    <FloatingPanel editor={editor} menuKey="simpleMarkdownMenu" shouldShow={hasSelectedText}>
      <Controls editor={editor} />
    </FloatingPanel>
  );
}

function Controls({ editor }: { readonly editor: Editor }) {
  // Renders again only when one of the flags differs. All flags of the text menu are compared,
  // including those that have no button here.
  const active = useEditorState({ editor, selector: (current) => textMenuState(current.editor) });
  const commands = textMenuCommands(editor);
  // Each group after the first is preceded by a divider, so three groups get two lines and none
  // stands at an edge. The label of its first control serves as the group's key, so labels have to
  // be unique. The names in the table are literal types, which lets the compiler check every
  // lookup of a flag or handler.
  return (
    <Toolbar.Wrapper aria-label="Text">
      {CONTROLS.map((group, index) => (
        <Fragment key={group[0].label}>
          {index > 0 && <Toolbar.Divider />}
          {group.map(({ label, icon, shortcut, state, command }) => (
            <Toolbar.Button
              key={label}
              buttonSize="iconSmall"
              tooltip={label}
              tooltipShortcut={shortcut}
              active={active[state]}
              analyticsId={`format-${label.toLowerCase().replace(" ", "-")}`}
              analyticsCategory="simple-markdown-editor"
              onClick={commands[command]}
            >
              <Icon name={icon} />
            </Toolbar.Button>
          ))}
        </Fragment>
      ))}
    </Toolbar.Wrapper>
  );
}

/**
 * Passed to the panel as a plain function outside the components, so it stays the same between
 * renders.
 */
function hasSelectedText({ isEditable, state: { doc, selection } }: Editor): boolean {
  // A selection can be non-empty and still hold no text, for example one that spans two empty
  // paragraphs. textBetween then gives "" and the toolbar stays away. The cheap checks come first,
  // so the text is read only for an editable field with a real selection.
  return isEditable && !selection.empty && doc.textBetween(selection.from, selection.to) !== "";
}
