/*
 * Checks the plain functions behind a meeting card's details: who is listed and in what order, how
 * many are shown, which invitations are offered again and how invited people are named. Small
 * builders make the people, and the current time is passed in, so the results don't depend on the
 * day of the run.
 */
import { expect, it } from "vitest";
import type { CanvasPermission, User } from "@/api/types";
import { HOUR_MS } from "@/shared/durations";
import { type ConnectedPerson, listParticipants, splitParticipants } from "./card-participants";
import { invitationsToResend, invitedNames } from "./pending-invitations";

/**
 * The address is derived from the id, which lets a guest known only by address match a member, as
 * Tom does below.
 */
const userOf = (id: string, picture?: string): User => ({
  id,
  full_name: id,
  email: `${id}@northwind.example`,
  profile_picture_url: picture ?? null,
});
const member = (id: string, picture?: string): CanvasPermission => ({
  grantee_type: "user",
  grantee_user: userOf(id, picture),
});
const present = (id: string, isRecordingSince?: string): ConnectedPerson => ({
  id,
  name: id,
  isRecordingSince,
});
/**
 * Without a user the guest can be recognised by address alone.
 */
const guest = (email: string, response_status = "accepted", user: User | null = null) => ({
  email,
  response_status,
  user,
});

it("puts whoever records last, and shows nobody twice", () => {
  // Ben has two windows and only one records. Tom's guest entry differs from his membership in
  // case, and ana appears in three lists.
  const participants = listParticipants({
    connected: [present("ben", "2027-01-01T09:00:00Z"), present("ana"), present("ben")],
    permissions: [member("ana"), member("mila", "/mila.png"), member("tom")],
    guests: [
      guest("Tom@northwind.example"),
      guest("kim@halden.example"),
      guest("lou@halden.example", "declined"),
      guest("ana@northwind.example", "accepted", userOf("ana")),
    ],
  });
  // Scores decide the order: tom and kim have 0, mila 1 for her picture, ana 2 for being there,
  // ben 6 for recording as well. Equal scores keep members before guests, and ben's recording
  // window replaces his other one.
  expect(participants.map(({ key }) => key)).toEqual(["tom", "kim@halden.example", "mila", "ana", "ben"]);
  expect(participants.at(-1)).toMatchObject({ isRecording: true, isConnected: true });
});

it("knows of this machine's recording before the canvas does", () => {
  const connected = [present("ana"), present("ben")];
  // The connected list has nobody recording, so without recorderId both would score 2 and ana
  // would stay first by name.
  const participants = listParticipants({ connected, permissions: [], guests: [], recorderId: "ana" });
  expect(participants.map(({ key, isRecording }) => [key, isRecording])).toEqual([
    ["ben", false],
    ["ana", true],
  ]);
});

// Four are shown at most, and the count of the rest stops at nine: 20 guests leave 16, reported as
// 9.
it.each([
  [3, 3, 0],
  [9, 4, 5],
  [20, 4, 9],
])("shows of %i guests %i and counts %i more", (count, shownCount, hiddenCount) => {
  const guests = Array.from({ length: count }, (_, index) => guest(`${index}@halden.example`));
  const split = splitParticipants(listParticipants({ connected: [], permissions: [], guests }));
  expect([split.shown.length, split.hiddenCount]).toEqual([shownCount, hiddenCount]);
});

it("offers invitations again after a day", () => {
  const now = Date.parse("2027-01-02T12:00:00Z");
  // Null stands for an invitation that was never sent, which is offered at once.
  const invited = (email: string, hoursAgo: number | null, mutable = true): CanvasPermission => ({
    grantee_type: "pending_invitation",
    email,
    mutable,
    invitation_sent_at: hoursAgo === null ? null : new Date(now - hoursAgo * HOUR_MS).toISOString(),
  });
  const permissions = [
    member("ana"),
    invited("yesterday", 25),
    invited("today", 23),
    invited("never", null),
    invited("others'", 30, false),
  ];
  // 25 hours is past the day and 23 isn't. The 30-hour one is old enough but left out because it
  // isn't mutable.
  expect(invitationsToResend(permissions, now)).toEqual(["yesterday", "never"]);
});

it.each([
  { emails: ["a"], text: "a", others: undefined },
  { emails: ["a", "b"], text: "a and b", others: undefined },
  { emails: ["a", "b", "c"], text: "a and ", others: { label: "2 others", list: "b and c" } },
  { emails: ["a", "b", "c", "d"], text: "a and ", others: { label: "3 others", list: "b, c and d" } },
])("names $emails.length invited people", ({ emails, ...names }) => {
  // From three people on, the text ends in "a and " with its space, since the label for the others
  // follows it. toEqual treats an undefined "others" like a missing one.
  expect(invitedNames(emails)).toEqual(names);
});
