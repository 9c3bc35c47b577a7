import type { ConnectionAccount } from "../records/connection-accounts";
import { type ConnectionShareRecord, connectionShares, sharesOfOwner } from "../records/connection-shares";
import type { Store } from "../store/store";
import { accountSource, type ConnectionSource, findConnectionSource } from "./connection-source";

/** What a share lets others use. It outlives an account that was disconnected, and waits for the owner's next one there. */
export function sharedSource(store: Store, share: ConnectionShareRecord): ConnectionSource | undefined {
  return (
    findConnectionSource(store, share.connection_id) ??
    accountSource({
      id: share.connection_id,
      organization_id: share.organization_id,
      user_id: share.owner_id,
      connector_key: systemOf(share) ?? "",
      connected_at: "",
      label: null,
      trouble: "It was disconnected",
      encrypted_credentials: null,
    })
  );
}

/** Those who used an earlier account of the same person go on with this one. */
export function takeLeftShares(store: Store, { id, user_id, connector_key }: ConnectionAccount): void {
  for (const share of sharesOfOwner(store, user_id)) {
    if (systemOf(share) !== connector_key || findConnectionSource(store, share.connection_id)) continue;
    connectionShares(store).patch(share.id, { connection_id: id, version: share.version + 1 });
  }
}

function systemOf({ policy }: ConnectionShareRecord): string | undefined {
  return policy.system_overrides[0]?.system;
}
