/*
 * Lets admins make, edit, list, delete and activate the bots of their organisation, which are
 * stored among people with the type "bot". The admin check comes first in every handler, directly
 * or by way of botFor. Changes to an existing bot end in changeBot, which patches the record,
 * writes the audit event and gives the answer. Deleting may end there too, since a bot that is
 * still in use is disabled and not removed.
 */
import type { BotWrite } from "@/api/types";
import { isSystemBot, OWN_BOT_PREFIX } from "@/shared/automations/is-system-bot";
import { INGRESS_DOMAIN } from "@/shared/env/record";
import { createId } from "@/shared/identifiers";
import { turnOffFor } from "../automations/turn-off";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import { automations } from "../records/automations";
import { isBotInUse } from "../records/bot-uses";
import { type CanvasRecord, canvases } from "../records/canvases";
import { verifiedDomains } from "../records/identity";
import { fullName, hasSupportAccess, newPerson, type Person, people, userAnswer } from "../records/people";
import { pick } from "../records/pick";
import { checkIsAdmin } from "../rights/admins";
import { ownFileFor } from "../rights/files";
import { canOpen } from "../rights/levels";
import type { Store } from "../store/store";
import { operations } from "./operations";

export const bots = operations({
  createBot({ user, body, store, service }) {
    checkIsAdmin(user, "manage bots");
    const id = createId("user");
    // The first verified domain, or INGRESS_DOMAIN when the organisation has none.
    const [domain = INGRESS_DOMAIN] = verifiedDomains(store, user.organization_id);
    // The address is built from the id, so it needs no input: for "user_Ab12" the part after the
    // underscore gives the prefix followed by "ab12".
    const bot: Person = {
      ...newPerson(id, user.organization_id),
      type: "bot",
      email: `${OWN_BOT_PREFIX}${id.slice(id.indexOf("_") + 1).toLowerCase()}@${domain}`,
      onboarding_completed_at: service.clock.iso(),
    };
    // Put once with the changes already in, after botChanges has checked the picture; a refused
    // one leaves no half-made bot.
    const created = people(store).put({ ...bot, ...botChanges(service, user, bot, body) });
    return { data: userAnswer(service, created) };
  },

  updateBot({ user, path, body, store, service }) {
    const bot = botFor(store, user, path.bot_id);
    return changeBot(service, user, bot, botChanges(service, user, bot, body));
  },

  listBotAutomations({ user, path, store }) {
    const bot = botFor(store, user, path.bot_id);
    return {
      data: automationsRunAs(store, bot).map((canvas) => ({
        id: canvas.id,
        name: nameFor(store, user, canvas),
      })),
    };
  },

  deleteBot({ user, path, store, service }) {
    const bot = ownBotFor(store, user, path.bot_id);
    return store.transaction(() => {
      // They would fail at every turn.
      const reason = `it ran as the bot ${fullName(bot) || "without a name"}, which was deleted`;
      for (const canvas of automationsRunAs(store, bot)) turnOffFor(service, user, canvas, reason);
      // Asked only after the automations are off. Anything that still refers to the bot would
      // otherwise point to nobody, so the record stays with the status "disabled".
      if (isBotInUse(store, bot.id)) return changeBot(service, user, bot, { status: "disabled" });
      people(store).remove(bot.id);
      return { data: null };
    });
  },

  activateBot({ user, path, store, service }) {
    return changeBot(service, user, ownBotFor(store, user, path.bot_id), { status: "active" });
  },
});

/** Those that are turned on. */
function automationsRunAs(store: Store, bot: Person): CanvasRecord[] {
  // An automation whose canvas is gone yields an empty list in flatMap and drops out.
  return automations(store)
    .list()
    .filter(({ enabled, run_as_user_id }) => enabled && run_as_user_id === bot.id)
    .flatMap(({ canvas_id }) => canvases(store).get(canvas_id) ?? []);
}

/** What others call their private automations is for them to know. */
function nameFor(store: Store, reader: Person, canvas: CanvasRecord): string {
  // The title shows only to a reader who can open the canvas. Others get the creator's name, or
  // "somebody else" if the creator is gone or has no name.
  if (canOpen(store, reader, canvas)) return canvas.title || "Untitled canvas";
  const creator = people(store).get(canvas.creator_id);
  return `A private automation of ${(creator && fullName(creator)) || "somebody else"}`;
}

/** A bot of an admin's organisation. */
function botFor(store: Store, user: Person, id: string): Person {
  checkIsAdmin(user, "manage bots");
  const bot = people(store).get(id);
  // A person, an unknown id and another organisation's bot all give the same 404, so the answer
  // doesn't tell which it was.
  if (bot?.type !== "bot" || bot.organization_id !== user.organization_id) throw notFound("Bot");
  return bot;
}

/** One that the organisation has made. */
function ownBotFor(store: Store, user: Person, id: string): Person {
  const bot = botFor(store, user, id);
  // Stands in the way of deleting and activating only; updateBot uses botFor and so can still edit
  // a managed bot.
  if (isSystemBot(bot)) throw new ServiceError(409, "This bot is managed by Korvel");
  return bot;
}

/**
 * Works out the changes and writes nothing itself, so that createBot can use it on a bot that
 * isn't stored yet.
 */
function botChanges(service: ServiceContext, user: Person, bot: Person, body: BotWrite): Partial<Person> {
  const { avatar_file_id: avatar, support_access_granted: isGranted } = body;
  // The picture that the bot has may be another admin's.
  if (avatar && avatar !== bot.avatar_file_id) ownFileFor(service.store, user, avatar);
  // Saving a bot again doesn't begin its days of support anew.
  const changesSupport = isGranted !== undefined && isGranted !== hasSupportAccess(service, bot);
  const now = service.clock.iso();
  // With access still current, sending true adds no date and the old one stays; sending false sets
  // it to null. Once access has lapsed, true counts as a change and sets the present time.
  return {
    ...pick(body, "first_name", "last_name", "title", "description", "avatar_file_id"),
    ...(changesSupport && { support_access_granted_at: isGranted ? now : null }),
  };
}

/**
 * The audit event has the name as it reads after the patch, so a renamed bot is listed under its
 * new name.
 */
function changeBot(service: ServiceContext, user: Person, bot: Person, changes: Partial<Person>) {
  const changed = people(service.store).patch(bot.id, changes) ?? bot;
  recordAuditEvent(service, "member_changed", user, {
    user_id: bot.id,
    user_name: fullName(changed),
    changes,
  });
  return { data: userAnswer(service, changed) };
}
