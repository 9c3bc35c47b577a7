/*
 * Draws the dialog for each kind of question and checks which answer each key gives. `ask` presses
 * Enter and then Ctrl+Enter in the same dialog; the callbacks are mocks that leave `prompt` as it
 * is, so the dialog stays open for the second key and for later checks.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { MentionSharePromptDialog } from "./mention-share-prompt-dialog";
import type { MentionSharePrompt } from "./share-prompt";

const ANA = { id: "user_ana", full_name: "Ana Ruiz", email: "ana@example.com" };
const OPS = { id: "group_ops", name: "Ops", member_count: 1 };
/**
 * Spread first in each prompt, so that a test can override a field, as the second one does with
 * `canShare`.
 */
const HELD = { text: "Hi", selectedActions: [], steer: false, canShare: true };

async function ask(prompt: MentionSharePrompt) {
  const answers = { onOpenChange: vi.fn(), onAddAndSend: vi.fn(), onSendWithoutAdding: vi.fn() };
  await render(<MentionSharePromptDialog prompt={prompt} {...answers} />);
  // Keys go to the element in focus, so pressing them any earlier could miss the dialog.
  await expect.element(page.getByRole("dialog")).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  // Counted before the second press, to prove that Ctrl+Enter adds no call of its own here.
  const afterEnter = answers.onSendWithoutAdding.mock.calls.length;
  await userEvent.keyboard("{Control>}{Enter}{/Control}");
  expect(answers.onSendWithoutAdding).toHaveBeenCalledTimes(afterEnter);
  return { sentWithoutAdding: afterEnter === 1, shared: answers.onAddAndSend.mock.calls.length === 1 };
}

test("groups stand before people, and the keyboard decides", async () => {
  const groups = { groupsWithoutAccess: [OPS], usersWithoutAccess: [ANA] };
  expect(await ask({ ...HELD, kind: "groups", ...groups })).toEqual({
    sentWithoutAdding: true,
    shared: true,
  });
  const lines = page.getByRole("listitem").elements();
  // `textContent` joins neighbouring elements without a space, hence "Ops" running into "User
  // group".
  expect(lines.map(({ textContent }) => textContent)).toEqual([
    "OpsUser group · 1 member",
    "AAna Ruizana@example.com",
  ]);
  await expect.element(page.getByRole("button", { name: "Share and send" })).toBeEnabled();
});

test("who may not share the canvas can only send without adding", async () => {
  const users = { usersWithoutAccess: [ANA], chatIsShared: false, canShare: false };
  // Ctrl+Enter was pressed here too, and must have shared nothing.
  expect(await ask({ ...HELD, kind: "users", ...users })).toEqual({ sentWithoutAdding: true, shared: false });
  await expect.element(page.getByRole("button", { name: "Add as viewer and send" })).toBeDisabled();
  await expect.element(page.getByText("Mentions in private chats do not send notifications.")).toBeVisible();
});

test("a call to everyone goes out shared or not at all", async () => {
  expect(await ask({ ...HELD, kind: "organization" })).toEqual({ sentWithoutAdding: false, shared: true });
});
