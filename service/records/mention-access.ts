/*
 * Works out whom mentions reach on a canvas, who is named but can't open it, and gives those
 * people read access. Ids come from the mention tokens in a text or from a single target, and
 * isMember decides for each person whether the canvas is open to them. Sharing has two steps: the
 * grants are stored at once, and the function that comes back must be called later to tell people.
 * An unknown id is an error only in canSeeMention; elsewhere it is passed over.
 */
import type { CanvasMentionTarget, ChatMessagePreflight, PostChatMessageRequest } from "@/api/types";
import { parseMentionTokens } from "@/shared/mentions/mention-tokens";
import type { ServiceContext } from "../context";
import { forbidden, notFound } from "../contract/service-error";
import { isMember, isOwner } from "../rights/levels";
import type { Store } from "../store/store";
import { tellNewAccess } from "./access-notices";
import { type CanvasRecord, canvases } from "./canvases";
import type { Grant } from "./grants";
import { type GroupRecord, groupAnswer, groups, membersOf } from "./groups";
import { type Person, people, userAnswer } from "./people";
import { effectiveGrants } from "./permission-answers";

/** Whom a text mentions that can't open the canvas. */
export function mentionedWithoutAccess(
  service: ServiceContext,
  writer: Person,
  canvas: CanvasRecord,
  text: string,
): ChatMessagePreflight {
  const { store } = service;
  // The set makes somebody who is mentioned three times appear once in the answer.
  const targets = (kind: string) => [
    ...new Set(
      parseMentionTokens(text).flatMap((piece) =>
        typeof piece === "object" && piece.kind === kind ? piece.target : [],
      ),
    ),
  ];
  const isColleague = isOfOrganization(canvas);
  // An id that nobody has gives undefined here and is filtered out below, so a stale mention
  // doesn't stop the message.
  const mentionedPeople = targets("user").map((id) => people(store).get(id));
  const mentionedGroups = targets("group").map((id) => groups(store).get(id));
  // The lists are filled even when can_share is false: the writer learns who is left out though
  // they can't let them in.
  return {
    can_share: isOwner(store, writer, canvas),
    requires_organization_share: targets("audience").includes("everyone") && !isOpenToAll(store, canvas),
    groups_without_access: mentionedGroups
      .filter((group) => group !== undefined)
      .filter((group) => isColleague(group) && !isGroupAdmitted(store, group, canvas))
      .map((group) => groupAnswer(service, group)),
    users_without_access: mentionedPeople
      .filter((person) => person !== undefined)
      .filter((person) => isColleague(person) && !isMember(store, person, canvas))
      .map((person) => userAnswer(service, person)),
  };
}

/** Whether a mention in the canvas's text reaches whom it names. */
export function canSeeMention(store: Store, canvas: CanvasRecord, target: CanvasMentionTarget): boolean {
  // "here" counts as reaching people whatever the grants are; any other audience needs a grant to
  // the whole organisation.
  if (target.audience === "here") return true;
  if (target.audience) return isOpenToAll(store, canvas);
  const isColleague = isOfOrganization(canvas);
  if (target.mentioned_group_id) {
    const group = groups(store).get(target.mentioned_group_id);
    if (!group || !isColleague(group)) throw notFound("Group");
    return isGroupAdmitted(store, group, canvas);
  }
  // Somebody of another organisation gets the same error as an unknown id, so the answer doesn't
  // reveal that the id exists.
  const person = people(store).get(target.mentioned_user_id ?? "");
  if (!person || !isColleague(person)) throw notFound("User");
  return isMember(store, person, canvas);
}

/**
 * Takes undefined too and answers false for it, so ids can be looked up and tested in one go.
 */
function isOfOrganization({ organization_id }: CanvasRecord) {
  return (record: Person | GroupRecord | undefined) => record?.organization_id === organization_id;
}

function isOpenToAll(store: Store, canvas: CanvasRecord): boolean {
  return effectiveGrants(store, canvas).some((grant) => grant.grantee_type === "organization");
}

/** A member who was disabled can't open anything, and counts for nothing here. */
function isGroupAdmitted(store: Store, group: GroupRecord, canvas: CanvasRecord): boolean {
  // One active member without access is enough for false: of three, two who can open the canvas
  // don't make up for the third. A group with no members, or only inactive ones, counts as
  // admitted.
  return membersOf(store, group).every((each) => each.status !== "active" || isMember(store, each, canvas));
}

type Share = Pick<
  PostChatMessageRequest,
  "share_mentioned_user_ids" | "share_mentioned_group_ids" | "share_with_organization"
>;

/**
 * Lets those who are named read the canvas. Who can read it already keeps what they have. Answers the function that
 * tells them: a canvas that begins with a message gets its title by that.
 * @param tellsOfMention Whether they will hear of the mention itself, which says enough.
 */
export function shareWithMentioned(
  service: ServiceContext,
  writer: Person,
  canvas: CanvasRecord,
  { tellsOfMention, ...share }: Share & { readonly tellsOfMention: boolean },
): () => void {
  const { store, clock } = service;
  const viewer = { permission_level: "viewer", source: "direct" } as const;
  const isColleague = isOfOrganization(canvas);
  // Who has asked for access has none yet.
  const granted = canvas.grants.filter((grant) => grant.grantee_type !== "request_access");
  // Ids that are unknown or of another organisation are dropped silently. A person or group with a
  // grant of their own gets no second one, so an editor isn't also entered as a viewer.
  const added: Grant[] = [
    ...(share.share_mentioned_user_ids ?? [])
      .filter((id) => isColleague(people(store).get(id)))
      .filter((id) => !granted.some((grant) => grant.grantee_user_id === id))
      .map((id) => ({ grantee_type: "user" as const, grantee_user_id: id, ...viewer })),
    ...(share.share_mentioned_group_ids ?? [])
      .filter((id) => isColleague(groups(store).get(id)))
      .filter((id) => !canvas.grants.some((grant) => grant.grantee_group_id === id))
      .map((id) => ({ grantee_type: "group" as const, grantee_group_id: id, ...viewer })),
    ...(share.share_with_organization && !canvas.grants.some((grant) => grant.grantee_type === "organization")
      ? [{ grantee_type: "organization" as const, ...viewer }]
      : []),
  ];
  // This comes before the check for owners, so somebody who isn't one can still write when the
  // mentions need no new grant.
  if (added.length === 0) return () => {};
  if (!isOwner(store, writer, canvas)) {
    throw forbidden("Only owners can share this canvas");
  }
  const updated_at = clock.iso();
  // A request for access is settled by a grant to the same person. If u1 has asked and is now
  // shared with, the request goes and a viewer grant takes its place; requests of others stay.
  const isAnswered = (grant: Grant) =>
    grant.grantee_type === "request_access" &&
    added.some(({ grantee_user_id }) => grantee_user_id === grant.grantee_user_id);
  const grants = [...canvas.grants.filter((grant) => !isAnswered(grant)), ...added];
  // Access holds from here on, whether or not the returned function is ever called.
  canvases(store).patch(canvas.id, { grants, updated_at });
  return () => {
    // Reads the canvas again because it may have changed since, its title above all, and tells
    // nobody if it is gone. canvas.grants is still the list from before the patch, against which
    // new access shows.
    const changed = canvases(store).get(canvas.id);
    if (changed) tellNewAccess(service, writer, changed, canvas.grants, { notify: !tellsOfMention });
  };
}

/** Those whom a mention names, as far as they can see the canvas. */
export function reachedBy(store: Store, canvas: CanvasRecord, target: CanvasMentionTarget): string[] {
  // A target with neither a person nor a group is taken as meant for everybody, whichever audience
  // it names.
  const { mentioned_user_id: userId, mentioned_group_id: groupId } = target;
  return reached(store, canvas, {
    userIds: new Set(userId ? [userId] : []),
    groupIds: new Set(groupId ? [groupId] : []),
    isEverybody: !userId && !groupId,
  });
}

/** The same for all whom a text mentions, be it a thousand times. */
export function reachedByText(store: Store, canvas: CanvasRecord, text: string): string[] {
  // Parses the text once and gathers all ids into sets, so that the people are gone through a
  // single time and not once for each mention.
  const mentions = parseMentionTokens(text).filter((piece) => typeof piece === "object");
  const targets = (wanted: string) =>
    new Set(mentions.flatMap(({ kind, target }) => (kind === wanted ? target : [])));
  return reached(store, canvas, {
    userIds: targets("user"),
    groupIds: targets("group"),
    isEverybody: targets("audience").size > 0,
  });
}

interface Named {
  readonly userIds: ReadonlySet<string>;
  readonly groupIds: ReadonlySet<string>;
  readonly isEverybody: boolean;
}

/**
 * Goes through the stored people and not the names, so each person comes out once. With u1 named
 * directly and a group of u1 and u2, where u2 can't open the canvas, the answer is u1 alone.
 */
function reached(store: Store, canvas: CanvasRecord, { userIds, groupIds, isEverybody }: Named): string[] {
  // A group that isn't found adds no members.
  const members = [...groupIds].flatMap((id) => groups(store).get(id)?.member_ids ?? []);
  const named = new Set([...userIds, ...members]);
  // The cheap tests come first: isMember runs only for users who are named, or for all users when
  // everybody is meant.
  return people(store)
    .list()
    .filter(
      (person) =>
        person.type === "user" && (isEverybody || named.has(person.id)) && isMember(store, person, canvas),
    )
    .map(({ id }) => id);
}
