/*
 * Runs the policy editor on fake timers against a service whose requests stay open until a test
 * answers or refuses them. Saves and resets land in one list, so their order can be checked
 * together. The tests step through the pause before a save and look at what is shown, sent and
 * reported in between.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { AccessLevelKey, LabelledRestrictionPolicy, RestrictionPolicyBody } from "@/api/types";
import { createPolicyEditor } from "./policy-editor";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const policy = (key: AccessLevelKey): LabelledRestrictionPolicy => ({ default_access: { key, label: key } });

/** An editor of a policy that is open, with a service whose answers the test gives. */
function openEditor() {
  const requests: {
    access: unknown;
    answer: () => Promise<void>;
    refuse: (status: number) => Promise<void>;
  }[] = [];
  const failures: string[] = [];
  const request = (access: unknown, signal: AbortSignal) =>
    new Promise<void>((resolve, reject) => {
      // Advancing by 0 ms lets the editor's code after its await run before the test looks at the
      // result.
      const settle = async (end: () => void) => {
        end();
        await vi.advanceTimersByTimeAsync(0);
      };
      // An aborted request rejects at once; an answer or refusal given to it later has no effect.
      signal.addEventListener("abort", () => reject(signal.reason));
      requests.push({
        access,
        answer: () => settle(resolve),
        refuse: (status_code) => settle(() => reject({ detail: "No", status_code })),
      });
    });
  const bodies: RestrictionPolicyBody[] = [];
  let readings = 0;
  const editor = createPolicyEditor({
    storedPolicy: policy("full_access"),
    save(body, signal) {
      bodies.push(body);
      return request(body.default_access, signal);
    },
    readAgain: () => readings++,
    reportFailure: (_, text) => failures.push(text),
  });
  return {
    ...editor,
    requests,
    bodies,
    readings: () => readings,
    failures,
    sent: () => requests.map(({ access }) => access),
    shown: () => editor.getPolicy().defaultAccess,
    choose: (defaultAccess: AccessLevelKey) => editor.edit((current) => ({ ...current, defaultAccess })),
    reset: () =>
      editor.replace(
        { defaultAccess: "full_access", systemOverrides: [] },
        (signal) => request("reset", signal),
        "Not reset",
      ),
  };
}

/**
 * The default equals the editor's delay before saving, so one pause is just enough to send a
 * waiting edit.
 */
const pause = (ms = 500) => vi.advanceTimersByTimeAsync(ms);

test("two edits in a row are one request, and leaving doesn't lose the last", async () => {
  const editor = openEditor();
  editor.choose("read_only");
  await pause(300);
  editor.choose("no_access");
  // 600 ms have passed since the first edit but only 300 since the second, which restarted the
  // timer; 200 more make the 500.
  await pause(300);
  expect(editor.sent()).toEqual([]);
  await pause(200);
  expect(editor.sent()).toEqual(["no_access"]);
  editor.choose("read_only");
  // Flushing clears the timer, so the pause below sends no third request. It also aborts the one
  // still open, which must not be reported as a failure.
  editor.flush();
  expect(editor.sent()).toEqual(["no_access", "read_only"]);
  await pause();
  expect(editor.failures).toEqual([]);
  expect(editor.sent()).toHaveLength(2);
});

test("what the service tells of an earlier edit doesn't undo a newer one", async () => {
  const editor = openEditor();
  editor.choose("read_only");
  await pause();
  editor.choose("no_access");
  // The timer is running, so both unsaved edits are applied again on top of the received
  // read_only, which ends in no_access.
  editor.receive(policy("read_only"));
  await editor.requests[0]?.answer();
  expect(editor.shown()).toBe("no_access");
  await pause();
  await editor.requests[1]?.answer();
  expect(editor.shown()).toBe("no_access");
  // With no timer and no open request, what is received replaces what is shown.
  editor.receive(policy("full_access"));
  expect(editor.shown()).toBe("full_access");
});

test("what another admin has changed meanwhile is kept under one's own edits", async () => {
  const editor = openEditor();
  editor.choose("read_only");
  // Only an edit made while nothing waits or is under way asks for the policy again.
  expect(editor.readings()).toBe(1);
  const theirs = { key: "slack", label: "Slack", access: { key: "no_access", label: "No access" } } as const;
  editor.receive({ ...policy("full_access"), system_overrides: [{ ...theirs, resource_overrides: [] }] });
  expect(editor.shown()).toBe("read_only");
  await pause();
  expect(editor.bodies).toMatchObject([
    { default_access: "read_only", system_overrides: [{ system: "slack", access: "no_access" }] },
  ]);
});

// A 422 drops the edit and shows the stored policy again; a 500 keeps the edit on the screen.
test.each([
  { status: 422, shown: "full_access" },
  { status: 500, shown: "read_only" },
])("after a failure with $status the screen shows $shown", async ({ status, shown }) => {
  const editor = openEditor();
  editor.choose("read_only");
  await pause();
  await editor.requests[0]?.refuse(status);
  expect(editor.shown()).toBe(shown);
  expect(editor.failures).toEqual(["Failed to save restrictions"]);
});

test("a refused edit leaves a newer one alone, and falls back to the last that was taken", async () => {
  const editor = openEditor();
  editor.choose("trusted_sources");
  await pause();
  await editor.requests[0]?.answer();
  editor.choose("read_only");
  await pause();
  editor.choose("no_access");
  // The refusal drops only read_only, the edit that was sent; no_access still waits for its timer.
  await editor.requests[1]?.refuse(422);
  expect(editor.shown()).toBe("no_access");
  await pause();
  await editor.requests[2]?.refuse(422);
  // The first request was answered, so trusted_sources is what the editor goes back to, not the
  // full_access it began with.
  expect(editor.shown()).toBe("trusted_sources");
});

test("a reset shows once it is stored, and never over an edit made meanwhile", async () => {
  const editor = openEditor();
  editor.choose("no_access");
  // The reset stops the timer of no_access, so the pause sends nothing besides the reset.
  const reset = editor.reset();
  await pause();
  expect(editor.sent()).toEqual(["reset"]);
  expect(editor.shown()).toBe("no_access");
  await editor.requests[0]?.answer();
  await reset;
  expect(editor.shown()).toBe("full_access");

  const second = editor.reset();
  // This edit changes what is shown while the reset is open, so the reset's success updates only
  // the stored policy and the edit goes out after its own pause.
  editor.choose("read_only");
  await editor.requests[1]?.answer();
  await second;
  expect(editor.shown()).toBe("read_only");
  await pause();
  expect(editor.sent()).toEqual(["reset", "reset", "read_only"]);
});

test("an edit that made way for a reset is saved after all when the reset fails", async () => {
  const editor = openEditor();
  editor.choose("read_only");
  const reset = editor.reset();
  // The reset is sent before replace first waits, so its request is already in the list. Its
  // failure starts the timer again, because the screen still differs from the stored policy.
  await editor.requests[0]?.refuse(500);
  await reset;
  await pause();
  expect(editor.failures).toEqual(["Not reset"]);
  expect(editor.sent()).toEqual(["reset", "read_only"]);
});
