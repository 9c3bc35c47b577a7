import type { ConnectionsGridFilter } from "./grid/grid-items";

/** What the address of the connectors' page says. */
export interface ConnectorsPageSearch {
  readonly query?: string | undefined;
  /** A `ConnectorsView`; all connectors without one. */
  readonly filter?: string | undefined;
  /** The link key of a connector to open. */
  readonly connect?: string | undefined;
  /** Of its accounts, this one. */
  readonly connectionId?: string | undefined;
  /** The id of the person for whom the link was made. A window that starts with it switches to their account. */
  readonly account?: string | undefined;
  /** Ids. */
  readonly categories?: string[] | undefined;
}

interface ViewRules {
  readonly label: string;
  /** What the service is asked for. */
  readonly request: {
    readonly connected?: boolean;
    readonly recommended?: boolean;
    readonly should_reauthorize?: boolean;
  };
  /** For what isn't in the service's list. Views that it can't belong to have none. */
  readonly gridFilter?: ConnectionsGridFilter;
}

const VIEWS = {
  all: { label: "All connectors", request: {}, gridFilter: "all" },
  connected: { label: "Connected", request: { connected: true }, gridFilter: "connected" },
  available: { label: "Available", request: { connected: false }, gridFilter: "available" },
  recommended: { label: "Recommended", request: { recommended: true } },
  reconnect: { label: "Needs reconnecting", request: { should_reauthorize: true } },
} satisfies Record<string, ViewRules>;

export type ConnectorsView = keyof typeof VIEWS;

export const connectorsViews: Readonly<Record<ConnectorsView, ViewRules>> = VIEWS;

export function connectorsViewOf({ filter = "all" }: ConnectorsPageSearch): ConnectorsView {
  return Object.hasOwn(VIEWS, filter) ? (filter as ConnectorsView) : "all";
}
