import { apiClient } from "@/client/core/api/api-client";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { onSessionChange } from "@/client/core/session/session-change";
import type { FetchClient } from "@/shared/service-client/create-api-client";
import {
  type BridgeConnection,
  type BridgeFailure,
  createDataStoreBridgeConnection,
} from "./bridge-connection";
import { createDataStoreRequestHandler } from "./request-handler";

interface AppFrame {
  readonly iframe: HTMLIFrameElement;
  readonly appId: string;
  /** Came with the address that the frame is about to load. */
  readonly bridgeNonce: string;
}

interface AppDataBridge {
  /** Listens to the app in a frame, from before it loads. Gives the function that ends the connection. */
  readonly connect: (frame: AppFrame) => () => void;
  /** Ends all connections. */
  readonly reset: () => void;
}

interface AppDataBridgeOptions {
  readonly fetchClient: FetchClient;
  readonly onError: (failure: BridgeFailure) => void;
}

export function createAppDataBridge({ fetchClient, onError }: AppDataBridgeOptions): AppDataBridge {
  const handler = createDataStoreRequestHandler(fetchClient);
  const connections = new Set<BridgeConnection>();

  function connect({ iframe, appId, bridgeNonce }: AppFrame): () => void {
    const pageWindow = iframe.ownerDocument.defaultView;
    if (!pageWindow) throw new Error("The app iframe must belong to a window");
    const connection = createDataStoreBridgeConnection({
      frameWindow: () => iframe.contentWindow,
      appId,
      bridgeNonce,
      handle: handler.handleRequest,
      onError,
      onDispose() {
        pageWindow.removeEventListener("message", connection.handleMessage);
        iframe.removeEventListener("load", connection.documentLoaded);
        connections.delete(connection);
      },
    });
    pageWindow.addEventListener("message", connection.handleMessage);
    iframe.addEventListener("load", connection.documentLoaded);
    connections.add(connection);
    return connection.dispose;
  }

  return {
    connect,
    reset() {
      handler.reset();
      for (const connection of [...connections]) connection.dispose();
    },
  };
}

let current: AppDataBridge | undefined;

/** The way of this window's apps to their data. It ends with the session: the next person's data isn't theirs. */
export const appDataBridge: Pick<AppDataBridge, "connect"> = {
  connect(frame) {
    current ??= createAppDataBridge({
      fetchClient: apiClient,
      onError: (failure) => appBridge.logger.warn("App data bridge failure", { ...failure }),
    });
    return current.connect(frame);
  },
};

onSessionChange(() => {
  current?.reset();
  current = undefined;
});
