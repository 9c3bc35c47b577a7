import { type Editor, Extension } from "@tiptap/core";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import type { CanvasApi, EditorFeatures } from "./canvas-api";

/** Takes over what was pasted; false leaves it to the editor. */
export type PasteHandler = (data: DataTransfer) => boolean;

interface PageOfEditor {
  readonly canvasApi: CanvasApi;
  readonly features?: EditorFeatures;
  readonly onPaste?: PasteHandler | undefined;
}

interface HostPasteStorage {
  onPaste?: PasteHandler | undefined;
}

declare module "@tiptap/core" {
  interface Storage {
    hostPaste?: HostPasteStorage;
  }
}

/** Offers what is pasted to the page before the editor takes it. */
export const hostPaste = Extension.create<object, HostPasteStorage>({
  name: "hostPaste",
  priority: 2000,
  addStorage: () => ({}),
  addProseMirrorPlugins() {
    return [
      new Plugin({
        key: new PluginKey("hostPaste"),
        props: {
          handleDOMEvents: {
            // Before the editor reads it, which takes long for the very pastes that the page takes over.
            paste: (view, event) => {
              const data = view.editable ? event.clipboardData : null;
              const isTaken = data !== null && this.storage.onPaste?.(data) === true;
              if (isTaken) event.preventDefault();
              return isTaken;
            },
          },
        },
      }),
    ];
  },
});

/** Hands an editor what its page does for it at this moment. */
export function connectToPage(editor: Editor, { canvasApi, features, onPaste }: PageOfEditor): void {
  const { storage } = editor;
  const before = storage.canvasApi?.config.userCanEditCanvas;
  storage.canvasApi = canvasApi;
  if (features) storage.features = features;
  if (storage.hostPaste) storage.hostPaste.onPaste = onPaste;
  const isChanged = before !== undefined && before !== canvasApi.config.userCanEditCanvas;
  if (isChanged) editor.emit("canvasRightsChange");
}
