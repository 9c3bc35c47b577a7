import { USER_KEY } from "@/client/core/storage/keys";

/** Connects this window to the shared documents while the canvas's record is still on its way. */
export async function prepareDocument(): Promise<void> {
  // Who reads without an account has no part in them.
  if (!localStorage.getItem(USER_KEY)) return;
  const { KorvelCollaborationProvider: provider } = await import(
    "@/client/editor/collaboration/provider/window-collaboration"
  );
  if (provider.collaborationServerUrl) provider.initWebsocket(provider.collaborationServerUrl);
  await provider.authToken?.get();
}
