/*
 * Turns an editor into a set of handlers that buttons can call without knowing the editor. Each
 * handler builds a command chain and runs it at once, so nothing is kept between calls. The text
 * menu and the markdown field's toolbar both take their handlers from here.
 */
import type { Editor } from "@tiptap/core";

export type HeadingLevel = 1 | 2 | 3 | 4 | 5 | 6;

export interface TextMenuCommands {
  readonly onBold: () => void;
  readonly onItalic: () => void;
  readonly onStrike: () => void;
  readonly onCode: () => void;
  readonly onBulletList: () => void;
  readonly onNumberedList: () => void;
  readonly onTodoList: () => void;
  readonly onBlockquote: () => void;
  readonly onCodeBlock: () => void;
  /** Tells whether the text took the link. */
  readonly onLink: (href: string) => boolean;
  readonly onSetHeading: (level: HeadingLevel) => void;
  readonly onSetParagraph: () => void;
}

/** The commands of the text menu, for the selected text. */
export function textMenuCommands(editor: Editor): TextMenuCommands {
  // A function and not a shared chain, so that each click starts from the editor's state at that
  // moment. Focus comes first because a click on a control may have taken it from the text.
  const chain = () => editor.chain().focus();
  return {
    onBold: () => chain().toggleBold().run(),
    onItalic: () => chain().toggleItalic().run(),
    onStrike: () => chain().toggleStrike().run(),
    onCode: () => chain().toggleCode().run(),
    onBulletList: () => chain().toggleBulletList().run(),
    onNumberedList: () => chain().toggleOrderedList().run(),
    onTodoList: () => chain().toggleTaskList().run(),
    onBlockquote: () => chain().toggleBlockquote().run(),
    onCodeBlock: () => chain().toggleCodeBlock().run(),
    // The dry run comes first: if the link can't be set, the handler returns false and neither the
    // document nor the focus changes.
    onLink: (href) => editor.can().setLink({ href }) && chain().setLink({ href }).run(),
    onSetHeading: (level) => chain().setHeading({ level }).run(),
    onSetParagraph: () => chain().setParagraph().run(),
  };
}
