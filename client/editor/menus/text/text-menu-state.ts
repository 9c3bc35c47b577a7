/*
 * Reads from the editor, in one pass, which formats and block types the selection has. The result
 * is a flat object of booleans, so that useEditorState can compare two results field by field and
 * skip renders that would change nothing. The flags aren't exclusive: a paragraph inside a bullet
 * list sets both isParagraph and isBulletList.
 */
import type { Editor } from "@tiptap/core";
import { getCommentableRanges } from "@/client/editor/comments/commentable-ranges";

export interface TextMenuState {
  /** Whether there is text to comment on. */
  readonly canComment: boolean;
  readonly isBold: boolean;
  readonly isItalic: boolean;
  readonly isStrike: boolean;
  readonly isCode: boolean;
  readonly isBulletList: boolean;
  readonly isNumberedList: boolean;
  readonly isTodoList: boolean;
  /**
   * Follows the node blockquoteFigure, since the kit's own blockquote is turned off in
   * starterKitOptions.
   */
  readonly isBlockquote: boolean;
  readonly isHeading1: boolean;
  readonly isHeading2: boolean;
  readonly isHeading3: boolean;
  readonly isHeading4: boolean;
  readonly isHeading5: boolean;
  readonly isHeading6: boolean;
  readonly isParagraph: boolean;
}

/** The state of the text menu's buttons for the selected text. */
export function textMenuState(editor: Editor): TextMenuState {
  const { doc, selection } = editor.state;
  // The level is part of the question: in a heading of level 2, isHeading(2) is true and
  // isHeading(3) is false.
  const isHeading = (level: number) => editor.isActive("heading", { level });
  return {
    canComment: getCommentableRanges(doc, selection.from, selection.to).length > 0,
    isBold: editor.isActive("bold"),
    isItalic: editor.isActive("italic"),
    isStrike: editor.isActive("strike"),
    isCode: editor.isActive("code"),
    isBulletList: editor.isActive("bulletList"),
    isNumberedList: editor.isActive("orderedList"),
    isTodoList: editor.isActive("taskList"),
    isBlockquote: editor.isActive("blockquoteFigure"),
    isHeading1: isHeading(1),
    isHeading2: isHeading(2),
    isHeading3: isHeading(3),
    isHeading4: isHeading(4),
    isHeading5: isHeading(5),
    isHeading6: isHeading(6),
    isParagraph: editor.isActive("paragraph"),
  };
}
