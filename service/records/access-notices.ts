/*
 * Writes the inbox notices that follow from changes to a canvas's access list. A request goes to
 * the owners named in the list; when a new list is stored, the earlier one is compared with it to
 * find which requests were answered, who gained a level and who is reached for the first time.
 * Type and link of a request notice serve as its key later on, when an answered request is marked
 * as read.
 */
import type { ServiceContext } from "../context";
import { titlePart } from "./canvas-notices";
import type { CanvasRecord } from "./canvases";
import type { Grant } from "./grants";
import { groups, membersOf } from "./groups";
import { notifications, notify, personPart, textPart } from "./notifications";
import type { Person } from "./people";

/** Tells the owners that somebody asks to be let in, and leads them to where they answer. */
export function tellAccessRequest(service: ServiceContext, person: Person, canvas: CanvasRecord): void {
  // The person's part matters beyond its text: forgetRequest finds the notice again by the user id
  // in it.
  const parts = [personPart(person), textPart(" asks for access to "), titlePart(canvas)];
  for (const userId of ownersOf(canvas.grants)) {
    notify(service, userId, { type: REQUESTED, parts, link: requestLink(canvas) });
  }
}

/**
 * Tells those of whom a new access list says something new: whoever asked for access and got it and, if wanted, whoever
 * wasn't on it before. The owners needn't look at requests that have been answered.
 */
export function tellNewAccess(
  service: ServiceContext,
  owner: Person,
  canvas: CanvasRecord,
  earlier: readonly Grant[],
  { notify: tellsInvited }: { readonly notify: boolean },
): void {
  // The canvas must already hold the new list, with `earlier` being the one it replaced.
  const { grants } = canvas;
  const open = new Set(askersOf(grants));
  // Answered means no longer asking, whether let in or refused: with askers A and B before and
  // only B now, A was answered.
  const answered = askersOf(earlier).filter((id) => !open.has(id));
  // Owners of both lists are passed, since somebody who has just lost or gained ownership may hold
  // the notice too.
  for (const askerId of answered) forgetRequest(service, canvas, askerId, [...earlier, ...grants]);

  const tell = (userId: string, parts: ReturnType<typeof textPart>[]) =>
    notify(service, userId, { type: GRANTED, parts, link: `/m/${canvas.id}` });
  // Looks at entries by name only. An asker let in through a group has no level here, and is told
  // further down as somebody invited, if that is wanted.
  const levelIn = (list: readonly Grant[], userId: string) =>
    list.find((grant) => grant.grantee_type === "user" && grant.grantee_user_id === userId)?.permission_level;
  // An asker who was a viewer and still is one gained nothing and hears nothing; one who went from
  // viewer to editor does.
  const admitted = answered.filter(
    (id) => levelIn(grants, id) && levelIn(grants, id) !== levelIn(earlier, id),
  );
  for (const userId of admitted) {
    tell(userId, [personPart(owner), textPart(" gave you access to "), titlePart(canvas)]);
  }
  if (!tellsInvited) return;
  // Left out are the owner who made the change, those told just above, and whoever the earlier
  // list reached already.
  const known = new Set([owner.id, ...admitted, ...peopleIn(service, earlier)]);
  // The set keeps somebody who is named and also in a group, or in two groups, from being told
  // twice.
  for (const userId of new Set(peopleIn(service, grants))) {
    if (known.has(userId)) continue;
    tell(userId, [personPart(owner), textPart(" shared "), titlePart(canvas), textPart(" with you")]);
  }
}

const REQUESTED = "canvas.permission.requested";
const GRANTED = "canvas.permission.granted";

/**
 * Used both to write a request notice and to find it again, so a changed form leaves older notices
 * unmatched.
 */
function requestLink({ id }: CanvasRecord): string {
  return `/m/${id}?open=shareSettings`;
}

/**
 * Groups with the level of owner are passed over: only people named as owners are told.
 */
function ownersOf(grants: readonly Grant[]): Set<string> {
  const owners = grants.filter(
    (grant) => grant.grantee_type === "user" && grant.permission_level === "owner",
  );
  return new Set(owners.flatMap(({ grantee_user_id }) => grantee_user_id ?? []));
}

function askersOf(grants: readonly Grant[]): string[] {
  return grants.flatMap(({ grantee_type, grantee_user_id }) =>
    grantee_type === "request_access" && grantee_user_id ? grantee_user_id : [],
  );
}

/** By name or as members of a group. */
function peopleIn({ store }: ServiceContext, grants: readonly Grant[]): string[] {
  // Entries for the public, the organization or its admins give nobody, so sharing that widely
  // sends no notices. A group that is gone counts as empty.
  return grants.flatMap(({ grantee_type, grantee_user_id, grantee_group_id }) => {
    if (grantee_type === "user") return grantee_user_id ?? [];
    const group = grantee_type === "group" ? groups(store).get(grantee_group_id ?? "") : undefined;
    return group ? membersOf(store, group).map(({ id }) => id) : [];
  });
}

/** Takes a request out of what its readers haven't read yet. */
function forgetRequest(
  { store, clock, userEvents }: ServiceContext,
  canvas: CanvasRecord,
  askerId: string,
  grants: readonly Grant[],
): void {
  const inbox = notifications(store);
  for (const ownerId of ownersOf(grants)) {
    const asked = inbox
      .list(ownerId)
      .filter(
        ({ type, read_at, link, content }) =>
          type === REQUESTED &&
          read_at === null &&
          link === requestLink(canvas) &&
          content?.message?.parts?.some((part) => part.user_id === askerId),
      );
    // Without a change there is no event; otherwise one event covers all notices marked for this
    // owner.
    if (asked.length === 0) continue;
    for (const one of asked) inbox.put({ ...one, read_at: new Date(clock.now()).toISOString() });
    userEvents.publish(ownerId, { event: "inbox_changed" });
  }
}
