/*
 * Checks how people are gathered from events and canvases: merged by id, sorted by name, and
 * without those who have no account.
 */
import { expect, test } from "vitest";
import type { CalendarEvent, Canvas } from "@/api/types";
import { collectCanvasParticipants, collectEventParticipants } from "./participants";

const ana = { id: "ana", full_name: "Ana Ruiz" };
const ben = { id: "ben", email: "ben@northwind.example" };
const clara = { id: "clara", full_name: "Clara Hoffmann" };
/**
 * Kim has an address but no user, so she appears in no result.
 */
const event: CalendarEvent = {
  id: "event_1",
  provider: "google",
  start_at: "2027-03-03T10:00:00Z",
  end_at: "2027-03-03T10:45:00Z",
  guests: [{ email: "clara@northwind.example", user: clara }, { email: "kim@halden.example" }],
};
/**
 * Clara is here again with a title, to show which of two records wins. The organization's
 * permission names no person and adds nobody.
 */
const canvas = {
  id: "memo_1",
  creator: ana,
  permissions: [
    { grantee_type: "user", grantee_user: ben },
    { grantee_type: "user", grantee_user: { ...clara, title: "Office manager" } },
    { grantee_type: "organization" },
  ],
} as Canvas;

test("everybody who takes part in an event is there once, by name", () => {
  // Ben has no full name and is sorted by his email, which puts him between Ana and Clara.
  expect(collectEventParticipants({ ...event, canvases: [canvas] })).toEqual([
    ana,
    ben,
    { ...clara, title: "Office manager" },
  ]);
  expect(collectEventParticipants({ ...event, guests: undefined })).toEqual([]);
});

test("guests of an event take part in its notes once these are shared with them", () => {
  // Without permissions, Clara can only come in as a guest of the event.
  const notes = { ...canvas, permissions: undefined, calendar_event: event };
  expect(collectCanvasParticipants(notes)).toEqual([ana]);
  expect(collectCanvasParticipants({ ...notes, shared_with_calendar_guests: true })).toEqual([ana, clara]);
});
