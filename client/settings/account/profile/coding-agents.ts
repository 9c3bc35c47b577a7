import type { CodingAgent } from "@/api/types";

/** Whether the connector can be the person's coding agent. */
export function isCodingAgentConnection({ connected, capabilities }: CodingAgent): boolean {
  return connected && capabilities.includes("coding_agent");
}

export function codingAgentOption({ listing_id, name }: CodingAgent) {
  return { value: listing_id, label: name };
}
