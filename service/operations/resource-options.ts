/*
 * Turns stored records into options with a key and a label, narrowed to the user's organisation
 * and to the words searched for. The operations hand their requests to a few helpers: things from
 * outside lists, channels, repositories built on channels, and colleagues. These first let
 * checkConnected refuse systems that the organisation hasn't connected. Folders and email
 * recipients come from here and skip that check. Nothing is written.
 */
import type { ExternalChannelType, ResourceOption } from "@/api/types";
import { channels } from "../records/channels";
import { checkConnected, type ListedSystem } from "../records/connected-systems";
import { folders } from "../records/folders";
import { thingsIn } from "../records/outside-things";
import { fullName, matchesPerson, people, userAnswer } from "../records/people";
import { hasWords, searchWords } from "../records/search";
import { slackTeamOf } from "../records/slack-channels";
import { canChange } from "../rights/levels";
import { type OperationRequest, operations } from "./operations";

/**
 * One operation's request type serves the helpers of all lists, cut down to the four fields that
 * they read.
 */
type OptionsRequest = Pick<
  OperationRequest<"listLinearStateOptions">,
  "user" | "query" | "store" | "service"
>;
type Options = { data: ResourceOption[] };

/** Organisations have thousands: who doesn't find theirs among these types on. */
const MOST_CHANNELS = 200;

/** What a person can choose from in outside systems and here, for pills in texts and for proposed changes. */
export const resourceOptions = operations({
  listSlackChannelOptions: (request) => channelOptions("slack_channel", request),
  listDiscordChannelOptions: (request) => channelOptions("discord_channel", request),
  listMicrosoftTeamsChannelOptions: (request) => channelOptions("microsoft_teams_channel", request),

  listLinearTeamOptions: (request) => options(request, "linear/teams"),
  listLinearStateOptions: (request) => options(request, "linear/states"),
  listLinearPriorityOptions: (request) => options(request, "linear/priorities"),
  listLinearIssueLabelOptions: (request) => options(request, "linear/issue_labels"),
  listLinearCycleOptions: (request) => options(request, "linear/cycles"),
  listLinearProjectOptions: (request) => options(request, "linear/projects"),
  listLinearProjectMilestoneOptions: (request) => options(request, "linear/project_milestones"),
  listLinearProjectLabelOptions: (request) => options(request, "linear/project_labels"),
  listLinearProjectUpdateHealthOptions: (request) => options(request, "linear/project_update_healths"),
  listLinearInitiativeOptions: (request) => options(request, "linear/initiatives"),
  listLinearCustomerOptions: (request) => options(request, "linear/customers"),
  listLinearIssueOptions: (request) => options(request, "linear/issues"),
  // Issues come before projects, as the answer keeps the order in which the lists are named.
  listLinearIssueAndProjectOptions: (request) => options(request, "linear/issues", "linear/projects"),
  // The keys here are whole addresses, while the GitHub lists of people below derive a login with
  // loginOf.
  listLinearUserOptions: (request) => colleagues(request, "linear", ({ email }) => email),

  listGithubRepoOptions: (request) => repositories(request),
  // Asks for the same connection as the GitHub list, since both read the channel records of type
  // "github_repo".
  listCursorRepoOptions: (request) => repositories(request),
  listGithubIssueTypeOptions: (request) => options(request, "github/issue_types"),
  listGithubLabelOptions: (request) => options(request, "github/labels"),
  listGithubReviewerOptions: (request) => colleagues(request, "github", loginOf),
  listGithubUserOptions: (request) => colleagues(request, "github", loginOf),

  listGmailLabelOptions: (request) => options(request, "gmail/labels"),
  listGoogleDriveFolderOptions: (request) => options(request, "google_drive/folders"),
  listGoogleTaskListOptions: (request) => options(request, "google_tasks/task_lists"),
  listOnedriveFolderOptions: (request) => options(request, "onedrive/folders"),
  listOutlookMailFolderOptions: (request) => options(request, "outlook_mail/folders"),

  // Goes to peopleOptions directly and not through colleagues, so that recipients can be chosen
  // without any connected system.
  listEmailRecipientOptions: (request) => ({ data: peopleOptions(request, ({ email }) => email) }),
  listFolderOptions({ user, query, store }) {
    const words = searchWords(query.query);
    // Being able to see a folder isn't enough: canChange leaves out those that the person couldn't
    // change.
    const open = folders(store)
      .list()
      .filter(
        (folder) =>
          folder.organization_id === user.organization_id &&
          canChange(store, user, folder) &&
          hasWords(folder.name, words),
      );
    return { data: open.map(({ id, name }) => ({ key: id, label: name, url: `/folders/${id}` })) };
  },
});

/** Of several lists one after the other. What belongs to something else than `parent_key` is left out. */
function options({ user, query, store }: OptionsRequest, ...lists: `${ListedSystem}/${string}`[]): Options {
  const words = searchWords(query.query);
  const { parent_key: parent } = query;
  // The system is what stands before the first slash: "linear/issues" gives "linear". Only the
  // first list is looked at, so all lists of one call must belong to the same system.
  checkConnected(store, user.organization_id, lists[0]?.split("/", 1)[0] as ListedSystem);
  // Something without parents belongs to all and stays whatever the parent is. With parent_key
  // "EDT", parents ["DES"] are dropped, while ["EDT"] and [] stay. Without a parent_key nothing is
  // dropped here.
  const found = lists
    .flatMap((list) => thingsIn(store, user.organization_id, list))
    .filter(({ parents }) => !parent || parents.length === 0 || parents.includes(parent))
    .filter(({ option }) => hasWords(option.label, words));
  // Each option is copied, so that the answer doesn't share its objects with what thingsIn
  // returned.
  return { data: found.map(({ option }) => ({ ...option })) };
}

function channelOptions(type: ExternalChannelType, { user, query, store }: OptionsRequest): Options {
  checkConnected(store, user.organization_id, type);
  const all = channels(store)
    .list()
    .filter((channel) => channel.organization_id === user.organization_id && channel.type === type);
  const words = searchWords(query.query);
  // The cut has to follow the search. The other way round, a channel beyond the first 200 could
  // not be found by typing its name.
  const found = all.filter(({ name }) => hasWords(name, words)).slice(0, MOST_CHANNELS);
  return {
    data: found.map((channel) => {
      const slack_team = slackTeamOf(store, channel);
      // Spreading undefined adds nothing, so a channel without a Slack team has no slack_team
      // field at all.
      const data = { kind: "channel", ...(slack_team && { slack_team }) };
      return { key: channel.id, label: channel.name, url: channel.url, data };
    }),
  };
}

/** Repositories go by their names everywhere. */
function repositories(request: OptionsRequest): Options {
  // Connection check, search and upper limit are those of channelOptions. Only the key changes,
  // from the channel's id to its name; a missing url becomes null, and the channel's data is left
  // behind.
  const { data } = channelOptions("github_repo", request);
  return { data: data.map(({ label, url = null }) => ({ key: label, label, url })) };
}

/**
 * Makes the key of a person's option from the address alone, so peopleOptions needn't know how a
 * system names its people.
 */
type KeyOf = (person: { readonly email: string }) => string;

function colleagues(request: OptionsRequest, system: ListedSystem, keyOf: KeyOf): Options {
  checkConnected(request.store, request.user.organization_id, system);
  return { data: peopleOptions(request, keyOf) };
}

/**
 * Takes active people of type "user" in the same organisation. Those without an address are
 * dropped by the empty array in flatMap, because key and description are made from it. An address
 * also serves as the label where there is no full name.
 */
function peopleOptions({ user, query, store, service }: OptionsRequest, keyOf: KeyOf): ResourceOption[] {
  const words = searchWords(query.query);
  return people(store)
    .list()
    .filter(
      (person) =>
        person.organization_id === user.organization_id &&
        person.type === "user" &&
        person.status === "active" &&
        matchesPerson(person, words),
    )
    .flatMap((person) => {
      const { email } = person;
      if (!email) return [];
      const image_url = userAnswer(service, person).profile_picture_url ?? null;
      return [{ key: keyOf({ email }), label: fullName(person) ?? email, description: email, image_url }];
    });
}

/** People go by the beginning of their address there. */
function loginOf({ email }: { readonly email: string }): string {
  return email.split("@", 1)[0]?.replaceAll(".", "-") ?? email;
}
