import type { Connection } from "@hocuspocus/server";
import { afterEach, expect, test, vi } from "vitest";
import type { Guest } from "./guests";
import { changeGuest } from "./serve-window";

afterEach(() => void vi.useRealTimers());

test("who is lowered to a reader gets their last word in and writes no more, unless let in again", () => {
  vi.useFakeTimers();
  const guest = (canEdit: boolean, id = "user_ben") => ({ person: { id }, canEdit }) as Guest;
  const connection = { context: guest(true), readOnly: false, document: { name: "plan" }, send() {} };
  const change = (next: Guest) => changeGuest(connection as unknown as Connection, next);

  change(guest(false));
  expect(connection.readOnly).toBe(false);
  vi.runAllTimers();
  expect(connection.readOnly).toBe(true);

  change(guest(true));
  change(guest(false));
  change(guest(true));
  vi.runAllTimers();
  expect(connection.readOnly).toBe(false);

  // Another person at the same window wrote nothing that could still be on its way.
  change(guest(false, "user_mila"));
  expect(connection.readOnly).toBe(true);
});
