/*
 * Plays lost speech-to-text connections against a manager with a simulated line and clock, and
 * checks what each connection heard. Captured pieces are numbered from 1 and last 100 ms unless a
 * test says otherwise, so gaps, repeats and wrong order show up in the lists of numbers.
 */
import { expect, test } from "vitest";
import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import { MINUTE_MS } from "@/shared/durations";
import { recordingOf } from "@/shared/meetings/testing";
import { openManager } from "./testing";

async function record() {
  const opened = openManager();
  await opened.manager.startTranscription({ recordingData: recordingOf("a") });
  const { connections, line, recorder, sessions } = opened;
  const of = (source: AudioSource) => connections.filter((connection) => connection.source === source);
  /** The connection breaks, and none opens until the line is up again. */
  const cut = (source: AudioSource) => {
    line.isDown = true;
    const connection = of(source).at(-1);
    const session = sessions[0];
    if (!connection || !session) throw new Error("Nothing was sent yet");
    // Closing the connection reports nothing by itself here; the next line hands the error to the
    // recorder as a broken connection would.
    connection.isOpen = false;
    recorder()?.handleSTTError(source, new Error("Deepgram connection closed unexpectedly"), session);
  };
  return { ...opened, of, cut };
}

/**
 * Both ends are included: upTo(35, 16) gives the twenty numbers from 16 to 35.
 */
const upTo = (last: number, first = 1) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index);

test("ten seconds without a connection: all sound arrives once and in order, and the user is told", async () => {
  const { hear, cut, line, of, told } = await record();
  await hear("system", 20);
  cut("system");
  await hear("system", 100);
  line.isDown = false;
  await hear("system", 100);
  const [before, after] = of("system");
  expect(before?.heard).toEqual(upTo(20));
  expect(before?.isStopped).toBe(true);
  // No words were confirmed, so the replay starts at 0: the 20 pieces already heard, the 100 from
  // the outage and the 100 after it.
  expect(after?.heard).toEqual(upTo(220));
  expect(after?.startOffsetMs).toBe(0);
  expect(told("transcription-connection-status")).toEqual([
    { source: "system", status: "unstable" },
    { source: "system", status: "stable" },
  ]);
});

test("what has its words stored isn't sent again", async () => {
  const { hear, cut, line, of, sessions } = await record();
  await hear("system", 20);
  const system = sessions[0]?.sources.system;
  if (system) system.lastConfirmedTranscriptEndMs = 1550;
  cut("system");
  line.isDown = false;
  await hear("system", 15);
  // It begins within a captured piece, whose first half is over.
  expect(of("system")[1]?.startOffsetMs).toBe(1450);
  // Piece 15 covers 1400 to 1500 ms. Confirmed words up to 1550 less the replay margin give 1450,
  // so its second half comes first, shown as 0, and 16 to 35 follow whole.
  expect(of("system")[1]?.heard).toEqual([0, ...upTo(35, 16)]);
});

test("many errors lead to one new connection, and the other source goes on", async () => {
  const { hear, cut, line, of, connections } = await record();
  await hear("system");
  await hear("microphone");
  // The first error starts the recovery delay, and the other nine fall into it without effect.
  for (let error = 0; error < 10; error++) cut("system");
  line.isDown = false;
  await hear("microphone", 20);
  // One for each source at the start, and one replacement for the system sound.
  expect(connections).toHaveLength(3);
  expect(of("microphone")[0]?.heard).toHaveLength(21);
});

test("a recording ends once when no connection opens any more", async () => {
  const { hear, cut, manager, machine, platform, told, service } = await record();
  await hear("system");
  cut("system");
  // Long after the first attempt, and with a full buffer, there is still a pause before each.
  await platform.clock.advance(170_000);
  expect(manager.ongoingRecording).not.toBeNull();
  await hear("system", 10);
  await platform.clock.advance(MINUTE_MS);
  expect(manager.ongoingRecording).toBeNull();
  expect(machine.boxes).toEqual(["Recording error"]);
  expect(told("transcription-stopped")).toHaveLength(1);
  expect(service.requests).toEqual(["/recordings/a/stop"]);
});

test("a long recording's full buffer doesn't use up the attempts", async () => {
  const { hear, cut, manager, line, of } = await record();
  // 310 pieces of a second each exceed the five minutes that the buffer holds, so it is under
  // pressure from the moment of the cut.
  await hear("system", 310, 1000);
  cut("system");
  await hear("system", 100);
  expect(manager.ongoingRecording).not.toBeNull();
  line.isDown = false;
  // Five minutes are sent again within some fifteen seconds.
  await hear("system", 200);
  // 310, 100 and 200 pieces make 610, so the new connection has caught up with the newest sound.
  expect(of("system")[1]?.heard.at(-1)).toBe(610);
});
