/*
 * Tests how requests for the desktop are refused, carried out, interrupted and followed by a look.
 * A test hands startExecution functions that answer for the driver's operations, then reads from
 * calls what reached the driver. The test object holds switches such as grants and records such as
 * stops and previews. Tests of a stop set the job's flags themselves while a call is still open.
 */
import { describe, expect, test } from "vitest";
import { ComputerUseActionInterruptedError } from "@/host/computer-use/driver/driver-connection";
import { actionRequest, answerOf, startExecution } from "./testing";

/**
 * The click may change something and the look only reads. That decides below between an uncertain
 * outcome and a plain failure.
 */
const CLICK = { action: "click", arguments: { pid: 7, window_id: 8, element_index: 1 } };
const LOOK = { action: "get_window_state", arguments: { pid: 7, window_id: 8 } };
/**
 * The confirmed effect matters: a look after it is taken once, without waiting for the window to
 * rest.
 */
const clicked = answerOf("Clicked.", { effect: "confirmed" });

/**
 * Never resolves, and rejects only on the abort, like an operation that hangs until it is cut off.
 */
const untilAborted = (signal: AbortSignal, error: Error) =>
  new Promise<never>((_resolve, reject) => signal.addEventListener("abort", () => reject(error)));

describe("before anything happens on the desktop", () => {
  // Two rows rest on numbers. "ü" takes two bytes in UTF-8, so 200,000 of them make 400,000 bytes,
  // over the limit of 262,144, though the count of characters is below it. With 5000 ms to the
  // deadline, the safety margin of 10,000 leaves less than nothing, so the action is refused
  // before it starts.
  test.each([
    { request: {}, code: "invalid_computer_use_request" },
    { request: { ...actionRequest(CLICK), arguments: [] }, code: "invalid_computer_use_request" },
    { request: { ...actionRequest(CLICK), action: undefined }, code: "invalid_computer_use_request" },
    { request: { ...actionRequest(CLICK), capture_after: "x" }, code: "invalid_computer_use_request" },
    {
      request: { ...actionRequest(CLICK), request_type: "catalog" },
      code: "invalid_computer_use_request",
    },
    {
      request: { ...actionRequest(CLICK), account_scope: "user:user_2" },
      code: "local_account_scope_mismatch",
    },
    {
      request: actionRequest({ action: "type_text", arguments: { text: "ü".repeat(200_000) } }),
      code: "arguments_too_large",
    },
    { request: actionRequest({ action: "run_command" }), code: "operation_unavailable" },
    { request: actionRequest(CLICK, { action: "read_file" }), code: "operation_unavailable" },
    { request: actionRequest(CLICK, CLICK), code: "capture_after_not_read_only" },
    {
      request: actionRequest({ action: "click", arguments: { x: 1, y: 2 } }),
      code: "desktop_capture_required",
    },
    { request: actionRequest(CLICK), ms: 0, code: "computer_use_deadline_expired" },
    { request: actionRequest(CLICK), ms: 5000, code: "computer_use_deadline_expired" },
    {
      request: actionRequest(CLICK),
      state: { isOverlayReady: false },
      code: "computer_use_overlay_unavailable",
    },
    {
      request: actionRequest(CLICK),
      state: { accessibility: false },
      code: "operating_system_permission_required",
    },
    {
      request: actionRequest(CLICK),
      state: { takesPictures: false },
      code: "operating_system_permission_required",
    },
  ])("refuses what doesn't fit with $code", async ({ request, ms, state, code }) => {
    const { run, calls, test } = startExecution();
    // Rows without a state pass undefined, which Object.assign skips.
    Object.assign(test, state);
    expect(await run(request, ms)).toMatchObject({ is_error: true, error_code: code });
    // A refusal with the right code isn't enough: no operation may have reached the driver either.
    expect(calls).toEqual([]);
  });

  // These states all end in the same error code, so only the text can show that the advice fits.
  test.each([
    {
      state: { accessibility: false, screenRecording: false },
      text: "needs Accessibility and Screen Recording",
    },
    { state: { screenRecording: false, isRestartPending: true }, text: "choose Restart Korvel" },
    { state: { takesPictures: false }, text: "choose Open Settings next to Screen Recording" },
  ])("tells which permission is missing: $text", async ({ state, text }) => {
    const { run, test } = startExecution();
    Object.assign(test, state);
    expect((await run(actionRequest(CLICK)))?.text).toContain(text);
  });

  // Both requests go through one execution, so the click finds the session that took the picture.
  // Without the first request the same click is refused with desktop_capture_required, as in the
  // table above.
  test("takes coordinates of the screen once it has shown a picture of it", async () => {
    const { run } = startExecution({ get_desktop_state: () => answerOf("The screen"), click: () => clicked });
    await run(actionRequest({ action: "get_desktop_state" }));
    const result = await run(actionRequest({ action: "click", arguments: { x: 1, y: 2 } }));
    expect(result).toMatchObject({ is_error: false, text: "Clicked." });
  });

  test("does nothing without the control of the desktop", async () => {
    const { run, calls, test } = startExecution({ click: () => clicked });
    // The grant is looked at right before the driver is called. Without it the answer is null and
    // no error result.
    test.grants = false;
    expect(await run(actionRequest(CLICK))).toBeNull();
    expect(calls).toEqual([]);
  });
});

describe("an action that fails", () => {
  const interrupted = (completion: "not_started" | "unknown") =>
    new ComputerUseActionInterruptedError(completion, "The driver ended");

  // The error alone doesn't decide. A click that was handed to the driver is uncertain even after
  // an ordinary error, unless the driver says that it didn't start. A look can't have changed
  // anything, so it is a plain failure even when its completion is unknown.
  test.each([
    { operation: CLICK, error: interrupted("unknown"), code: "computer_use_outcome_uncertain" },
    { operation: CLICK, error: new Error("No such answer"), code: "computer_use_outcome_uncertain" },
    { operation: CLICK, error: interrupted("not_started"), code: "computer_use_failed" },
    { operation: LOOK, error: interrupted("unknown"), code: "computer_use_failed" },
  ])("is $code when $operation.action ends with $error", async ({ operation, error, code }) => {
    const fail = () => Promise.reject(error);
    const { run, test } = startExecution({ click: fail, get_window_state: fail });
    expect(await run(actionRequest(operation))).toMatchObject({
      error_code: code,
      outcome_uncertain: code === "computer_use_outcome_uncertain",
    });
    // The driver is stopped after a failure of either kind, and only once.
    expect(test.stops).toBe(1);
  });

  test("is cut off in time to tell the service of it", async () => {
    const { run, clock } = startExecution({
      click: (_args, signal) => untilAborted(signal, interrupted("unknown")),
    });
    // Of the 30,000 ms the margin takes 10,000, which leaves the action 20,000. Advancing by
    // 25,000 passes that limit but not the deadline, so there are 5000 ms left for handing over
    // the result.
    const deadline = clock.now() + 30_000;
    const result = run(actionRequest(CLICK), 30_000);
    await clock.advance(25_000);
    expect((await result)?.outcome_uncertain).toBe(true);
    expect(clock.now()).toBeLessThan(deadline);
  });

  test("that was stopped is told of as such, and may have had its effect", async () => {
    const { run, execution, job, calls } = startExecution({
      click: (_args, signal) => untilAborted(signal, interrupted("unknown")),
    });
    const result = run(actionRequest(CLICK));
    // The stop has to come after the click has reached the driver, or nothing about it would be
    // uncertain.
    await expect.poll(() => calls.length).toBe(1);
    // Both are needed: the abort ends the open call, and cancelRequested makes the execution drop
    // the resulting error and return null.
    job.cancelRequested = true;
    job.abort.abort();
    expect(execution.stoppedResult(job).error_code).toBe("computer_use_stopped_outcome_uncertain");
    expect(await result).toBeNull();
  });
});

test("a result that the service refuses is told of without what it held, unless the request is over", async () => {
  const { run, execution } = startExecution({
    click: () => ({ ...clicked, images: [{ mimeType: "image/png", dataBase64: PNG() }] }),
  });
  const refused = await run(actionRequest(CLICK));
  if (!refused) throw new Error("There is no result");
  // Status 413 says that the content was too large, so a smaller result takes its place: no
  // images, no structured data, marked as degraded. The click itself still counts as done.
  expect(execution.replacementResult(refused, 413)).toMatchObject({
    is_error: false,
    images: [],
    structured: null,
    degraded: true,
  });
  // After a conflict, status 409, there is nothing to send in its place.
  expect(execution.replacementResult(refused, 409)).toBeNull();
});

describe("a look after an action", () => {
  const picture = { mimeType: "image/png", dataBase64: PNG() };

  test("replaces the action's own picture, also for the user", async () => {
    const { run, test } = startExecution({
      // The trailing space makes this picture's text differ from the other one, so the checks
      // below can tell which of the two was kept.
      click: () => ({ ...clicked, images: [{ mimeType: "image/png", dataBase64: PNG(" ") }] }),
      get_window_state: () => ({ ...answerOf("Notes"), images: [picture] }),
    });
    const result = await run(
      actionRequest(CLICK, { ...LOOK, arguments: { ...LOOK.arguments, include_screenshot: true } }),
    );
    expect(result?.images).toEqual([]);
    expect(result?.capture?.images).toEqual([{ mime_type: "image/png", data_base64: picture.dataBase64 }]);
    // A single preview, that of the look. The action's own picture must not be shown before it.
    expect(test.previews).toEqual([picture.dataBase64]);
  });

  test("finds the window of an app that was just opened, and waits until it rests", async () => {
    // The launch names no window and the first list is empty too, so a second one is needed. Of
    // its two windows the one on screen, 4, goes before the first, 3.
    const windows = [[], [{ window_id: 3 }, { window_id: 4, is_on_screen: true }]];
    // Two equal looks in a row end the waiting, so the third is the last. The capture asks for
    // neither a query nor a screenshot, which would cost a fourth.
    const states = ["Loading", "Bread", "Bread"];
    const { run, calls } = startExecution({
      launch_app: () => answerOf("Opening", { pid: 7, windows: [] }),
      list_windows: () => answerOf("", { windows: windows.shift() }),
      get_window_state: () => answerOf(states.shift() ?? "More"),
    });
    const result = await run(actionRequest({ action: "launch_app" }, { action: "get_window_state" }));
    expect(result?.capture?.text).toMatch(/Bread$/);
    // The first call is the launch itself and is left out.
    const [, firstLook, secondLook, ...looks] = calls;
    expect([firstLook, secondLook]).toEqual(Array(2).fill('list_windows {"pid":7}'));
    expect(looks).toHaveLength(3);
    expect(looks[0]).toContain('"pid":7,"window_id":4');
  });

  test("that fails leaves the action done, and says so", async () => {
    // Only the click has an answer here, which makes the look fail.
    const { run, test } = startExecution({ click: () => clicked });
    const result = await run(actionRequest(CLICK, LOOK));
    expect(result).toMatchObject({
      text: "Clicked.",
      is_error: false,
      capture: { error_code: "capture_after_failed" },
    });
    expect(test.stops).toBe(1);
  });

  test("that is stopped keeps what the action gave", async () => {
    const { run, execution, job, calls } = startExecution({
      click: () => clicked,
      get_window_state: (_args, signal) => untilAborted(signal, new Error("Stopped")),
    });
    const result = run(actionRequest(CLICK, LOOK));
    // The second call is the look, so by now the action's result is kept on the job.
    await expect.poll(() => calls.length).toBe(2);
    job.cancelRequested = true;
    job.abort.abort();
    expect(execution.stoppedResult(job)).toMatchObject({
      text: "Clicked.",
      is_error: false,
      capture: { error_code: "computer_use_stopped" },
    });
    expect(await result).toBeNull();
  });
});

/** One dot. What follows it changes nothing of the picture. */
function PNG(end = ""): string {
  return `iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAQAAAC1HAwCAAAAC0lEQVR42mNkYAAAAAYAAjCB0C8AAAAASUVORK5CYII=${end}`;
}
