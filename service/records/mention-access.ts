import type { ChatMessagePreflight, PostChatMessageRequest } from "@/api/types";
import { parseMentionTokens } from "@/shared/mentions/mention-tokens";
import type { ServiceContext } from "../context";
import { forbidden } from "../contract/service-error";
import { isMember, isOwner } from "../rights/levels";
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
  const targets = (kind: string) => [
    ...new Set(
      parseMentionTokens(text).flatMap((piece) =>
        typeof piece === "object" && piece.kind === kind ? piece.target : [],
      ),
    ),
  ];
  const isColleague = (record: Person | GroupRecord | undefined) =>
    record?.organization_id === canvas.organization_id;
  const mentionedPeople = targets("user").map((id) => people(store).get(id));
  const mentionedGroups = targets("group").map((id) => groups(store).get(id));
  const isOpenToAll = effectiveGrants(store, canvas).some((grant) => grant.grantee_type === "organization");
  return {
    can_share: isOwner(store, writer, canvas),
    requires_organization_share: targets("audience").includes("everyone") && !isOpenToAll,
    groups_without_access: mentionedGroups
      .filter((group) => group !== undefined)
      .filter(
        (group) =>
          isColleague(group) && membersOf(store, group).some((each) => !isMember(store, each, canvas)),
      )
      .map((group) => groupAnswer(service, group)),
    users_without_access: mentionedPeople
      .filter((person) => person !== undefined)
      .filter((person) => isColleague(person) && !isMember(store, person, canvas))
      .map((person) => userAnswer(service, person)),
  };
}

type Share = Pick<
  PostChatMessageRequest,
  "share_mentioned_user_ids" | "share_mentioned_group_ids" | "share_with_organization"
>;

/** Lets those who are named read the canvas. Who can read it already keeps what they have. */
export function shareWithMentioned(
  { store, clock }: ServiceContext,
  writer: Person,
  canvas: CanvasRecord,
  share: Share,
): void {
  const viewer = { permission_level: "viewer", source: "direct" } as const;
  const isOfOrganization = (record: Person | GroupRecord | undefined) =>
    record?.organization_id === canvas.organization_id;
  const added: Grant[] = [
    ...(share.share_mentioned_user_ids ?? [])
      .filter((id) => isOfOrganization(people(store).get(id)))
      .filter((id) => !canvas.grants.some((grant) => grant.grantee_user_id === id))
      .map((id) => ({ grantee_type: "user" as const, grantee_user_id: id, ...viewer })),
    ...(share.share_mentioned_group_ids ?? [])
      .filter((id) => isOfOrganization(groups(store).get(id)))
      .filter((id) => !canvas.grants.some((grant) => grant.grantee_group_id === id))
      .map((id) => ({ grantee_type: "group" as const, grantee_group_id: id, ...viewer })),
    ...(share.share_with_organization && !canvas.grants.some((grant) => grant.grantee_type === "organization")
      ? [{ grantee_type: "organization" as const, ...viewer }]
      : []),
  ];
  if (added.length === 0) return;
  if (!isOwner(store, writer, canvas)) {
    throw forbidden("Only owners can share this canvas");
  }
  const updated_at = new Date(clock.now()).toISOString();
  canvases(store).patch(canvas.id, { grants: [...canvas.grants, ...added], updated_at });
}
