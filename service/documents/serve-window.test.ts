/*
 * Checks when changeGuest makes a connection read-only after its guest's rights have changed.
 * Plain objects stand in for connections, and faked timers let a test look before and after the
 * delay. For the same person the change waits, also for a large edit that is being taken in; for
 * another person it doesn't.
 */
import type { Connection } from "@hocuspocus/server";
import { afterEach, expect, test, vi } from "vitest";
import type { Guest } from "./guests";
import { changeGuest } from "./serve-window";

afterEach(() => void vi.useRealTimers());

test("who is lowered to a reader gets their last word in and writes no more, unless let in again", () => {
  vi.useFakeTimers();
  const guest = (canEdit: boolean, id = "user_ben") => ({ person: { id }, canEdit }) as Guest;
  const connection = { context: guest(true), readOnly: false, document: { name: "plan" }, send() {} };
  const change = (next: Guest) =>
    changeGuest(connection as unknown as Connection, next, { isTaking: () => undefined });

  change(guest(false));
  expect(connection.readOnly).toBe(false);
  vi.runAllTimers();
  expect(connection.readOnly).toBe(true);

  // The delayed change from the middle call must not take effect once the last call has let the
  // guest in again.
  change(guest(true));
  change(guest(false));
  change(guest(true));
  vi.runAllTimers();
  expect(connection.readOnly).toBe(false);

  // Another person at the same window wrote nothing that could still be on its way.
  change(guest(false, "user_mila"));
  // No timer has run since the call, so the change was immediate.
  expect(connection.readOnly).toBe(true);
});

test("a last word that had to wait for a colleague's large edit arrives too", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  const guest = (canEdit: boolean) => ({ person: { id: "user_ben" }, canEdit }) as Guest;
  const connection = { context: guest(true), readOnly: false, document: { name: "plan" }, send() {} };
  let endEdit = () => {};
  const isTaking = new Promise<void>((resolve) => {
    endEdit = resolve;
  });
  // As the window hears what has waited.
  const wasTaken = isTaking.then(() => {}).then(() => !connection.readOnly);
  changeGuest(connection as unknown as Connection, guest(false), { isTaking: () => isTaking });
  // The delay is over while the edit is still being taken in, so it can't be enough by itself.
  vi.runAllTimers();
  endEdit();
  expect(await wasTaken).toBe(true);
  await vi.waitFor(() => expect(connection.readOnly).toBe(true));
});
