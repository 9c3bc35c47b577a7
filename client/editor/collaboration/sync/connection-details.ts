/** The state of a document's connection to the service, and since when it has been so. */
export interface ConnectionDetails {
  readonly status: "connecting" | "connected" | "disconnected";
  readonly isConnected: boolean;
  readonly connectedAt: Date | null;
  readonly disconnectedAt: Date | null;
}

export const CONNECTING: ConnectionDetails = {
  status: "connecting",
  isConnected: false,
  connectedAt: null,
  disconnectedAt: null,
};

export function connected(details: ConnectionDetails, now: Date): ConnectionDetails {
  const { isConnected, connectedAt, disconnectedAt } = details;
  return {
    status: "connected",
    isConnected: true,
    connectedAt: isConnected && connectedAt ? connectedAt : now,
    disconnectedAt: isConnected ? null : disconnectedAt,
  };
}

export function disconnected({ disconnectedAt }: ConnectionDetails, now: Date): ConnectionDetails {
  return {
    status: "disconnected",
    isConnected: false,
    connectedAt: null,
    disconnectedAt: disconnectedAt ?? now,
  };
}

/** The service answers again; the document itself is still to be opened. */
export function reached(details: ConnectionDetails): ConnectionDetails {
  return details.isConnected ? details : { ...details, status: "connecting" };
}
