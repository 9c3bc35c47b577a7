/*
 * Tests when a window that leaves much unread is cut off, with plain objects for sockets.
 */
import { expect, test } from "vitest";
import type { WebSocket } from "ws";
import { readsTooLittle } from "./unread-messages";

const MB = 1_000_000;

const socketWith = (bufferedAmount: number) => ({ bufferedAmount, readyState: 1, OPEN: 1 }) as WebSocket;

test("windows that stop reading are cut off once much waits for them, and nobody else", () => {
  const [reader, long, ...stuck] = [0, 30, 90, 90].map((size) => socketWith(size * MB));
  const areCutOff = () => [reader, long, ...stuck].map((socket) => socket && readsTooLittle(socket));
  // The sum grows with each call: 30, 120, then 210 MB, and only the last is over 200. Closed
  // sockets drop out of it afterwards.
  expect(areCutOff()).toEqual([false, false, false, true]);
  for (const socket of stuck) Object.assign(socket, { readyState: 3 });
  expect([reader, long].map((socket) => socket && readsTooLittle(socket))).toEqual([false, false]);
});
