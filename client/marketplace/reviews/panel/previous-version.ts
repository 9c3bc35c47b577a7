import type { AgentTemplatePublication } from "@/api/types";
import { wasLive } from "@/client/things/publication/was-live";

/** The version that was live before another one was submitted; null for the first of a listing. */
export function previousVersion(
  { version }: Pick<AgentTemplatePublication, "version">,
  history: readonly AgentTemplatePublication[],
): AgentTemplatePublication | null {
  return (
    history
      .filter((other) => other.version < version && wasLive(other))
      .sort((a, b) => b.version - a.version)[0] ?? null
  );
}

/** What people have now, as long as nobody has decided; else only what they had. */
export function previousLabel(
  { status }: AgentTemplatePublication,
  previous: AgentTemplatePublication | null,
): string {
  return status === "pending" && previous?.status === "approved" ? "Currently live" : "Previously approved";
}
