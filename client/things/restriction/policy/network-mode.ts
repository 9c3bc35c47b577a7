/*
 * Puts an organisation's network mode into a short label, counting the allowed patterns where the
 * mode makes use of them.
 */
import type { NetworkMode, Organization } from "@/api/types";
import { countOf } from "@/client/core/format/words";

/** Which hosts an organisation's web tools and sandboxes reach, in a few words. */
export function networkModeLabels({
  network_mode,
  allowed_url_patterns = "",
}: Pick<Organization, "network_mode" | "allowed_url_patterns">): string | undefined {
  // Blank lines don't count, so "a.example", an empty line and "b.example" make 2.
  const count = allowed_url_patterns.split("\n").filter((line) => line.trim() !== "").length;
  const domains = countOf(count, "domain");
  const labels: Record<NetworkMode, string> = {
    allow_all: "Allow all",
    block_all: "Blocked",
    trusted_sources: count > 0 ? `Trusted sources + ${domains}` : "Trusted sources",
    manual: count > 0 ? domains : "No domains",
  };
  // Without a mode there is no label.
  return network_mode && labels[network_mode];
}
