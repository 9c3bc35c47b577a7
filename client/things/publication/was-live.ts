import type { AgentTemplatePublication } from "@/api/types";

/** Whether people could install a version, also if its listing has ended since. */
export function wasLive({ status }: AgentTemplatePublication): boolean {
  return status === "approved" || status === "unpublished";
}
