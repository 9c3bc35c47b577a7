/** A selector of what takes typed text. Some fields are editable as plain text only. */
export const TEXT_FIELDS = "input, textarea, [contenteditable]:not([contenteditable=false])";

/** Whether the caret stands in a field. What comes late and is there to write in leaves it where it is. */
export function isWriting(): boolean {
  return document.activeElement?.matches(TEXT_FIELDS) ?? false;
}
