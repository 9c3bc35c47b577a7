/*
 * Ties each filter name in the page's address to a label and to request parameters. The valid
 * names are derived from the `FILTERS` table, so a new entry there extends the type as well.
 */
import type { operations } from "@/api/types";

/** What the address of the page says. */
export interface ConnectorSettingsSearch {
  readonly query?: string | undefined;
  /** A `ConnectorSettingsFilter`; all connectors without one. */
  readonly filter?: string | undefined;
  /** Ids. */
  readonly categories?: string[] | undefined;
}

export type ConnectorSettingsQuery = NonNullable<
  operations["listOrgConnectorSettings"]["parameters"]["query"]
>;

interface FilterRules {
  readonly label: string;
  /** What the service is asked for. */
  readonly request: Pick<ConnectorSettingsQuery, "connected" | "recommended" | "enabled">;
}

/**
 * `satisfies` checks the entries but keeps their exact keys for the type below. "Disabled" sends
 * `enabled: false`, which differs from "All", where the parameter is absent.
 */
const FILTERS = {
  all: { label: "All", request: {} },
  connected: { label: "Connected", request: { connected: true } },
  recommended: { label: "Recommended", request: { recommended: true } },
  enabled: { label: "Enabled", request: { enabled: true } },
  disabled: { label: "Disabled", request: { enabled: false } },
} satisfies Record<string, FilterRules>;

export type ConnectorSettingsFilter = keyof typeof FILTERS;

export const connectorSettingsFilters: Readonly<Record<ConnectorSettingsFilter, FilterRules>> = FILTERS;

export function connectorSettingsFilterOf({
  filter = "all",
}: ConnectorSettingsSearch): ConnectorSettingsFilter {
  // Looks at own keys only: "toString" is inherited by the object, yet it must lead to "all" like
  // any unknown name.
  return Object.hasOwn(FILTERS, filter) ? (filter as ConnectorSettingsFilter) : "all";
}
