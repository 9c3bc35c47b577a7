import type { ExternalChannelType, ResourceOption } from "@/api/types";
import { ServiceError } from "../contract/service-error";
import { channels, channelTypeNames } from "../records/channels";
import { hasWords, searchWords } from "../records/search";
import { type OperationRequest, operations } from "./operations";

type OptionsRequest = Pick<OperationRequest<"listSlackChannelOptions">, "user" | "query" | "store">;

/** What a person can choose from in an outside tool, for pills in texts. */
export const resourceOptions = operations({
  listSlackChannelOptions: (request) => optionsOf("slack_channel", request),
  listDiscordChannelOptions: (request) => optionsOf("discord_channel", request),
  listMicrosoftTeamsChannelOptions: (request) => optionsOf("microsoft_teams_channel", request),
  listLinearTeamOptions: (request) => optionsOf("linear_team", request),
  listGithubRepoOptions: (request) => optionsOf("github_repo", request),
});

function optionsOf(
  type: ExternalChannelType,
  { user, query, store }: OptionsRequest,
): { data: ResourceOption[] } {
  const all = channels(store)
    .list()
    .filter((channel) => channel.organization_id === user.organization_id && channel.type === type);
  if (all.length === 0) {
    throw new ServiceError(409, `${channelTypeNames[type]} isn't connected`, {
      code: "integration_not_connected",
    });
  }
  const words = searchWords(query.query);
  const found = all.filter(({ name }) => hasWords(name, words));
  return { data: found.map(({ id, name, url }) => ({ key: id, label: name, url })) };
}
