import { connectionAccounts } from "../records/connection-accounts";
import { connectionShares, sharesOfConnection } from "../records/connection-shares";
import { mcpDescriptions } from "../records/mcp-descriptions";
import { mcpServers } from "../records/mcp-servers";
import type { Store } from "../store/store";

/**
 * Forgets an account or a server with its secrets. Nobody it was shared with can use it any more; what they had of an
 * account waits for its owner to connect again.
 */
export function removeConnection(store: Store, id: string): void {
  store.transaction(() => {
    if (mcpServers(store).get(id)) {
      for (const share of sharesOfConnection(store, id)) connectionShares(store).remove(share.id);
    }
    connectionAccounts(store).remove(id);
    mcpServers(store).remove(id);
    mcpDescriptions(store).remove(id);
  });
}
