import type { SlackChannelOption } from "@/api/types";

/** The channels whose name or workspace holds every word; people may write a channel with its sign. */
export function findSlackChannels(
  channels: readonly SlackChannelOption[],
  search: string,
): readonly SlackChannelOption[] {
  const words = search.toLowerCase().replaceAll("#", " ").split(/\s+/).filter(Boolean);
  if (words.length === 0) return channels;
  return channels.filter(({ label, data }) => {
    const text = `${label} ${data?.slack_team?.name ?? ""}`.toLowerCase();
    return words.every((word) => text.includes(word));
  });
}
