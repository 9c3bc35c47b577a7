import {
  HocuspocusProvider,
  type HocuspocusProviderConfiguration,
  HocuspocusProviderWebsocket,
} from "@hocuspocus/provider";
import { WebSocket } from "ws";
import { buildCollaborationDocumentName } from "@/shared/collaboration/document-name";
import { NORTHWIND } from "../seeds/northwind";
import type { TestService } from "../testing";

/** A person's window: one socket, over which it opens the texts of canvases. */
export async function connectWindow(service: TestService, personId: string, address = service.address) {
  const { data } = await service.as(personId).POST("/websockets/auth/create");
  const socket = new HocuspocusProviderWebsocket({
    url: `${address.replace("http", "ws")}/ws`,
    WebSocketPolyfill: WebSocket,
  });
  const openText = (canvasId: string, listeners: Partial<HocuspocusProviderConfiguration> = {}) => {
    const provider = new HocuspocusProvider({
      ...listeners,
      websocketProvider: socket,
      name: buildCollaborationDocumentName({ orgId: NORTHWIND, canvasId, isActionItems: false }),
      token: data?.data.token ?? "",
    });
    provider.attach();
    return provider;
  };
  return { socket, openText };
}
