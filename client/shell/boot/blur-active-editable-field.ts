const nonTextInputTypes: ReadonlySet<string> = new Set([
  "button",
  "checkbox",
  "color",
  "file",
  "hidden",
  "image",
  "radio",
  "range",
  "reset",
  "submit",
]);

/** Lets Escape leave the text field that has the focus. Answers whether it will. */
export function blurActiveEditableField(event: KeyboardEvent): boolean {
  if (event.defaultPrevented || event.isComposing) return false;
  const field = document.activeElement;
  if (!isTextField(field)) return false;
  event.preventDefault();
  // Others who hear the same key may move the focus or remove the field first. They win.
  queueMicrotask(() => {
    if (field.isConnected && document.activeElement === field) field.blur();
  });
  return true;
}

export function isTextField(element: Element | null): element is HTMLElement {
  if (element instanceof HTMLInputElement) return !nonTextInputTypes.has(element.type);
  return (
    element instanceof HTMLTextAreaElement || (element instanceof HTMLElement && element.isContentEditable)
  );
}
