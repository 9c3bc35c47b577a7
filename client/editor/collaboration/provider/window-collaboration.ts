import { getDefaultStore } from "jotai";
import { fetchCollaborationToken } from "@/client/core/api/collaboration-token";
import { sessionAtom } from "@/client/core/session/session";
import { getSessionIdentity, onSessionChange } from "@/client/core/session/session-change";
import { env } from "@/shared/env/page-env";
import { KorvelCollaborationProvider } from "./collaboration-provider";

// Whoever opens documents imports the provider from here. So every window is ready as soon as this code is there,
// and the start of a page needn't load it.
KorvelCollaborationProvider.configure(
  env.COLLABORATION_SERVER_BASE_URL,
  fetchCollaborationToken,
  getSessionIdentity,
);
onSessionChange(() => KorvelCollaborationProvider.closeAll());
// Views that stand until the page has left may have asked for their documents once more.
getDefaultStore().sub(sessionAtom, () => {
  if (!getDefaultStore().get(sessionAtom).user) KorvelCollaborationProvider.closeAll();
});
window.addEventListener("online", reconnectCollaborationWebsocket);

export function reconnectCollaborationWebsocket(): void {
  KorvelCollaborationProvider.reconnectWebsocket();
}

export { KorvelCollaborationProvider };
