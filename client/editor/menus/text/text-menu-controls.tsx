/*
 * Lays out the content of the text menu: block type on top, a grid of format buttons below, and a
 * comment button at the end when commenting is possible. The flags of textMenuState flow down into
 * the buttons, and clicks go back through textMenuCommands to the editor, whose next state sets
 * the flags again. Whether the link popover is open is held by the parent, because a keyboard
 * shortcut opens it too.
 */
import type { Editor } from "@tiptap/core";
import { useEditorState } from "@tiptap/react";
import { SetLinkPopover } from "@/client/editor/menus/link/set-link-popover";
import { Toolbar } from "@/client/editor/menus/toolbar";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { BlockTypeMenu } from "./block-type-menu";
import { textMenuCommands } from "./text-menu-commands";
import { textMenuState } from "./text-menu-state";

interface TextMenuControlsProps {
  readonly editor: Editor;
  /**
   * Controlled by the parent: the popover asks for a change through onLinkingChange and shows it
   * only once this prop has changed.
   */
  readonly isLinking: boolean;
  readonly onLinkingChange: (isLinking: boolean) => void;
  /**
   * Undefined where comments aren't offered. The button then stays away, even if the selected text
   * could take a comment.
   */
  readonly onComment: (() => void) | undefined;
}

export function TextMenuControls({ editor, isLinking, onLinkingChange, onComment }: TextMenuControlsProps) {
  // The selector runs as the editor changes, but the component renders again only when the
  // resulting flags differ. Moving the selection within plain text of one paragraph therefore
  // costs no render if every flag stays the same.
  const state = useEditorState({ editor, selector: (current) => textMenuState(current.editor) });
  // Built anew on each render, which is cheap: the handlers are closures that hold only the
  // editor.
  const commands = textMenuCommands(editor);
  return (
    <Toolbar.Wrapper isVertical aria-label="Text" className="w-40">
      <BlockTypeMenu {...state} {...commands} />
      <Toolbar.Divider horizontal />
      <div className="grid grid-cols-5 gap-0.5">
        <FormatButton
          label="Bold"
          icon="IconBold"
          shortcut={["Mod", "B"]}
          active={state.isBold}
          onClick={commands.onBold}
        />
        <FormatButton
          label="Italic"
          icon="IconItalic"
          shortcut={["Mod", "I"]}
          active={state.isItalic}
          onClick={commands.onItalic}
        />
        <FormatButton
          label="Strikethrough"
          icon="IconStrikeThrough"
          shortcut={["Mod", "Shift", "S"]}
          active={state.isStrike}
          onClick={commands.onStrike}
        />
        <SetLinkPopover
          editor={editor}
          onSetLink={commands.onLink}
          isOpen={isLinking}
          onOpenChange={onLinkingChange}
        />
        <FormatButton
          label="Code"
          icon="IconCode"
          shortcut={["Mod", "E"]}
          active={state.isCode}
          onClick={commands.onCode}
        />
        <FormatButton
          label="Bullet list"
          icon="IconBulletList"
          active={state.isBulletList}
          onClick={commands.onBulletList}
        />
        <FormatButton
          label="Numbered list"
          icon="IconNumberedList"
          active={state.isNumberedList}
          onClick={commands.onNumberedList}
        />
        <FormatButton
          label="Todo list"
          icon="IconPlanning"
          active={state.isTodoList}
          onClick={commands.onTodoList}
        />
        <FormatButton
          label="Blockquote"
          icon="IconOpenQuote2"
          active={state.isBlockquote}
          onClick={commands.onBlockquote}
        />
        <FormatButton label="Code block" icon="IconCodeBrackets" onClick={commands.onCodeBlock} />
      </div>
      {onComment && state.canComment && (
        <>
          <Toolbar.Divider horizontal />
          <Toolbar.Button
            tooltip="Comment"
            tooltipShortcut={["Mod", "Alt", "M"]}
            buttonSize="small"
            className="w-full justify-start"
            analyticsId="comment-on-selection"
            analyticsCategory="canvas-editor"
            onClick={() => onComment()}
          >
            <Icon name="IconBubbleText" />
            Comment
          </Toolbar.Button>
        </>
      )}
    </Toolbar.Wrapper>
  );
}

interface FormatButtonProps {
  readonly label: string;
  readonly icon: IconName;
  readonly shortcut?: readonly string[];
  /**
   * Left out by a button that has no on or off state, such as the code block one. Toolbar.Button
   * then sets no aria-pressed, whereas false would announce a toggle that is off.
   */
  readonly active?: boolean;
  readonly onClick: () => void;
}

function FormatButton({ label, icon, shortcut, active, onClick }: FormatButtonProps) {
  // The analytics id is derived from the label, so rewording a label also renames its event:
  // "Bullet list" gives "format-bullet-list". Only the first space is replaced, which is enough
  // for labels of one or two words.
  return (
    <Toolbar.Button
      tooltip={label}
      tooltipShortcut={shortcut}
      active={active}
      className="h-6 w-full min-w-0"
      analyticsId={`format-${label.toLowerCase().replace(" ", "-")}`}
      analyticsCategory="canvas-editor"
      onClick={onClick}
    >
      <Icon name={icon} size={12} />
    </Toolbar.Button>
  );
}
