/*
 * Gives two people their notifications from one shared list of entries. Ana gets each entry once,
 * partly read, while Noah gets the list over and over until he has 120 unread ones. The people
 * named in the entries are looked up as the list is built, so they should be seeded before this
 * runs.
 */
import type { NotificationTextPart } from "@/api/types";
import { HOUR_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { notifications, personPart, textPart } from "../records/notifications";
import { people } from "../records/people";
import { HIRING_LOOP, LAUNCH_PLAN } from "./library";

const NEWEST = Date.parse("2026-12-31T16:20:00.000Z");
const UNREAD_OF_NOAH = 120;

/**
 * The parts are joined without a separator, so a text that follows a name begins with its own
 * space.
 */
type Entry = readonly [type: string, link: string | null, ...parts: (NotificationTextPart | string)[]];

export function seedNotifications({ store }: ServiceContext): void {
  const person = (id: string) => {
    // A missing person does not stop the seeding: the plain word "Somebody" is turned into a text
    // part further down.
    const found = people(store).get(id);
    return found ? personPart(found) : "Somebody";
  };
  const email = (address: string) => ({ type: "email_reference", plain_text: address });
  const entries: Entry[] = [
    [
      "canvas.permission.granted",
      `/m/${HIRING_LOOP}`,
      person("user_sofia"),
      " shared “Hiring loop” with you",
    ],
    ["canvas.mention.created", `/m/${LAUNCH_PLAN}`, person("user_ben"), " mentioned you in “Launch plan”"],
    [
      "agent.execution.failed",
      "/agents",
      "**Weekly digest** stopped: its Slack connection needs a new sign-in",
    ],
    ["coding_agent.completed", `/m/${LAUNCH_PLAN}`, "The importer reads the old format again"],
    ["organization.user.joined", "/settings/org/members", person("user_leila"), " joined Northwind"],
    [
      "invitation.accepted",
      "/settings/org/members",
      email("j_m_kern@halden.example"),
      " accepted your invitation",
    ],
    ["billing.credits.low", "/settings/org/usage", "Northwind used *80 %* of this month's credits"],
    ["meeting.notes.ready", "/meetings", "Notes of “Weekly sync” are ready"],
    ["skill.updated", "/skills", "“Release notes” was updated from its source"],
    ["folder.shared", "/folders", person("user_sofia"), " shared the folder “People” with you"],
    ["organization.deletion.cancelled", null, "The deletion of a test organisation was cancelled"],
    ["news", "/home", "You can dictate messages now: press the microphone in any chat"],
  ];
  const sow = (userId: string, index: number, entry: Entry, isRead: boolean) => {
    const [type, link, ...pieces] = entry;
    const parts = pieces.map((piece) => (typeof piece === "string" ? textPart(piece) : piece));
    // A higher index is older, in steps of five hours. Index 119, Noah's last, lies 595 hours
    // before NEWEST, on 6 December at 21:20 UTC.
    const created_at = new Date(NEWEST - index * 5 * HOUR_MS).toISOString();
    notifications(store).put({
      id: `notification_${userId}_${index}`,
      user_id: userId,
      type,
      link,
      created_at,
      read_at: isRead ? created_at : null,
      message: parts.map(({ plain_text }) => plain_text).join(""),
      content: { message: { parts } },
    });
  };
  // Indexes 0 to 2 stay unread, so the three newest of Ana's twelve are the ones that wait for
  // her.
  for (const [index, entry] of entries.entries()) sow("user_ana", index, entry, index > 2);
  // 120 is ten rounds through the twelve entries. The index in the id keeps the repeats apart.
  for (let index = 0; index < UNREAD_OF_NOAH; index++) {
    sow("user_noah", index, entries[index % entries.length] as Entry, false);
  }
}
