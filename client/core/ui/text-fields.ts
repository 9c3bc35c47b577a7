/** A selector of what takes typed text. Some fields are editable as plain text only. */
export const TEXT_FIELDS = "input, textarea, [contenteditable]:not([contenteditable=false])";
