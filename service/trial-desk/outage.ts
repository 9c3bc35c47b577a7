import type { Writable } from "node:stream";
import type { TrialDesk } from "./trial-desk";

/** Remembers what the service is still sending, so that an outage also breaks open streams and sockets. */
export interface Outage {
  /** False when the service is away: the connection has been broken. */
  admits(connection: Writable): boolean;
}

export function createOutage(trialDesk: TrialDesk): Outage {
  const open = new Set<Writable>();
  trialDesk.onChange(({ outage }) => {
    if (outage) for (const connection of open) connection.destroy();
  });
  return {
    admits(connection) {
      if (trialDesk.read().outage) {
        connection.destroy();
        return false;
      }
      open.add(connection);
      connection.once("close", () => open.delete(connection));
      return true;
    },
  };
}
