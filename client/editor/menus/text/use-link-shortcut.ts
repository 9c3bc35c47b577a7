import type { Editor } from "@tiptap/core";
import { useEffect, useEffectEvent } from "react";
import { isMacPlatform } from "@/client/core/device/device";
import { showsTextMenu } from "./shows-text-menu";

/** Mod+K links selected text. Without any, the keys go on to the page's own shortcut. */
export function useLinkShortcut(editor: Editor, onLink: () => void): void {
  const press = useEffectEvent((event: KeyboardEvent) => {
    const isMod = isMacPlatform() ? event.metaKey : event.ctrlKey;
    if (event.code !== "KeyK" || !isMod || event.shiftKey || event.altKey || !showsTextMenu(editor)) return;
    event.preventDefault();
    event.stopPropagation();
    onLink();
  });
  useEffect(() => {
    // The menus load late: the editor may have gone by then.
    if (editor.isDestroyed) return undefined;
    const text = editor.view.dom;
    const listen = (event: KeyboardEvent) => press(event);
    text.addEventListener("keydown", listen);
    return () => text.removeEventListener("keydown", listen);
  }, [editor]);
}
