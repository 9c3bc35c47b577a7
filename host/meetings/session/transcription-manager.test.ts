/*
 * Drives the transcription manager through starts, stops and changes of language that overlap or
 * fail, on the machine and services of openManager. A test often replaces one step with a promise
 * that it settles itself, lets another call come in between, and then releases it. What counts
 * afterwards is seen from outside: the requests in their order, the messages to the window, and
 * whether sound capture, pill and power blocker are gone.
 */
import { expect, test } from "vitest";
import type { TranscriptSegment } from "@/shared/bridge/payloads/meetings";
import { MINUTE_MS } from "@/shared/durations";
import { recordingOf } from "@/shared/meetings/testing";
import { openManager } from "./testing";

/**
 * Names no recording, so it ends whichever is running. Tests spread it to add an id.
 */
const STOP = { shouldTriggerAgent: false };

/**
 * Each call has its own platform, service and list of open recordings, so tests share nothing.
 */
async function record(id = "a", changes = {}) {
  const opened = openManager();
  await opened.manager.startTranscription({ recordingData: recordingOf(id, changes) });
  return opened;
}

const segment = (text: string): TranscriptSegment => ({
  confidence: 1,
  start_time: "2026-01-05T09:00:01.000Z",
  end_time: "2026-01-05T09:00:02.000Z",
  language: "en",
  speaker: 0,
  text,
  wordsCount: 1,
  source: "system",
  voice_model: "nova-3",
  voice_model_version: "",
  voice_model_uuid: "",
});

test("a second start leaves the first recording alone and its own one closed", async () => {
  const { manager, service, platform } = await record();
  const second = manager.startTranscription({ recordingData: recordingOf("b") });
  await expect(second).rejects.toThrow("A recording is already in progress.");
  // The same start, sent once more.
  await manager.startTranscription({ recordingData: recordingOf("a") });
  // Only the refused recording was stopped at the service. The repeated start of the running one
  // neither asked for anything nor threw.
  expect(service.requests).toEqual(["/recordings/b/stop"]);
  expect(manager.ongoingRecording?.recordingId).toBe("a");
  // Set while sound is captured; after a stop it is undefined.
  expect(platform.sound.hear).toBeDefined();
});

test("a page's late stop of an ended recording doesn't take away the question for the next meeting", async () => {
  const { manager, pill } = await record();
  await manager.stopTranscription(STOP);
  pill.isShown = true;
  await manager.stopTranscription({ ...STOP, recordingId: "a" });
  expect(pill.isShown).toBe(true);
});

test("a stop while the permissions are read drops the start", async () => {
  const { manager, machine, service, platform, pill } = openManager();
  let answer = () => {};
  // Stays open until the test calls answer, which holds the first start in its check while another
  // start and a stop come in.
  machine.getRecordingPermissions = () =>
    new Promise((resolve) => {
      answer = () => resolve({ audioCapture: "granted", microphone: "granted" });
    });
  const start = manager.startTranscription({ recordingData: recordingOf("a") });
  // A start that still waits for permissions already counts as a recording in progress.
  await expect(manager.startTranscription({ recordingData: recordingOf("b") })).rejects.toThrow();
  await manager.stopTranscription(STOP);
  answer();
  await start;
  expect(service.requests).toEqual(["/recordings/b/stop", "/recordings/a/stop"]);
  expect(manager.ongoingRecording).toBeNull();
  // The permissions were granted after the stop, and still no capture, pill or power blocker came
  // of it.
  expect([platform.sound.hear, pill.isShown, platform.power.blockers]).toEqual([undefined, false, 0]);
});

test("a start without a permission says what is missing and leaves nothing open", async () => {
  const { manager, machine, service } = openManager();
  machine.getRecordingPermissions = async () => ({ audioCapture: "granted", microphone: "denied" });
  await manager.startTranscription({ recordingData: recordingOf("a") });
  expect(machine.boxes).toEqual(["Microphone permission is required"]);
  // No sound was ever captured, yet the service counts the recording as running until it hears of
  // its end.
  expect(service.requests).toEqual(["/recordings/a/stop"]);
  expect(manager.ongoingRecording).toBeNull();
});

test("a recording that was left open is closed: after a lost connection, and by the next client", async () => {
  // Both managers get this one object: it plays the settings that outlive the first client.
  const remembered = { openRecordings: [] };
  const { manager, service, platform } = openManager(remembered);
  await manager.startTranscription({ recordingData: recordingOf("a") });
  service.isDown = true;
  // The request fails, so the recording stays on the list and a new try is planned in 30 seconds.
  await manager.stopTranscription(STOP);
  service.isDown = false;
  await manager.startTranscription({ recordingData: recordingOf("b") });
  // Long enough for the retry. It passes over "b", which is still in the running set, so only the
  // stop of "a" is there twice.
  await platform.clock.advance(MINUTE_MS);
  expect(service.requests).toEqual(["/recordings/a/stop", "/recordings/a/stop"]);

  // This one was killed.
  const next = openManager(remembered);
  await next.openRecordings.closeLeftOpen();
  // Finds nothing to do: the first call took "b" off the list once the service had answered.
  await next.openRecordings.closeLeftOpen();
  expect(next.service.requests).toEqual(["/recordings/b/stop"]);
});

// The last column says whether the recording goes on. An id or a canvas in a stop must match the
// running recording; a stop without either always hits it.
test.each([
  ["another recording", { recordingId: "b" }, true],
  ["another canvas", { canvasId: "canvas_of_b" }, true],
  ["this recording", { recordingId: "a" }, false],
  ["this canvas", { canvasId: "canvas_of_a" }, false],
  ["none", {}, false],
])("a stop that names %s", async (_name, names, goesOn) => {
  const { manager } = await record();
  await manager.stopTranscription({ ...STOP, ...names });
  expect(manager.ongoingRecording !== null).toBe(goesOn);
});

test("two stops end a recording once, and one window acts on it", async () => {
  const { manager, service, told, pill, platform } = await record();
  // Both begin in the same turn. The later one neither asks the service again nor replaces the
  // first one's choice about the agent.
  await Promise.all([
    manager.stopTranscription({ shouldTriggerAgent: true, modeOverride: "deep" }),
    manager.stopTranscription(STOP),
  ]);
  expect(service.requests).toEqual(["/recordings/a/stop"]);
  expect(told("transcription-stopped")).toEqual([
    { recording: recordingOf("a"), shouldTriggerAgent: true, modeOverride: "deep", isStopOwner: true },
  ]);
  expect(told("ongoing-recording-stopped")).toHaveLength(1);
  expect([pill.isShown, platform.power.blockers]).toEqual([false, 0]);
});

test("the last words reach their own recording, also when the next one has begun", async () => {
  const { manager, connections, sessions, service, hear, told } = await record();
  // Without sound there would be no connection whose stop the test can hold back.
  await hear("system");
  let finish = () => {};
  const [connection] = connections;
  if (!connection) throw new Error("Nothing was sent");
  connection.stop = () => new Promise((resolve) => (finish = resolve));

  const stop = manager.stopTranscription(STOP);
  await manager.startTranscription({ recordingData: recordingOf("b") });
  const source = sessions[0]?.sources.system;
  // Put into the first session's own state, as if the line had come with the last results while
  // "b" is already recording.
  source?.pendingFinalTranscripts.push({ transcript: segment("Bye"), channel: 0, endSeconds: 2 });
  finish();
  await stop;
  expect(service.stored).toEqual([{ recordingId: "a", text: "Bye" }]);
  // The windows belong to "b" by now, so the late words are stored but not shown.
  expect(told("transcription-interim-data")).toEqual([]);
  expect(manager.ongoingRecording?.recordingId).toBe("b");
  // The second session gets into sessions only when sound asks for its connection.
  await hear("system");
  // The new recording knows nothing of the old one's lines.
  expect(sessions[1]?.sources.system.lastConfirmedTranscriptEndMs).toBeNull();
});

test.each([
  { refusal: { status: 404, code: null }, says: ["Recording stopped"] },
  { refusal: { status: 403, code: "canvas_access_not_allowed" }, says: ["Recording stopped"] },
  // A colleague's page tells who it was.
  { refusal: { status: 409, code: "recording_stopped" }, says: [] },
])("a recording refused with $refusal ends at once, and says $says", async ({ refusal, says }) => {
  const { manager, service, sessions, hear, machine, platform } = await record();
  await hear("system");
  service.refusal = refusal;
  // The line makes the queue call the service, which is where the refusal is met.
  sessions[0]?.transcriptionPersistenceQueue.add([segment("Hello")]);
  await platform.clock.advance(0);
  expect([manager.ongoingRecording, machine.boxes]).toEqual([null, says]);
  const asked = service.requests.length;
  // Nothing is retried in ten minutes. For the stop, OpenRecordings takes 403 and 404 as final,
  // and the fake service accepts it after recording_stopped.
  await platform.clock.advance(600_000);
  expect(service.requests).toHaveLength(asked);
});

test("a change of language goes on with a recording of its own, in the language chosen last", async () => {
  const { manager, service, told, platform } = await record();
  const change = manager.changeTranscriptionLanguage("de");
  // The new language shows at once, still under the old id, before the next recording exists.
  expect(manager.ongoingRecording).toEqual(recordingOf("a", { language: "de" }));
  await manager.changeTranscriptionLanguage("sv");
  await change;
  // Two changes, but one stop and one new recording: the second change joins the one under way.
  expect(service.requests).toEqual(["/recordings/a/stop", "/canvas/canvas_of_a/recordings"]);
  const { language, recordingId, canvasId } = manager.ongoingRecording ?? {};
  expect({ language, recordingId, canvasId }).toEqual({
    language: "sv",
    recordingId: "recording_next",
    canvasId: "canvas_of_a",
  });
  // For the pages the recording goes on, so they hear of no stop.
  expect([...told("ongoing-recording-stopped"), ...told("transcription-stopped")]).toEqual([]);
  expect(platform.sound.hear).toBeDefined();
  // A page may have pressed it just before it heard of the new recording.
  await manager.stopTranscription({ ...STOP, recordingId: "a" });
  expect(manager.ongoingRecording).toBeNull();
});

test("a change of language leaves the warning in sight that the recording will stop", async () => {
  const { manager, recorder, hear, cards } = await record();
  // Until sound asks for a connection, recorder() is undefined and the cards below would not be
  // shown.
  await hear("system");
  manager.setRecordingConsentNotificationEnabled(true);
  const warning = { type: "recording-will-auto-stop" } as const;
  const suggestion = {
    type: "language-detection-suggestion",
    detectedLanguage: "de",
    currentLanguage: "en",
  } as const;
  for (const card of [warning, suggestion]) recorder()?.neighbours.notificationWindow?.show(card);
  await manager.changeTranscriptionLanguage("de");
  // Closing the notification window would have emptied the list; only the answered suggestion may
  // go.
  expect(cards).toEqual([warning]);
});

test("a stop during a change of language wins", async () => {
  const { manager, service, told, platform, pill } = await record();
  let create = () => {};
  service.createRecording = () => new Promise((resolve) => (create = () => resolve("recording_next")));
  const change = manager.changeTranscriptionLanguage("de");
  // Lets the change get as far as asking for the new recording. Before that, create is still the
  // empty function and releasing it would do nothing.
  await platform.clock.advance(0);
  await manager.stopTranscription({ shouldTriggerAgent: true, recordingId: "a" });
  create();
  await change;
  expect(told("ongoing-recording-stopped")).toHaveLength(1);
  expect(told("transcription-stopped")).toEqual([
    expect.objectContaining({ shouldTriggerAgent: true, isStopOwner: true }),
  ]);
  // The new recording came into being after the stop, so it has to be closed too, or the service
  // would go on counting it as running.
  expect(service.requests).toEqual([
    "/recordings/a/stop",
    "/canvas/canvas_of_a/recordings",
    "/recordings/recording_next/stop",
  ]);
  expect([manager.ongoingRecording, platform.sound.hear, pill.isShown]).toEqual([null, undefined, false]);
});

test.each([
  ["a permission is missing", false],
  ["the service doesn't answer", true],
])("a change of language ends the recording when %s", async (_name, isServiceDown) => {
  const { manager, machine, service, told } = await record();
  if (isServiceDown) {
    service.createRecording = async () => {
      throw new TypeError("fetch failed");
    };
  }
  // Set after the first start, so that only the one within the change is denied.
  machine.getRecordingPermissions = async () => ({ audioCapture: "granted", microphone: "denied" });
  const change = manager.changeTranscriptionLanguage("de");
  // A missing permission lets the change resolve, while a failed creation hands its error to the
  // caller. The recording ends either way.
  if (isServiceDown) await expect(change).rejects.toThrow("fetch failed");
  else await change;
  expect(manager.ongoingRecording).toBeNull();
  expect(told("ongoing-recording-stopped")).toHaveLength(1);
  expect(told("transcription-stopped")).toHaveLength(1);
});

test("a stop is suggested once, when people have spoken and then been silent for a minute", async () => {
  const { manager, hear, cards } = await record();
  // Each piece lasts a second and moves the clock as far, so the loops below count seconds.
  const second = (source: "system" | "microphone", loudness: number) => hear(source, 1, 1000, loudness);
  manager.setSuggestStopOnSilenceEnabled(true);
  // Longer than the 180 seconds that a recording must have lasted, so it is only the lack of any
  // voice that holds the card back.
  for (let time = 0; time < 200; time++) await second("system", 0);
  expect(cards).toEqual([]);
  // The time of the last voice is kept for the session, not for each source, so the microphone
  // counts for the system's silence too.
  await second("microphone", 8000);
  // The voice was played at t and the clock then moved a second, so the last of these pieces comes
  // at t + 59 s, just short of the minute.
  for (let time = 0; time < 59; time++) await second("system", 0);
  expect(cards).toEqual([]);
  // The first of these comes at t + 60 s, which is silence enough. Once the card was shown,
  // silenceStopSuggestionShown keeps the others quiet.
  for (let time = 0; time < 100; time++) await second("system", 0);
  expect(cards).toEqual([{ type: "should-stop-recording" }]);
});

test.each([
  ["after an hour", {}, 1],
  ["not where recordings stop by themselves", { isAutoStopOn: true }, 0],
  ["not in place of another card", { isCardVisible: true }, 0],
])("a long recording: a stop is suggested %s", async (_name, changes, count) => {
  const { platform, machine, cards, manager } = await record();
  Object.assign(machine, changes);
  // One second short of the hour; the next step completes it.
  await platform.clock.advance(3599_000);
  expect(cards).toEqual([]);
  await platform.clock.advance(1000);
  expect(cards).toHaveLength(count);
  manager.scheduleLongRunningRecordingWarning(1000);
  // Cancels what the line before planned, so one more card comes and not two: 1 becomes 2, and 0
  // stays 0.
  manager.scheduleLongRunningRecordingWarning(1000);
  await platform.clock.advance(5000);
  expect(cards).toHaveLength(2 * count);
});
