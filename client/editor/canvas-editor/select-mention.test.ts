/*
 * Runs the whole course of a mention against a fake service: the question about access, the alert,
 * the insertion and the record. `select` plays one case and returns what could be seen of it, so
 * that a test compares requests, alerts and cache state at once. The last test builds its own
 * service, because there the first request fails.
 */
import { expect, test, vi } from "vitest";
import type { Canvas } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { fakeService, refuse } from "@/client/testing/fake-service";
import type { SelectedMention } from "./canvas-api";
import { mentionSelection } from "./select-mention";

const PREFLIGHT = "POST /canvas/memo_1/mentions/preflight";
const RECORD = "POST /canvas/memo_1/mentions";

const mention = (kind: SelectedMention["kind"], target: string): SelectedMention => ({
  kind,
  target,
  label: target,
  mentionId: "mention_1",
});

interface Case {
  readonly option: SelectedMention;
  readonly hasAccess?: boolean;
  readonly wantsToShare?: boolean;
  readonly isIntact?: boolean;
  readonly level?: "owner" | "editor";
}

/**
 * The defaults describe the plain case: an owner mentions somebody who has access, and the text is
 * intact. A test names only what differs.
 */
async function select({
  option,
  hasAccess = true,
  wantsToShare = false,
  isIntact = true,
  level = "owner",
}: Case) {
  const service = fakeService({ [PREFLIGHT]: { data: { has_access: hasAccess } }, [RECORD]: { data: null } });
  // Answers as the writer would, and its first argument is the title that `question` reports. An
  // undefined `question` means it was never called.
  const showConfirmAlert = vi.fn(async (_title: string) => wantsToShare);
  const showAlert = vi.fn(async (_title: string) => true);
  const canvas = { id: "memo_1", current_permission_level: level };
  // Gives the same answer as the `isStillIntact` passed below, as both look at the same text.
  const insert = vi.fn(() => isIntact);
  const { queryKey } = canvasQueryOptions(canvas.id);
  appQueryClient.clear();
  // The canvas is put in the cache because only an entry that exists can be marked as invalidated.
  // Clearing first removes the mark of an earlier case.
  appQueryClient.setQueryData(queryKey, { data: canvas as Canvas });
  await mentionSelection(canvas, { showAlert, showConfirmAlert })(option, insert, () => isIntact);
  // The preflight address ends in `/preflight`, so this finds the record alone, or nothing when
  // the mention was given up.
  const recorded = service.requests.find(({ url }) => url.endsWith("/mentions"));
  return {
    asked: service.asked(),
    question: showConfirmAlert.mock.calls[0]?.[0],
    notice: showAlert.mock.calls[0]?.[0],
    isInserted: insert.mock.calls.length > 0,
    isAccessReadAgain: appQueryClient.getQueryState(queryKey)?.isInvalidated,
    recorded: await recorded?.json(),
  };
}

test("everybody who is here is told without a question", async () => {
  // Only the record is asked for: this audience needs no check of access, so even the preflight is
  // left out.
  expect(await select({ option: mention("audience", "here") })).toEqual({
    asked: [RECORD],
    question: undefined,
    notice: undefined,
    isInserted: true,
    isAccessReadAgain: false,
    recorded: { audience: "here", mention_id: "mention_1", share: false },
  });
});

test.each([true, false])(
  "a person without access is mentioned, and added only when asked for: %s",
  async (wantsToShare) => {
    const done = await select({ option: mention("user", "user_ben"), hasAccess: false, wantsToShare });
    expect(done.question).toBe("user_ben cannot access this Canvas");
    expect(done.recorded).toEqual({
      mentioned_user_id: "user_ben",
      mention_id: "mention_1",
      share: wantsToShare,
    });
    // Sharing changes who has access, so the cached canvas is out of date only then.
    expect(done.isAccessReadAgain).toBe(wantsToShare);
  },
);

test("who may not share the canvas is told so, and mentions all the same", async () => {
  // An editor gets the plain alert instead of the question, and `share` stays false.
  const done = await select({ option: mention("user", "user_ben"), hasAccess: false, level: "editor" });
  expect(done).toMatchObject({ question: undefined, notice: "user_ben cannot access this Canvas" });
  expect(done.recorded).toMatchObject({ mentioned_user_id: "user_ben", share: false });
});

test("the whole organization is mentioned with access or not at all", async () => {
  // `wantsToShare` is false by default, so the writer declines, and neither insertion nor record
  // follows.
  const done = await select({ option: mention("audience", "everyone"), hasAccess: false });
  expect(done).toMatchObject({ isInserted: false, asked: [PREFLIGHT] });
  expect(done.question).toBe("Share this Canvas with your organization?");
});

test("a text that changed meanwhile gets no mention, and nobody is told", async () => {
  // The check after the preflight ends it before `insert` is called.
  const done = await select({ option: mention("group", "group_1"), isIntact: false });
  expect(done).toMatchObject({ isInserted: false, asked: [PREFLIGHT] });
});

test("a refused question reaches whoever asked", async () => {
  fakeService({ [PREFLIGHT]: () => refuse(500) });
  const insert = vi.fn(() => true);
  const alerts = { showAlert: vi.fn(), showConfirmAlert: vi.fn() };
  const selected = mentionSelection({ id: "memo_1" }, alerts)(
    mention("user", "user_ben"),
    insert,
    () => true,
  );
  // The error is passed on to the caller, and since it comes before the insertion the text is
  // untouched.
  await expect(selected).rejects.toMatchObject({ status_code: 500 });
  expect(insert).not.toHaveBeenCalled();
});
