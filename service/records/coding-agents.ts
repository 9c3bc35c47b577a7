/*
 * Keeps the coding agents of each organisation and answers from one person's point of view.
 * `codingAgentsFor` turns the stored list of connected users into a single `connected` flag, and
 * `hasCodingAgent` builds on that result, so both agree on who is connected.
 */
import type { CodingAgent } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import type { Person } from "./people";

/** A connector that may write code for the people who connected it. */
export interface CodingAgentRecord extends StoredRecord, Omit<CodingAgent, "connected"> {
  readonly organization_id: string;
  readonly connected_user_ids: readonly string[];
}

export const codingAgents = collection<CodingAgentRecord>("coding-agents");

const codingAgentsOf = lookup(codingAgents, ({ organization_id }) => organization_id);

export function codingAgentsFor(store: Store, person: Person): CodingAgent[] {
  return codingAgentsOf(store, person.organization_id).map(
    ({ listing_id, name, capabilities, connected_user_ids }) => ({
      listing_id,
      name,
      capabilities,
      connected: connected_user_ids.includes(person.id),
    }),
  );
}

/** Whether code can be written by it for this person. */
export function hasCodingAgent(store: Store, person: Person, listingId: string): boolean {
  // One agent must meet all three conditions. The list covers the person's own organisation, so a
  // listing known only elsewhere gives false.
  return codingAgentsFor(store, person).some(
    ({ listing_id, connected, capabilities }) =>
      listing_id === listingId && connected && capabilities.includes("coding_agent"),
  );
}
