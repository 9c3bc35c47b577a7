/*
 * Gives tests a person's window that talks to a running test service. It fetches a token as that
 * person, opens one socket, and returns functions that open documents over it, all with the same
 * token. Nothing here closes the socket or the providers, so that is left to the caller.
 */
import {
  HocuspocusProvider,
  type HocuspocusProviderConfiguration,
  HocuspocusProviderWebsocket,
} from "@hocuspocus/provider";
import { WebSocket } from "ws";
import {
  buildCollaborationDocumentName,
  type CollaborationDocument,
} from "@/shared/collaboration/document-name";
import { NORTHWIND } from "../seeds/northwind";
import type { TestService } from "../testing";

/** A person's window: one socket, over which it opens the texts and the proposed changes of canvases. */
export async function connectWindow(service: TestService, personId: string) {
  const { data } = await service.as(personId).POST("/websockets/auth/create");
  const socket = new HocuspocusProviderWebsocket({
    url: `${service.address.replace("http", "ws")}/ws`,
    WebSocketPolyfill: WebSocket,
  });
  type Listeners = Partial<HocuspocusProviderConfiguration>;
  const open = (place: Omit<CollaborationDocument, "orgId">, listeners: Listeners = {}) => {
    // The listeners come first, so they can't replace the socket, name or token set below.
    const provider = new HocuspocusProvider({
      ...listeners,
      websocketProvider: socket,
      name: buildCollaborationDocumentName({ orgId: NORTHWIND, ...place }),
      token: data?.data.token ?? "",
    });
    // A provider that is given a shared socket doesn't attach itself to it.
    provider.attach();
    return provider;
  };
  const openText = (canvasId: string, listeners?: Listeners) =>
    open({ canvasId, isActionItems: false }, listeners);
  /** All proposed changes of a canvas, or one of them. */
  const openItems = (canvasId: string, actionItemId = "") =>
    open({ canvasId, isActionItems: true, actionItemId });
  return { socket, openText, openItems };
}
