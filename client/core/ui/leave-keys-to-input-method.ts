const CHOOSING_KEYS = new Set(["Enter", "Escape"]);

/**
 * While an input method composes a word, these keys take or leave what it suggests. Nothing on the page hears them: a
 * field would send or give up what is half written, and a menu or a window around it would close.
 */
export function leaveKeysToInputMethod(): void {
  const keepFromPage = (event: KeyboardEvent) => {
    if (event.isComposing && CHOOSING_KEYS.has(event.key)) event.stopImmediatePropagation();
  };
  window.addEventListener("keydown", keepFromPage, { capture: true });
}
