import { forbidden } from "../contract/service-error";
import { connectorSetting } from "../records/connector-settings";
import type { Store } from "../store/store";
import type { Connector } from "./catalogue";
import { disabledReason } from "./connection-answers";

/** Nobody begins to use what their organisation has switched off. Servers of no connector are never switched off. */
export function refuseDisabled(store: Store, organizationId: string, connector: Connector | undefined): void {
  if (!connector) return;
  const setting = connectorSetting(store, organizationId, connector.key);
  if (!setting.is_enabled) throw forbidden(disabledReason(connector.name, setting.disabled_reason));
}
