/*
 * Gathers the entries of the composer menu from fixed commands, the people search and cached
 * requests for skills, canvases and folders. The hook calls one source hook for each kind, turns
 * the records into actions of one shape and joins them in a fixed order. People and resources are
 * searched by the service with the given queries, while commands and skills come back whole,
 * whatever was typed. Each source reports its own loading, so entries that are known can show
 * while others are still on their way.
 */
import { useQuery } from "@tanstack/react-query";
import type { Canvas, Folder, Group, User } from "@/api/types";
import type { ComposerAction } from "@/client/chat/composer/field/composer-action";
import { apiQueryOptions } from "@/client/core/api/queries";
import { userDisplayName } from "@/client/core/format/people";
import { type Resource, resourceHref, resourceKinds } from "@/client/core/links/resource-links";
import { AUDIENCE_MENTION_TARGETS } from "@/client/core/mentions/audience";
import { groupMentionOption, userMentionOption } from "@/client/core/mentions/mention-options";
import { usePeopleSearch } from "@/client/core/queries/use-people-search";
import { MINUTE_MS } from "@/shared/durations";
import { env } from "@/shared/env/page-env";
import { type MentionKind, userMentionToken } from "@/shared/mentions/mention-tokens";
import { composerCommands } from "./composer-commands";

const SKILLS_STALE_MS = MINUTE_MS;
const RESOURCES_STALE_MS = 30_000;
/**
 * No further page is fetched, so skills beyond the first 100 don't appear.
 */
const SKILLS_SIZE = 100;
/**
 * Asked of canvases and folders separately, so up to 16 resources can come together.
 */
const RESOURCES_SIZE = 8;

interface ComposerMenuActionsOptions {
  readonly includePeople?: boolean;
  readonly includeSkills?: boolean;
  readonly includeAudienceMentions?: boolean;
  readonly peopleQuery?: string;
  readonly resourceQuery?: string;
  readonly usageEnabled?: boolean;
}

interface ComposerMenuActions {
  readonly actions: readonly ComposerAction[];
  readonly isLoading: boolean;
  /** People and skills may still be missing, whatever is known of canvases and folders. */
  readonly isLoadingNames: boolean;
}

/** Everything that can be put into a message: commands, people, skills, and what is found of canvases and folders. */
export function useComposerMenuActions({
  includePeople = false,
  includeSkills = true,
  includeAudienceMentions = false,
  peopleQuery = "",
  resourceQuery = "",
  usageEnabled = false,
}: ComposerMenuActionsOptions): ComposerMenuActions {
  const people = usePeopleSearch(peopleQuery, {
    enabled: includePeople,
    includeGroups: includeAudienceMentions,
  });
  const skills = useSkillActions(includeSkills);
  // Trimmed, so that spaces alone search nothing and "plan " shares the cached answer of "plan".
  const resources = useResourceActions(resourceQuery.trim());
  const isLoadingNames = skills.isLoading || people.isSearching;
  // Resources stand last because the menu draws them in a section below the rest but numbers rows
  // by their place in the list. Elsewhere in the order, the arrow keys would jump between the
  // sections.
  return {
    actions: [
      ...composerCommands({ usageEnabled }),
      ...(includePeople ? peopleActions(people.users.data?.data ?? []) : []),
      ...(includePeople && includeAudienceMentions ? groupActions(people.groups.data?.data ?? []) : []),
      ...(includePeople && includeAudienceMentions ? AUDIENCES : []),
      ...skills.actions,
      ...resources.actions,
    ],
    isLoading: isLoadingNames || resources.isLoading,
    isLoadingNames,
  };
}

/**
 * Built while the module loads, which works above personAction only because function declarations
 * are hoisted; a const function there would throw.
 */
const ASSISTANT = personAction("agent", "korvel", {
  name: "Korvel",
  description: "Ask the assistant to answer",
});
const AUDIENCES = AUDIENCE_MENTION_TARGETS.map(({ target, description }) =>
  personAction("audience", target, { name: target, description }),
);

function peopleActions(users: readonly User[]): ComposerAction[] {
  const actions = users.map((user) => {
    const { label: name, description = "" } = userMentionOption(user);
    return { ...personAction("user", user.id, { name, description }), user };
  });
  // The assistant follows the sorted users and is offered even when nobody was found: Ben and Ana
  // give Ana, Ben, Korvel.
  return [...sortedByName(actions), ASSISTANT];
}

function groupActions(groups: readonly Group[]): ComposerAction[] {
  return sortedByName(
    groups.map((group) => {
      const { label: name, description = "" } = groupMentionOption(group);
      // The record goes along because the avatar takes the group's icon from it.
      return { ...personAction("group", group.id, { name, description }), group };
    }),
  );
}

function personAction(
  mentionKind: MentionKind,
  target: string,
  texts: { name: string; description: string },
) {
  // The token is what a message holds for the mention. The target id also picks the color of a
  // portrait without a picture, so a new name keeps the color.
  return {
    type: "person" as const,
    ...texts,
    mentionKind,
    mentionToken: userMentionToken(mentionKind, target, texts.name),
    mentionTargetId: target,
  };
}

/** The skills that the user has installed, and those that come with the service. */
function useSkillActions(enabled: boolean) {
  // Nothing typed is part of this query, so its cache key stays the same and further keys cause no
  // new request.
  const query = { canvas_type: ["skill" as const], installed: true, folder_id: "all", size: SKILLS_SIZE };
  const installed = useQuery({
    ...apiQueryOptions("get", "/canvas/", { params: { query } }),
    staleTime: SKILLS_STALE_MS,
    enabled,
  });
  const builtIn = useQuery({
    ...apiQueryOptions("get", "/skills/builtin"),
    staleTime: SKILLS_STALE_MS,
    enabled,
  });
  const skill = (texts: { name: string; description: string; canvasId: string; creator?: string }) =>
    ({ type: "skill", ...texts, submitOnSelect: false }) as const;
  const actions = [
    ...(installed.data?.data ?? []).map((canvas) =>
      skill({
        canvasId: canvas.id,
        name: canvas.title || "Untitled skill",
        description: String(canvas.frontmatter?.fields.description ?? ""),
        ...(canvas.creator && { creator: userDisplayName(canvas.creator) }),
      }),
    ),
    // They have no canvas to open.
    ...(builtIn.data?.data ?? []).map(({ name, description = "" }) =>
      skill({ canvasId: "", name, description }),
    ),
  ];
  // A disabled query still returns what the cache holds from an earlier use, so the skills are
  // dropped here as well.
  return {
    actions: enabled ? sortedByName(actions) : [],
    isLoading: installed.isLoading || builtIn.isLoading,
  };
}

function useResourceActions(text: string) {
  const enabled = text !== "";
  const search = { query: text, size: RESOURCES_SIZE };
  const canvases = useQuery({
    ...apiQueryOptions("get", "/canvas/", { params: { query: { ...search, folder_id: "all" } } }),
    staleTime: RESOURCES_STALE_MS,
    enabled,
  });
  const folders = useQuery({
    ...apiQueryOptions("get", "/folders", { params: { query: search } }),
    staleTime: RESOURCES_STALE_MS,
    enabled,
  });
  // Each mapper returns a list of one or none, so flatMap converts the records and leaves out
  // unwanted ones in one pass.
  const found = enabled
    ? [
        ...(canvases.data?.data ?? []).flatMap(canvasAction),
        ...(folders.data?.data ?? []).flatMap(folderAction),
      ]
    : [];
  // Sorted together, so canvases and folders mix by name: "Answer [1]" the canvas comes before
  // "Answers" the folder.
  return { actions: sortedByName(found), isLoading: canvases.isLoading || folders.isLoading };
}

function canvasAction({ id, title, canvas_type }: Canvas): ComposerAction[] {
  // Skills have entries of their own.
  if (canvas_type === "skill") return [];
  // Only "agent" becomes an automation; all other types that get here count as canvases.
  return [resourceAction({ kind: canvas_type === "agent" ? "automation" : "canvas", id }, title)];
}

function folderAction(folder: Folder): ComposerAction[] {
  return folder.type === "restricted" ? [] : [resourceAction({ kind: "folder", id: folder.id }, folder.name)];
}

function resourceAction(resource: Resource, title: string | null | undefined): ComposerAction {
  const { fallbackLabel } = resourceKinds[resource.kind];
  // An empty title counts as missing, too: a resource whose label is "Folder" would be called
  // "Untitled folder".
  return {
    type: "resource",
    name: title || `Untitled ${fallbackLabel.toLowerCase()}`,
    description: fallbackLabel,
    resource: { ...resource, href: resourceHref(resource, env.KORVEL_WEB_BASE_URL) },
  };
}

function sortedByName<Action extends ComposerAction>(actions: readonly Action[]): Action[] {
  // Sorting works in place, so a copy is sorted and the caller's list keeps its order.
  return [...actions].sort((a, b) => a.name.localeCompare(b.name));
}
