/*
 * Drives connectTerminal with fake sockets, fake timers and a bare terminal, and checks what lands
 * on the screen, what is sent and when a lost connection is tried again. Each test begins with
 * connect and then speaks or closes through FakeSocket.last, which is the newest socket after a
 * reconnect.
 */
import type { Terminal } from "@xterm/xterm";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { FakeSocket, useFakeSockets } from "@/client/testing/fake-socket";
import { connectTerminal } from "./connect-terminal";

beforeEach(() => {
  useFakeSockets();
  vi.useFakeTimers();
  // Fixes what is drawn at random, so that the delays can be checked to the millisecond.
  vi.spyOn(Math, "random").mockReturnValue(0);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

function connect(chatId = "chat_1") {
  const screen = { text: "", ready: 0 };
  const nothing = { dispose() {} };
  const terminal = {
    cols: 100,
    rows: 30,
    // Calls back at once, as if the text were drawn. connectTerminal tells the size only in that
    // callback, so without it the shell would hear none.
    write(text: string, done?: () => void) {
      screen.text += text;
      done?.();
    },
    onData: () => nothing,
    onResize: () => nothing,
  } as unknown as Terminal;
  const end = connectTerminal(terminal, chatId, () => screen.ready++);
  return { screen, end };
}

test.each([
  [{ type: "ping" }, ""],
  [{ type: "error", message: "No room" }, "\x1b[31mError: No room\x1b[0m\r\n"],
  ['{"type":"other"}', '{"type":"other"}'],
  ['{"name":"korvel"}', '{"name":"korvel"}'],
  ["{ not JSON", "{ not JSON"],
  ["null", "null"],
  [new ArrayBuffer(3), ""],
])("%j shows as %j", (message, shown) => {
  const { screen } = connect();
  if (message instanceof ArrayBuffer) FakeSocket.last.onmessage?.({ data: message });
  else FakeSocket.last.say(message);
  expect(screen.text).toBe(shown);
});

test("the shell hears the terminal's size whenever it is ready", () => {
  connect();
  FakeSocket.last.say({ type: "ready" });
  expect(FakeSocket.last.sent).toEqual([{ type: "resize", cols: 100, rows: 30 }]);
});

test("a chat's id stays one part of the address", () => {
  connect("../x?y");
  expect(FakeSocket.last.address).toMatch(/\/api\/terminal\/\.\.%2Fx%3Fy\/shell\/ws$/);
});

test.each([
  [1000, ""],
  [4403, "\r\n\x1b[31mConnection closed (code: 4403).\x1b[0m\r\n"],
])("a connection that ends with %i isn't tried again", (code, shown) => {
  const { screen } = connect();
  FakeSocket.last.close(code);
  vi.runAllTimers();
  // ready is 1 although no shell answered, because onReady runs on closing before the code is
  // looked at.
  expect(screen).toEqual({ text: shown, ready: 1 });
  expect(FakeSocket.opened).toHaveLength(1);
});

test("a lost connection is tried again ten times, later each time, and a shell that answers begins the count anew", () => {
  const { screen, end } = connect();
  // Seconds before each attempt: doubled from 1 to 16, then held at 30.
  const delays = [1, 2, 4, 8, 16, 30, 30, 30, 30, 30];
  const loseAll = () => {
    for (const seconds of delays) {
      FakeSocket.last.close(1006);
      const count = FakeSocket.opened.length;
      // One millisecond short of the delay there is no new socket yet; the last millisecond brings
      // it.
      vi.advanceTimersByTime(seconds * 1000 - 1);
      expect(FakeSocket.opened).toHaveLength(count);
      vi.advanceTimersByTime(1);
      expect(FakeSocket.opened).toHaveLength(count + 1);
    }
  };
  loseAll();
  FakeSocket.last.say({ type: "ready" });
  loseAll();
  // The ten attempts since "ready" are used up, so this loss gives the final message and sets no
  // timer. That leaves two rounds of ten "Reconnecting..." lines, 20 in all.
  FakeSocket.last.close(1006);
  expect(screen.text.match(/Reconnecting\.\.\./g)).toHaveLength(20);
  expect(screen.text).toContain("Connection lost. Reopen terminal to try again.");
  expect(vi.getTimerCount()).toBe(0);
  end();
});

test("nothing comes after the terminal was closed", () => {
  const { screen, end } = connect();
  FakeSocket.last.close(1006);
  // The loss has already set a timer; ending clears it, so running all timers opens no second
  // socket.
  end();
  vi.runAllTimers();
  expect(FakeSocket.opened).toHaveLength(1);
  expect(screen.text).not.toContain("lost");
});
