import { collection, type Store, type StoredRecord } from "../store/store";
import { organizations } from "./organizations";

/** What an organisation decided about one connector. */
interface ConnectorSettingRecord extends StoredRecord {
  readonly is_enabled: boolean;
  readonly is_recommended: boolean;
  readonly disabled_reason?: string | null;
  /** The admin who decided it. */
  readonly configured_by?: string;
}

type ConnectorSetting = Omit<ConnectorSettingRecord, "id">;

/** What most people work with. */
const FIRST_RECOMMENDED = ["gmail", "google_calendar", "google_drive", "outlook_calendar", "notion", "zoom"];

export const connectorSettings = collection<ConnectorSettingRecord>("connector-settings");

/** What holds for a connector: until somebody decides, what the organisation wants of new ones. */
export function connectorSetting(
  store: Store,
  organizationId: string,
  connectorKey: string,
): ConnectorSetting {
  const stored = connectorSettings(store).get(settingId(organizationId, connectorKey));
  if (stored) return stored;
  const isEnabled = organizations(store).get(organizationId)?.user_connections_default_enabled ?? true;
  return { is_enabled: isEnabled, is_recommended: false };
}

export function storeConnectorSetting(
  store: Store,
  organizationId: string,
  connectorKey: string,
  setting: ConnectorSetting,
): void {
  connectorSettings(store).put({ id: settingId(organizationId, connectorKey), ...setting });
}

/** Gives the people of a new organisation something to begin with, until its admins choose themselves. */
export function recommendFirstConnectors(store: Store, organizationId: string): void {
  for (const key of FIRST_RECOMMENDED) {
    storeConnectorSetting(store, organizationId, key, { is_enabled: true, is_recommended: true });
  }
}

function settingId(organizationId: string, connectorKey: string): string {
  return `${organizationId}/${connectorKey}`;
}
