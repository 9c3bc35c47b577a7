/** How much a model reads at once, such as "200K context window". */
export function formatContextWindow(tokens: number | null | undefined): string | null {
  if (!tokens) return null;
  return `${shortCount(tokens)} context window`;
}

function shortCount(count: number): string {
  if (count >= 1_000_000) return `${Math.round(count / 1_000_000)}M`;
  if (count >= 1000) return `${Math.round(count / 1000)}K`;
  return String(count);
}
