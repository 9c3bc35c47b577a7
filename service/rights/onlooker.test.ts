/*
 * Checks with fake timers that listeners of one window are told in the same turn and different
 * windows in separate ones.
 */
import { expect, test, vi } from "vitest";
import { gathered } from "./onlooker";

test("windows are told one after the other, and each of everything in its turn", () => {
  vi.useFakeTimers();
  const told: string[] = [];
  const listeners = ["one", "two", "three"].flatMap((name) => {
    const onlooker = { userId: "user_ana", clientSessionId: name };
    return ["folders", "lists"].map((kind) => gathered(onlooker, () => told.push(`${name}: ${kind}`)));
  });
  for (const { gather } of listeners) gather();
  const rounds = ["one", "two", "three"].map((name) => {
    vi.advanceTimersToNextTimer();
    // Both listeners share an onlooker but have a timer each; this runs the second, due at the
    // same moment.
    vi.advanceTimersByTime(0);
    return [name, told.splice(0)];
  });
  vi.useRealTimers();
  expect(rounds).toEqual(
    ["one", "two", "three"].map((name) => [name, [`${name}: folders`, `${name}: lists`]]),
  );
});
