import type { Connection } from "@/api/types";

/** What the service knows of a connector for one person, in its order. */
export interface ConnectorRows {
  /** Tells what the connector is: as it is offered, or else the first connection. */
  readonly primary: Connection;
  /** The person's accounts; without any, the connector as it is offered. */
  readonly own: readonly Connection[];
  /** What others share with the person. */
  readonly shared: readonly Connection[];
}

export function connectorRowsOf(rows: readonly Connection[]): ConnectorRows | null {
  const primary = rows.find(({ id }) => !id) ?? rows[0];
  if (!primary) return null;
  const own = rows.filter(({ share }) => !share);
  const accounts = own.filter(({ id }) => id);
  // Who has an account isn't offered the first one any more.
  return { primary, own: accounts.length > 0 ? accounts : own, shared: rows.filter(({ share }) => share) };
}
