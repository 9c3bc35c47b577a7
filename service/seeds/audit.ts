/*
 * Fills one organization's audit log with a fixed table of events and a computed set of sign-ins,
 * then adds an API token that fits one of those events. Table rows say how many days ago something
 * happened, and `seedAudit` turns that into timestamps by the service's clock, so the log looks
 * recent whenever it is sown. Handles are looked up among the stored people, which therefore have
 * to be sown first. Events and token are written in one transaction. The small helpers at the end
 * shape the details of an event and work out its IP address.
 */
import type { AuditEventActor } from "@/api/types";
import type { AuditEventType } from "@/shared/audit/audit-event-types";
import { DAY_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { apiTokens, createApiToken } from "../records/api-tokens";
import { actorOf, putAuditEvent } from "../records/audit-events";
import { people } from "../records/people";
import { NORTHWIND } from "./northwind";

/** Each signs in once from an address of their own, over and over through the last weeks. */
const SIGN_INS =
  "ana ben mila priya jonas freya noah hana marek olivia emma yusuf grace luca zoe samuel mateo nadia oskar ruth liam mei".split(
    " ",
  );
/**
 * Read by index beside `SIGN_INS`, so both lists need the same length and order: `ana` comes first
 * and signed in 1 day ago, `mei` comes last with 26 days.
 */
const DAYS_OF_SIGN_INS = [1, 1, 1, 1, 2, 2, 2, 3, 3, 4, 4, 5, 6, 8, 9, 11, 13, 15, 18, 20, 23, 26];

/**
 * Has an `id`, unlike the two actors below, and so gets an IP address in `addressOf`.
 */
const SUPPORT: AuditEventActor = {
  id: "support_maren",
  full_name: "Maren Holt",
  email: "maren@korvel.example",
  korvel_support: true,
};
const DIRECTORY: AuditEventActor = {
  id: null,
  full_name: "Directory sync",
  email: null,
  korvel_support: false,
};
/**
 * Known by its email alone. Since `id` is null, its events carry no IP address, although there is
 * an email to compute one from.
 */
const BUILDS: AuditEventActor = {
  id: null,
  full_name: null,
  email: "builds@northwind.example",
  korvel_support: false,
};

/**
 * Also serves as the parameter type of `nameOf` and `command`, so another secret needs the same
 * three fields.
 */
const DEPLOY = { secret_id: "secret_deploy_token", secret_name: "DEPLOY_TOKEN", tool_name: "run_command" };
const STATISTICS = {
  secret_id: "secret_statistics_key",
  secret_name: "STATISTICS_KEY",
  tool_name: "run_command",
};

/**
 * A string as `actor` is a handle without its `user_` prefix; whoever is no stored person is given
 * as a whole actor. `time` is hours and minutes in UTC, with two digits each, because it is pasted
 * into an ISO timestamp.
 */
type Event = [
  daysAgo: number,
  time: string,
  type: AuditEventType,
  actor: string | AuditEventActor,
  details: Readonly<Record<string, unknown>>,
];

/**
 * The position of a row becomes its event's id, so a row put in the middle renumbers those after
 * it; the sign-ins are numbered on from the end of this table. Days count back from today and are
 * at least 1, which keeps each event before today's midnight and so out of the future.
 */
const EVENTS: readonly Event[] = [
  [29, "09:12", "organization_changed", "ingrid", { changed_fields: ["default_timezone"] }],
  [28, "14:40", "invitation_sent", "ana", { email: "kim.berger@halden-freight.example" }],
  [27, "10:05", "group_created", "ana", { group_id: "group_product", group_name: "Product" }],
  [25, "08:31", "member_joined", DIRECTORY, { user_id: "user_clara", user_name: "Clara Hoffmann" }],
  [24, "16:20", "secret_created", "ingrid", nameOf(DEPLOY)],
  [24, "16:24", "secret_created", "ingrid", nameOf(STATISTICS)],
  [22, "07:00", "secret_accessed", "ben", command(DEPLOY, "./deploy.sh staging")],
  [21, "11:48", "support_access_changed", "tomas", { support_access_granted: true }],
  [21, "12:15", "signed_in", SUPPORT, { client: "browser" }],
  [21, "12:32", "signed_out", SUPPORT, { client: "browser" }],
  [21, "13:02", "support_access_changed", "tomas", { support_access_granted: false }],
  [17, "09:44", "invitation_sent", "ingrid", { email: "lars.moen@northwind.example" }],
  [16, "15:10", "invitation_revoked", "ingrid", { email: "lars.moen@northwind.example" }],
  [14, "10:26", "member_changed", "ana", member("ingrid", "Ingrid Solheim", { role: "admin" })],
  [12, "13:37", "secret_accessed", "grace", command(STATISTICS, "python report.py --week 50")],
  [10, "08:00", "signed_in", BUILDS, { client: "browser" }],
  [
    9,
    "17:03",
    "restrictions_changed",
    "ana",
    { restricts: "Go to market", restricts_id: "group_go_to_market" },
  ],
  [6, "09:20", "secret_accessed", "ben", command(DEPLOY, "./deploy.sh staging")],
  [6, "09:41", "secret_accessed", "ben", command(DEPLOY, "./deploy.sh production")],
  [6, "16:55", "data_export_started", "ingrid", { kind: "usage" }],
  [5, "08:15", "member_changed", DIRECTORY, member("peter", "Peter Novotný", { status: "disabled" })],
  [
    5,
    "10:02",
    "group_changed",
    DIRECTORY,
    { group_id: "group_everyone_berlin", group_name: "Berlin office" },
  ],
  [4, "14:30", "support_access_changed", "ana", { support_access_granted: true }],
  [4, "14:52", "signed_in", SUPPORT, { client: "browser" }],
  [4, "15:06", "restrictions_changed", SUPPORT, { restricts: "Organization", restricts_id: NORTHWIND }],
  [4, "15:10", "signed_out", SUPPORT, { client: "browser" }],
  [3, "11:11", "secret_rotated", "ingrid", nameOf(DEPLOY)],
  [3, "11:30", "secret_accessed", "viktor", command(DEPLOY, "./deploy.sh staging --dry-run")],
  [3, "16:18", "invitation_sent", "ana", { email: "dana.levi@northwind.example" }],
  [2, "09:05", "api_token_created", "yusuf", { token_name: "Log archive" }],
  [2, "09:27", "organization_changed", "ana", { changed_fields: ["allow_members_to_invite"] }],
  [2, "13:33", "secret_accessed", "grace", command(STATISTICS, "python report.py --week 51")],
  [2, "18:01", "signed_out", "ana", { client: "browser" }],
  [1, "08:58", "group_changed", "ana", { group_id: "group_engineering", group_name: "Engineering" }],
  [1, "10:46", "secret_accessed", "viktor", command(DEPLOY, "./deploy.sh production")],
  [
    1,
    "12:09",
    "automation_changed",
    "ingrid",
    { automation_name: "List branches nobody needs", enabled: false },
  ],
  [1, "15:21", "member_changed", "ana", member("mei", "Mei Chen", { title: "Product Manager" })],
  [1, "17:40", "data_export_downloaded", "ingrid", { kind: "usage" }],
];

/** A month of Northwind's audit log, and the token with which its log system reads along. */
export function seedAudit(service: ServiceContext): void {
  const { store, clock } = service;
  // Spreads the times without chance, so that each run gives the same log. Hours go from 6 to 9,
  // which is why a fixed leading zero will do, and minutes from 10 to 59. Index 0 gives 06:10 on
  // the desktop, index 1 gives 07:27 in the browser, index 3 gives 09:11 on the desktop again.
  const signIns: Event[] = SIGN_INS.map((handle, index) => [
    DAYS_OF_SIGN_INS[index] ?? 1,
    `0${6 + (index % 4)}:${10 + ((index * 17) % 50)}`,
    "signed_in",
    handle,
    { client: index % 3 === 0 ? "desktop" : "browser" },
  ]);
  // The sample date is there for its length: the first ten characters of an ISO timestamp are the
  // day.
  const today = clock.iso().slice(0, "2026-09-14".length);
  // With today at 2026-09-14, 2 days ago at "09:05" becomes 2026-09-12T09:05:00.000Z. Subtracting
  // whole days works because the time is in UTC, where no clock change makes a day longer or
  // shorter.
  const sentAt = (daysAgo: number, time: string) =>
    new Date(Date.parse(`${today}T${time}:00.000Z`) - daysAgo * DAY_MS).toISOString();
  const found = (who: string | AuditEventActor) => {
    const person = typeof who === "string" ? people(store).get(`user_${who}`) : undefined;
    return person ? actorOf(person) : (who as AuditEventActor);
  };
  store.transaction(() => {
    // Ids start at 1 and follow the order of the lists, not that of time: the sign-ins come after
    // the whole table, even where they are older.
    for (const [index, [daysAgo, time, type, who, details]] of [...EVENTS, ...signIns].entries()) {
      const actor = found(who);
      putAuditEvent(store, NORTHWIND, {
        id: `event_northwind_${index + 1}`,
        sent_at: sentAt(daysAgo, time),
        payload: { payload_type: type, actor, ip_address: addressOf(actor), ...details },
      });
    }
    // The token belongs to the `api_token_created` row in `EVENTS`. Person, name, day and time are
    // repeated here by hand and have to change together with that row.
    const yusuf = people(store).get("user_yusuf");
    if (yusuf) {
      const { record } = createApiToken(service, yusuf, { name: "Log archive", scopes: ["audit_read"] });
      // `createApiToken` is given no dates, so they are set afterwards: made when the log says so,
      // and last used yesterday at 23:00.
      apiTokens(store).patch(record.id, {
        created_at: sentAt(2, "09:05"),
        last_used_at: sentAt(1, "23:00"),
      });
    }
  });
}

/**
 * Leaves out `tool_name`, which belongs to the use of a secret and not to its creation or
 * rotation.
 */
function nameOf({ secret_id, secret_name }: typeof DEPLOY) {
  return { secret_id, secret_name };
}

function command(secret: typeof DEPLOY, text: string) {
  return { ...secret, arguments: { command: text } };
}

function member(handle: string, name: string, changes: object) {
  return { user_id: `user_${handle}`, user_name: name, changes };
}

/** People have one of the addresses that are kept for examples. What runs inside Korvel has none. */
function addressOf({ id, email }: AuditEventActor): string | null {
  // Decided by `id` alone, before the email is looked at.
  if (!id) return null;
  // The same actor gets the same address in each event, as it follows from the letters of the
  // email, or of the id where there is no email. For `SUPPORT` the character codes add up to 2048:
  // an even sum picks the second block, and 2048 % 250 gives 48 as the last number. The remainder
  // stays below 250, so it fits the last part of an address. Two people may share one.
  const sum = [...(email ?? id)].reduce((total, letter) => total + letter.charCodeAt(0), 0);
  return `${sum % 2 ? "203.0.113" : "198.51.100"}.${sum % 250}`;
}
