/*
 * Feeds OthersChanges with hand-made messages under fake timers and records the size of each batch
 * it draws. Held letters are expected to come with the next change made here, after a wait, or
 * ahead of a message that needs an answer.
 */
import { createEncoder, toUint8Array, writeVarString, writeVarUint } from "lib0/encoding";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { OthersChanges } from "./others-changes";

const LETTER = [0, 2];
const RECEIPT = [8, 1];
const SYNC_QUESTION = [0, 0];

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * Builds only the start of a message: the document's name, then the numbers that tell its kind.
 */
function message(numbers: readonly number[]) {
  const encoder = createEncoder();
  writeVarString(encoder, "document");
  for (const number of numbers) writeVarUint(encoder, number);
  return { data: toUint8Array(encoder).buffer };
}

test("others' letters come with those that somebody writes here, and don't wait long for them", async () => {
  const drawn: number[] = [];
  const changes = new OthersChanges((messages) => drawn.push(messages.length));
  changes.take(message(LETTER));
  expect(drawn).toEqual([1]);

  changes.followOwnChange();
  changes.take(message(LETTER));
  expect(changes.take(message(RECEIPT))).toBe(false);
  changes.take(message(LETTER));
  expect(drawn).toEqual([1]);
  vi.advanceTimersByTime(200);
  changes.followOwnChange();
  await Promise.resolve();
  // Both held letters come in one batch; the receipt between them isn't counted.
  expect(drawn).toEqual([1, 2]);

  changes.take(message(LETTER));
  // No change is made here this time, so only the passing time brings the letter.
  vi.advanceTimersByTime(300);
  expect(drawn).toEqual([1, 2, 1]);
});

test("what must be answered comes after the letters before it", () => {
  const drawn: number[] = [];
  const changes = new OthersChanges((messages) => drawn.push(messages.length));
  changes.followOwnChange();
  changes.take(message(LETTER));
  expect(changes.take(message(SYNC_QUESTION))).toBe(false);
  // No timer has moved: the letter was drawn before `take` returned.
  expect(drawn).toEqual([1]);
});
