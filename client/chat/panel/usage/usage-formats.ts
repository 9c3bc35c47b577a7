import type { ExecutionUsage } from "@/api/types";
import { capitalize } from "@/client/core/format/words";

/** From here on a total is told in thousands or millions. */
const COMPACT_FROM = 10_000;

/** Credits as text: larger amounts to the cent, small ones exactly enough to be told apart from nothing. */
export function formatCredits(credits: unknown): string {
  const value = Number(credits);
  if (!Number.isFinite(value)) return "—";
  return value.toLocaleString("en", { maximumFractionDigits: value >= 1 ? 2 : 4 });
}

export function formatCreditTotal(credits: number): string {
  if (!Number.isFinite(credits)) return "—";
  if (Math.abs(credits) < COMPACT_FROM) return credits.toLocaleString("en", { maximumFractionDigits: 0 });
  return credits.toLocaleString("en", { notation: "compact", maximumFractionDigits: 1 });
}

export function formatUsagePercent(percent: number): string {
  if (!Number.isFinite(percent) || percent <= 0) return "0%";
  return percent < 10 ? `${percent.toFixed(1)}%` : `${Math.round(percent)}%`;
}

/** A model that no option names any more, by its id. */
export function humanizeModelId(id: string | null): string {
  if (id === null) return "Unattributed LLM usage";
  return id
    .split("-")
    .map((part) => (part.toLowerCase() === "gpt" ? "GPT" : capitalize(part)))
    .join(" ");
}

export function executionLabel({ agent, is_main_chat, title }: ExecutionUsage): string {
  if (agent) return inWords(agent);
  if (is_main_chat) return "Main chat";
  if (!title) return "Subagent";
  return `${inWords(title).replace(/^mcp /i, "MCP ")} subagent`;
}

function inWords(name: string): string {
  return capitalize(name.replaceAll("_", " "));
}
