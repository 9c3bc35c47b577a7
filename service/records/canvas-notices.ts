import type { NotificationTextPart } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import type { CanvasRecord } from "./canvases";
import { notifications, notify, personPart, textPart } from "./notifications";
import type { Person } from "./people";

const MENTION = "canvas.mention.created";
const MENTION_PAUSE_MS = MINUTE_MS;

/** Tells people that they were named in a canvas, or in a chat beside it. */
export function tellMentioned(
  service: ServiceContext,
  author: Person,
  canvas: CanvasRecord,
  { userIds, chatId }: { readonly userIds: readonly string[]; readonly chatId?: string },
): void {
  const parts = [personPart(author), textPart(" mentioned you in "), titlePart(canvas)];
  const link = `/m/${canvas.id}${chatId ? `?chatId=${chatId}` : ""}`;
  for (const userId of new Set(userIds)) {
    if (userId === author.id || hasJustHeard(service, userId, author, canvas)) continue;
    notify(service, userId, { type: MENTION, parts, link });
  }
}

/** Whoever names somebody ten times in a text tells them once. */
function hasJustHeard(
  { store, clock }: ServiceContext,
  userId: string,
  author: Person,
  { id }: CanvasRecord,
): boolean {
  const since = clock.now() - MENTION_PAUSE_MS;
  const last = notifications(store)
    .list(userId)
    .findLast(
      ({ type, link, content }) =>
        type === MENTION &&
        link?.split("?", 1)[0] === `/m/${id}` &&
        content.message?.parts.some((part) => part.user_id === author.id),
    );
  return last !== undefined && Date.parse(last.created_at) > since;
}

/** Tells an automation's creator that an admin stopped it, and why. */
export function tellTurnedOff(
  service: ServiceContext,
  admin: Person,
  canvas: CanvasRecord,
  reason: string | null,
): void {
  if (canvas.creator_id === admin.id) return;
  const parts = [personPart(admin), textPart(" turned off the automation "), titlePart(canvas)];
  if (reason) parts.push(asWritten(`: ${reason}`));
  notify(service, canvas.creator_id, { type: "agent.execution.stopped", parts, link: `/m/${canvas.id}` });
}

/** Tells somebody that an automation which they had installed went with its listing. */
export function tellRemovedFromMarketplace(service: ServiceContext, by: Person, canvas: CanvasRecord): void {
  if (canvas.creator_id === by.id) return;
  const parts = [
    personPart(by),
    textPart(" removed "),
    titlePart(canvas),
    textPart(" from the Marketplace, and with it your copy"),
  ];
  notify(service, canvas.creator_id, { type: "marketplace.listing.removed", parts });
}

/**
 * Tells an automation's creator that a run which nobody watched has failed, or couldn't begin. One that fails every
 * minute says so once, until that was read.
 */
export function tellRunFailed(
  service: ServiceContext,
  automation: CanvasRecord,
  { link, reason }: { readonly link: string; readonly reason?: string },
): void {
  const parts = [textPart("The automation "), titlePart(automation)];
  parts.push(textPart(reason ? ` couldn't start: ${reason}` : " could not finish its run"));
  const message = parts.map(({ plain_text }) => plain_text).join("");
  const inbox = notifications(service.store).list(automation.creator_id);
  if (inbox.some((told) => told.read_at === null && told.message === message)) return;
  notify(service, automation.creator_id, { type: "agent.execution.failed", parts, link });
}

export function titlePart({ title }: CanvasRecord): NotificationTextPart {
  return asWritten(`“${title || "Untitled canvas"}”`);
}

/** Asterisks and the like in what somebody wrote are no markup here. */
function asWritten(text: string): NotificationTextPart {
  return { type: "as_written", plain_text: text };
}
