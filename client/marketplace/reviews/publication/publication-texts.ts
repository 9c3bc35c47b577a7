import type { AgentTemplatePublication, User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";

export function publicationTitle({ snapshot }: Pick<AgentTemplatePublication, "snapshot">): string {
  return snapshot.title || "Untitled automation";
}

/** Undefined for who isn't known, or has neither a name nor an address. */
export function personName(user: User | undefined): string | undefined {
  return (user && userDisplayName(user)) || undefined;
}
