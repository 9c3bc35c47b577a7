export interface TextPosition {
  readonly textNode: Text;
  readonly offset: number;
}

/** Gives an editable element the focus, with the caret behind its text. */
export function placeCaretAtEnd(editor: HTMLElement): void {
  editor.focus();
  document.getSelection()?.selectAllChildren(editor);
  document.getSelection()?.collapseToEnd();
}

/** Where typing goes on: behind the selection in the editor, else behind its text. The editor takes the focus. */
export function caretTextPositionAtEnd(editor: HTMLElement): TextPosition | null {
  const selection = document.getSelection();
  if (!selection) return null;
  if (selectedRange(editor)) {
    const { endContainer, endOffset } = selection.getRangeAt(0);
    editor.focus();
    selection.collapse(endContainer, endOffset);
  } else {
    placeCaretAtEnd(editor);
  }
  const { focusNode, focusOffset } = selection;
  if (focusNode instanceof Text) return { textNode: focusNode, offset: focusOffset };
  const before = focusNode?.childNodes[focusOffset - 1];
  if (before instanceof Text) return { textNode: before, offset: before.length };
  const textNode = document.createTextNode("");
  insertNodesAtSelection(editor, [textNode]);
  return { textNode, offset: 0 };
}

/** Puts nodes in place of what is selected in the editor, else behind its text, with the caret after them. */
export function insertNodesAtSelection(editor: HTMLElement, nodes: readonly Node[]): void {
  const last = nodes.at(-1);
  if (!last) return;
  const range = selectedRange(editor);
  if (range) {
    range.deleteContents();
    const content = document.createDocumentFragment();
    content.append(...nodes);
    range.insertNode(content);
  } else {
    editor.append(...nodes);
  }
  const selection = document.getSelection();
  if (last instanceof Text) selection?.collapse(last, last.length);
  else selection?.setPosition(last.parentNode, placeOf(last) + 1);
}

/** Whether nothing is selected and the caret stands right behind the node. */
export function isCaretAfterNode(node: Node): boolean {
  const selection = document.getSelection();
  if (selection?.rangeCount !== 1 || !selection.isCollapsed) return false;
  const { focusNode, focusOffset } = selection;
  if (focusNode === node) return node instanceof Text && focusOffset === node.length;
  return focusNode !== null && focusNode === node.parentNode && focusOffset === placeOf(node) + 1;
}

/** What is selected inside the editor, be it only the caret. */
export function selectedRange(editor: HTMLElement): Range | null {
  const selection = document.getSelection();
  const range = selection?.rangeCount ? selection.getRangeAt(0) : null;
  return range && editor.contains(range.commonAncestorContainer) ? range : null;
}

function placeOf(node: Node): number {
  return node.parentNode ? [...node.parentNode.childNodes].indexOf(node as ChildNode) : -1;
}
