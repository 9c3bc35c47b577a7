import type { CurrentUser } from "@/api/types";

interface Reviewer {
  readonly agentTemplatesEnabled: boolean;
  readonly role: CurrentUser["role"] | undefined;
}

/** Whether somebody decides on what is submitted to the Marketplace. */
export function canReviewMarketplace({ agentTemplatesEnabled, role }: Reviewer): boolean {
  return agentTemplatesEnabled && role === "admin";
}
