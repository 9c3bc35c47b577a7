/*
 * Builds the context menu from what the page reports about the clicked spot and pops it up over
 * the window. Spelling items come first, then the editing commands; each half returns an empty
 * list when it has nothing to offer, and no menu opens when both do.
 */
import type { MenuItem } from "@/host/platform/menu";
import type { ContextMenuRequest, NativeWindow, Page, Windows } from "@/host/platform/window";

const SEPARATOR: MenuItem = { kind: "separator" };

/** Offers corrections and the usual commands where text can be edited or is selected. */
export function installSpellingContextMenu(window: NativeWindow, windows: Windows): void {
  window.page.on("context-menu", (request) => {
    const items = contextMenuItems(request, window.page);
    if (items.length > 0) windows.popUpMenu(window, items);
  });
}

export function contextMenuItems(request: ContextMenuRequest, page: Page): MenuItem[] {
  return [...spellingItems(request, page), ...editItems(request, page)];
}

function spellingItems({ misspelledWord, suggestions }: ContextMenuRequest, page: Page): MenuItem[] {
  if (!misspelledWord) return [];
  const corrections = suggestions.map((word) => command(word, true, () => page.replaceMisspelling(word)));
  // A disabled "No suggestions" fills the place of missing corrections, so the menu doesn't begin
  // with a separator.
  return [
    ...(corrections.length > 0 ? corrections : [command("No suggestions", false)]),
    SEPARATOR,
    command("Add to Dictionary", true, () => page.addToDictionary(misspelledWord)),
    SEPARATOR,
  ];
}

function editItems({ isEditable, selectedText }: ContextMenuRequest, page: Page): MenuItem[] {
  // A selection of blanks counts as none: in an editable field Cut and Copy turn grey while Paste
  // stays, and in plain text no editing items appear.
  const hasSelection = selectedText.trim() !== "";
  if (!isEditable && !hasSelection) return [];
  return [
    command("Cut", isEditable && hasSelection, () => page.edit("cut")),
    command("Copy", hasSelection, () => page.edit("copy")),
    command("Paste", isEditable, () => page.edit("paste")),
    ...(isEditable ? [command("Select All", true, () => page.edit("select-all"))] : []),
  ];
}

function command(label: string, enabled: boolean, run?: () => void): MenuItem {
  return { kind: "command", label, enabled, run };
}
