/** Keys that choose or leave what is open. */
const CLOSING_KEYS = new Set(["Escape", "Enter", " "]);

let isGivenBack = false;
function follow(event: Event): void {
  isGivenBack = event instanceof KeyboardEvent && CLOSING_KEYS.has(event.key);
}
// Whoever comes from outside the page pressed their key there.
for (const type of ["keydown", "pointerdown", "blur"]) {
  window.addEventListener(type, follow, { capture: type !== "blur" });
}

/** Whether the focus that just came to a button came back from what it had opened: nobody looked for the button. */
export function isFocusGivenBack(): boolean {
  return isGivenBack;
}
