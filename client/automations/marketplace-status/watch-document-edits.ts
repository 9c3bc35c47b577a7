import type { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/window-collaboration";

type WatchedProvider = Pick<KorvelCollaborationProvider, "synced" | "document" | "on" | "off">;

/** What is loaded at first is no edit. What is written without a connection counts once the service has it. */
export function watchDocumentEdits(provider: WatchedProvider, onChange: () => void): () => void {
  let wasSynced = provider.synced;
  let isWaiting = false;
  const noteUpdate = () => {
    if (provider.synced) onChange();
    else isWaiting ||= wasSynced;
  };
  const noteSync = () => {
    if (isWaiting) onChange();
    isWaiting = false;
    wasSynced = true;
  };
  provider.document.on("update", noteUpdate);
  provider.on("synced", noteSync);
  return () => {
    provider.document.off("update", noteUpdate);
    provider.off("synced", noteSync);
  };
}
