import { USER_KEY } from "@/client/core/storage/keys";
import { lateModule } from "@/client/kit/late-module";

/** Asked for with every canvas that is opened; each import anew would search the whole page for what it may need. */
const collaboration = lateModule(() => import("@/client/editor/collaboration/provider/window-collaboration"));

/** Connects this window to the shared documents while the canvas's record is still on its way. */
export async function prepareDocument(): Promise<void> {
  // Who reads without an account has no part in them.
  if (!localStorage.getItem(USER_KEY)) return;
  const { KorvelCollaborationProvider: provider } = await collaboration.load();
  if (provider.collaborationServerUrl) provider.initWebsocket(provider.collaborationServerUrl);
  await provider.authToken?.get();
}
