/*
 * Turns a desktop sign-in token into a session, lists and switches the accounts signed in at one
 * client, signs them out and hands out websocket tokens. What a request can reach is bounded by
 * sameClient, which starts from the request's own session, so accounts signed in elsewhere are out
 * of reach. Sign-ins and sign-outs are entered in the audit log as long as the person's record is
 * found.
 */
import type { AuthSession } from "@/api/types";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { pictureAddress } from "../files/files";
import { endAllowancesOf } from "../mcp/sign-in/credentials";
import { recordAuditEvent } from "../records/audit-events";
import { organizations } from "../records/organizations";
import { people, userAnswer } from "../records/people";
import { redeemExchangeToken } from "../sessions/exchange-tokens";
import {
  activate,
  endSession,
  type Session,
  sessions,
  sessionsBeside,
  signInDesktop,
} from "../sessions/sessions";
import { createWebsocketToken } from "../sessions/websocket-tokens";
import { operations } from "./operations";

export const signIn = operations({
  exchangeToken({ body, store, service }) {
    // Whatever keeps a token from being redeemed, the caller gets the same message.
    const userId = redeemExchangeToken(store, service.clock, body.token, body.code_verifier);
    if (!userId) {
      throw new ServiceError(400, [
        {
          msg: "This sign-in has expired or was already used. Please sign in again.",
          loc: ["body", "token"],
        },
      ]);
    }
    const person = people(store).patch(userId, { has_desktop_client: true });
    if (person) recordAuditEvent(service, "signed_in", person, { client: "desktop" });
    return { data: { access_token: signInDesktop(service, userId), user_id: userId } };
  },

  listAuthSessions({ session, store, service }) {
    // sessionAnswer looks people up in service.store, so the handler's own store is put in its
    // place.
    return { data: sameClient(service, session).map((each) => sessionAnswer({ ...service, store }, each)) };
  },

  activateAuthSession({ body, session, service, store }) {
    // The search stays among this client's sessions: an account signed in on another device gives
    // a 404.
    const target = sameClient(service, session).find((each) => each.user_id === body.user_id);
    if (!target) throw new ServiceError(404, "That account is no longer signed in");
    return { data: { changed: activate(store, target) } };
  },

  logOut({ body, session, service, store }) {
    // Signing out without a session is no error, so it can be repeated.
    if (!session) return { data: { active_session: null } };
    if (body?.scope === "current") {
      recordSignOut(service, session);
      // Ending one session can leave another account of the same client to go on with. It is
      // returned, or null if there is none.
      const next = endSession(service, session);
      return { data: { active_session: next ? sessionAnswer(service, next) : null } };
    }
    // Any scope but "current", or no body at all, signs out every account of this client and ends
    // the allowances of each.
    for (const each of sameClient(service, session)) {
      recordSignOut(service, each);
      sessions(store).remove(each.id);
      endAllowancesOf(store, each.user_id);
    }
    return { data: { active_session: null } };
  },

  createWebsocketToken({ session, service }) {
    if (!session) throw new ServiceError(401, "Please sign in");
    // The token is made for this one session, not for the user as a whole.
    return { data: { token: createWebsocketToken(service.clock, session.id) } };
  },
});

function recordSignOut(service: ServiceContext, { user_id, client }: Session): void {
  const person = people(service.store).get(user_id);
  if (person) recordAuditEvent(service, "signed_out", person, { client });
}

/** The sessions that share a browser's cookie; of a desktop token only its own. */
function sameClient(service: ServiceContext, session: Session | undefined): Session[] {
  // Without a session the list is empty, so listing shows nothing and switching ends in a 404.
  return session ? sessionsBeside(service, session) : [];
}

function sessionAnswer(service: ServiceContext, session: Session): AuthSession {
  const person = people(service.store).get(session.user_id);
  const organization = person && organizations(service.store).get(person.organization_id);
  // The store contradicts itself if the person or the organization is gone, so this is a plain
  // error and not an answer meant for the user. The check also assures the compiler that person is
  // set.
  if (!organization) throw new Error(`Session ${session.id} belongs to nobody`);
  return {
    user: userAnswer(service, person),
    organization: {
      id: organization.id,
      name: organization.name,
      icon_url: pictureAddress(service, organization.icon_file_id),
    },
    active: session.active,
  };
}
