import type { NativeWindow } from "@/host/platform/window";

/**
 * Gives the Tab key to the rich-text editor when the focus is in it, and to the page as usual otherwise. The native
 * window would move the focus on before the editor could indent.
 */
export function installTabKeyForwarding({ page }: NativeWindow): void {
  page.takeKeys({ key: "Tab", control: false }, async ({ shift }) => {
    // A page that can't answer is about to go; its key goes with it.
    const isHandled = await page.run(forwardTab(shift)).catch(() => true);
    if (!isHandled) page.pressKey({ key: "Tab", shift });
  });
}

/** True when the editor got the key. */
function forwardTab(shift: boolean): string {
  return `(() => {
    const editor = document.activeElement?.closest(".ProseMirror");
    const options = { key: "Tab", code: "Tab", shiftKey: ${shift}, bubbles: true, cancelable: true };
    editor?.dispatchEvent(new KeyboardEvent("keydown", options));
    return Boolean(editor);
  })()`;
}
