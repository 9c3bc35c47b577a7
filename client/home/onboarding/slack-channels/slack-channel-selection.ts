import type { SlackChannelOption, SlackChannelSelection } from "@/api/types";

export const MAX_SELECTED_SLACK_CHANNELS = 500;

/** The chosen channels by their keys, in the order in which they were chosen. */
export type SlackChannelChoice = ReadonlyMap<string, SlackChannelSelection>;

type ChannelPlace = Pick<SlackChannelOption, "key" | "data">;

/** Two workspaces may have a channel of one id. */
export function slackChannelSelectionKey(option: ChannelPlace): string {
  return keyOf(toSlackChannelSelection(option));
}

export function toSlackChannelSelection({ key, data }: ChannelPlace): SlackChannelSelection {
  return { channel_id: key, slack_team_id: data?.slack_team?.id ?? null };
}

export function choiceOf(selections: readonly SlackChannelSelection[]): SlackChannelChoice {
  return new Map(selections.map((selection) => [keyOf(selection), selection]));
}

/** The choice with all of these channels, or without any of them; nothing when it would hold too many. */
export function changeChoice(
  choice: SlackChannelChoice,
  options: readonly ChannelPlace[],
  isChosen: boolean,
): SlackChannelChoice | undefined {
  const changed = new Map(choice);
  for (const option of options) {
    if (isChosen) changed.set(slackChannelSelectionKey(option), toSlackChannelSelection(option));
    else changed.delete(slackChannelSelectionKey(option));
  }
  // Taking some away helps also where more were chosen before.
  return isChosen && changed.size > MAX_SELECTED_SLACK_CHANNELS ? undefined : changed;
}

function keyOf({ slack_team_id, channel_id }: SlackChannelSelection): string {
  return `${slack_team_id ?? "unknown"}:${channel_id}`;
}
