/*
 * Answers the audit log of an organisation and manages the API tokens with which outside systems
 * read it. Reading is open to an admin who is signed in or to a token with the scope for it, while
 * listing, creating and revoking tokens takes an admin. The log is read page by page: a cursor
 * names the last event answered, and sending it back continues after that event. Creating and
 * revoking a token each write an event to the same log.
 */
import { DAY_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { bearerToken } from "../gateway/bearer-token";
import { apiTokenAnswer, apiTokens, createApiToken, redeemApiToken } from "../records/api-tokens";
import {
  type AuditMoment,
  auditEventAnswer,
  findAuditEvents,
  recordAuditEvent,
} from "../records/audit-events";
import type { Person } from "../records/people";
import { checkIsAdmin } from "../rights/admins";
import { operations } from "./operations";

/** So far back events are answered when nobody asks for earlier ones. */
const DEFAULT_DAYS = 7;

/**
 * Takes the place of a missing `end_time`, so that the search has an upper bound in either case.
 */
const LAST_TIME = "9999-12-31T23:59:59.999Z";

export const audit = operations({
  listAuditEvents({ user, query, raw, store, service }) {
    const organizationId = readableOrganization(service, raw.headers, user);
    const { order = "asc", limit = 100, event_type, user_id, secret_id } = query;
    const after = query.after === undefined ? undefined : readCursor(query.after);
    // A limit of zero would give an empty page and no event to make a cursor from, so a page holds
    // at least one.
    const size = Math.max(limit, 1);
    // One event more than the page holds is looked up, only to learn whether there are more: with
    // a limit of 2, three found events mean two are answered and `has_next_page` is true. The
    // cursor moves the default start only in ascending order; descending, it stays at seven days
    // ago.
    const found = findAuditEvents(store, organizationId, {
      from: timeParameter("start_time", query.start_time) ?? defaultStart(service, order === "asc" && after),
      to: timeParameter("end_time", query.end_time) ?? LAST_TIME,
      order,
      after,
      limit: size + 1,
      // A filter that isn't given lets everything pass, and those given must all hold. An event
      // without an actor counts as an empty id, so asking for particular people leaves it out.
      fits: (payload) =>
        (!event_type || event_type.includes(payload.payload_type)) &&
        (!user_id || user_id.includes(payload.actor?.id ?? "")) &&
        (!secret_id || payload.secret_id === secret_id),
    });
    const events = found.slice(0, size);
    const last = events.at(-1);
    return {
      data: events.map(auditEventAnswer),
      page_info: {
        // Who has read everything asks again later with the cursor it had.
        end_cursor: last ? cursorOf(last) : (query.after ?? null),
        has_next_page: found.length > size,
      },
    };
  },

  listApiTokens({ user, store }) {
    checkIsAdmin(user, "manage API tokens");
    const own = apiTokens(store)
      .list()
      .filter((token) => token.organization_id === user.organization_id);
    return { data: own.map(apiTokenAnswer) };
  },

  createApiToken({ user, body, service }) {
    checkIsAdmin(user, "manage API tokens");
    const name = body.name.trim();
    if (name === "") throw new ServiceError(422, [{ msg: "A token needs a name", loc: ["body", "name"] }]);
    // The token and the event that tells of it are written in one transaction, so neither is kept
    // without the other.
    return service.store.transaction(() => {
      const { token, record } = createApiToken(service, user, { name, scopes: body.scopes });
      recordAuditEvent(service, "api_token_created", user, { token_id: record.id, token_name: name });
      return { data: { token } };
    });
  },

  revokeApiToken({ user, path, store, service }) {
    checkIsAdmin(user, "manage API tokens");
    const token = apiTokens(store).get(path.token_id);
    // An unknown id gives undefined here, so it gets the same answer as a token of another
    // organisation, and nobody learns which ids exist elsewhere.
    if (token?.organization_id !== user.organization_id) throw notFound("API token");
    store.transaction(() => {
      apiTokens(store).remove(token.id);
      recordAuditEvent(service, "api_token_revoked", user, { token_id: token.id, token_name: token.name });
    });
    return { data: null };
  },
});

/** The organisation whose events may be read with this request: by one of its admins or with one of its tokens. */
function readableOrganization(service: ServiceContext, headers: Headers, user: Person | undefined): string {
  // A signed-in person is judged by their role alone: a member who isn't an admin is refused here,
  // even if the request carries a token too.
  if (user) {
    checkIsAdmin(user, "view the audit log");
    return user.organization_id;
  }
  const organizationId = redeemApiToken(service, bearerToken(headers), "audit_read");
  if (!organizationId) throw new ServiceError(401, "Please sign in, or send a valid API token");
  return organizationId;
}

/** Whoever follows a cursor misses nothing, however long ago they read it. */
function defaultStart({ clock }: ServiceContext, after: AuditMoment | false | undefined): string {
  // With the clock at 10 March and no cursor this gives 3 March at the same time of day.
  return after ? after.sent_at : new Date(clock.now() - DEFAULT_DAYS * DAY_MS).toISOString();
}

function timeParameter(name: string, text: string | undefined): string | undefined {
  if (text === undefined) return undefined;
  const time = new Date(text);
  // Times with a leap second pass the contract's check.
  if (Number.isNaN(time.getTime()))
    throw new ServiceError(422, [{ msg: `${name} is not a time`, loc: ["query", name] }]);
  // Brings each way of writing a time to one form in UTC: “2027-01-01T01:00:00+01:00” becomes
  // “2027-01-01T00:00:00.000Z”.
  return time.toISOString();
}

/**
 * The id is part of the cursor because several events can share a time. An ISO time has no space
 * in it, so the first space marks where the id begins.
 */
function cursorOf({ sent_at, id }: AuditMoment): string {
  return Buffer.from(`${sent_at} ${id}`).toString("base64url");
}

function readCursor(cursor: string): AuditMoment {
  // Decoding doesn't throw on characters that aren't base64url, it just yields other text. What
  // came out has to be checked instead: a time that can be parsed, and an id after it.
  const [sent_at = "", id] = Buffer.from(cursor, "base64url").toString().split(" ");
  if (!id || Number.isNaN(Date.parse(sent_at))) {
    throw new ServiceError(422, [{ msg: "after is not a cursor of this list", loc: ["query", "after"] }]);
  }
  return { sent_at, id };
}
