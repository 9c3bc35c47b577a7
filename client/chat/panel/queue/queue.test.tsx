import { QueryClientProvider } from "@tanstack/react-query";
import { afterEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { ChatContentBlock, QueuedMessage } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";
import { fakeService } from "@/client/testing/fake-service";
import { ChatFailureView } from "./chat-failure-view";
import { QueuedMessageList } from "./queued-message-list";

const BEN = { id: "user_ben", type: "user", full_name: "Ben Okafor", email: "ben@example.com" } as const;
const ANA = { id: "user_ana", type: "user", full_name: "Ana Ruiz", email: "ana@example.com" } as const;

function queued(
  id: string,
  changes: Partial<QueuedMessage> = {},
  ...content: ChatContentBlock[]
): QueuedMessage {
  const message = { id, role: "user", created_at: "2027-01-01T12:00:00Z", content } as const;
  return { id, status: "pending", run_policy: "queue", user: BEN, message, ...changes };
}
const say = (text: string): ChatContentBlock => ({ type: "text", text });

async function show(...queuedMessages: QueuedMessage[]) {
  const on = {
    onEdit: vi.fn(),
    onDelete: vi.fn(),
    onInterrupt: vi.fn(),
    onSteer: vi.fn(),
    onUnsteer: vi.fn(),
    onSkipResponse: vi.fn(),
    onRestoreResponse: vi.fn(),
    onSkipResponsesThrough: vi.fn(),
    onForceSend: vi.fn(),
  };
  await render(
    <QueryClientProvider client={appQueryClient}>
      <TooltipProvider>
        <QueuedMessageList queuedMessages={queuedMessages} {...on} />
      </TooltipProvider>
    </QueryClientProvider>,
  );
  return on;
}

const line = (index: number) => page.getByRole("listitem").nth(index);
const openMenu = (index: number) => line(index).getByRole("button", { name: "Message actions" }).click();

afterEach(() => appQueryClient.clear());

test.each([
  ["Send now", { can_interrupt: true, can_force_send: true }, "onInterrupt"],
  ["Send now", { can_force_send: true }, "onForceSend"],
  ["This message can't interrupt the current run", { will_run_agent: true }, undefined],
  ["The response to this message will be skipped", {}, undefined],
] as const)("sending at once: %s", async (words, flags, expected) => {
  const on = await show(queued("1", flags, say("Go")));
  const button = page.getByRole("button", { name: "Send now" });
  await button.hover({ force: true });
  await expect.element(page.getByText(words)).toBeVisible();
  await button.click({ force: true });
  const called = Object.entries(on).filter(([, callback]) => callback.mock.calls.length > 0);
  expect(called.map(([name]) => name)).toEqual(expected ? [expected] : []);
  const hasMenu = page.getByRole("button", { name: "Message actions" }).elements().length > 0;
  expect(hasMenu).toBe("can_interrupt" in flags);
});

test("skipping responses up to a message shows first which ones it means", async () => {
  const skippable = { can_skip_response: true };
  const on = await show(
    queued("1", skippable, say("One")),
    queued("2", {}, say("Two")),
    queued("3", { ...skippable, can_delete: true }, say("Three")),
    queued("4", skippable, say("Four")),
  );
  await openMenu(0);
  await expect.element(page.getByRole("menuitem", { name: "Skip response", exact: true })).toBeVisible();
  await expect.element(page.getByRole("menuitem", { name: /through here/ })).not.toBeInTheDocument();
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("menu")).not.toBeInTheDocument();

  await openMenu(2);
  const item = page.getByRole("menuitem", { name: "Skip responses through here" });
  await item.hover();
  const highlighted = () =>
    page
      .getByRole("listitem", { includeHidden: true })
      .elements()
      .flatMap((element, index) => (element.hasAttribute("data-highlighted") ? [index] : []));
  await expect.poll(highlighted).toEqual([0, 2]);
  await item.click();
  expect(on.onSkipResponsesThrough).toHaveBeenCalledWith(expect.objectContaining({ id: "3" }));
  await expect.poll(highlighted).toEqual([]);
});

test("editing a message leaves the focus to the composer", async () => {
  const on = await show(queued("1", { can_edit: true }, say("One")));
  const composer = document.body.appendChild(document.createElement("input"));
  on.onEdit.mockImplementation(() => composer.focus());
  await openMenu(0);
  await page.getByRole("menuitem", { name: "Edit message" }).click();
  await expect.element(composer).toHaveFocus();
  // The menu gives the focus back a little later.
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  expect(document.activeElement).toBe(composer);
  composer.remove();
});

test("a waiting message says on one line who sent what, and how", async () => {
  await show(
    queued("1", { invoked_by_user: ANA, transport_type: "slack" }, say("**Prices**, please"), {
      type: "attachment",
      attachment: { type: "skill", canvas_id: "c", skill_name: "Research" },
    }),
    queued("2", { response_skipped: true }, say("  ")),
  );
  await expect.element(line(0)).toHaveTextContent(/Prices, please · @Research.*Ran as Ben Okafor/);
  await expect.element(line(0).getByRole("img", { name: "Sent via Slack" })).toBeVisible();
  await expect.element(line(1)).toHaveTextContent(/Replay chat.*Response skipped/);
});

test("a message that failed for its model goes out again with another one, or once the model is back", async () => {
  const models = [
    { value: "a", label: "A", enabled: false },
    { value: "b", label: "B" },
  ];
  const answer = { models, model_replacements: {}, image_models: [], org_models: [] };
  fakeService({ "GET /organization/llm-models": { data: answer } });
  const view = (value: string) => (
    <QueryClientProvider client={appQueryClient}>
      <ChatFailureView
        failure={{ errorCode: "model_disabled", errorMessage: "A is switched off" }}
        onRetry={() => {}}
        llmConfig={{}}
        onLLMConfigChange={() => {}}
        selectedModelAlias={value}
      />
    </QueryClientProvider>
  );
  const { rerender } = await render(view("a"));
  const resend = page.getByRole("button", { name: "Resend" });
  await expect.element(page.getByRole("alert")).toHaveTextContent("Model disabledA is switched off");
  await expect.element(resend).toBeDisabled();
  await rerender(view("b"));
  await expect.element(resend).toBeEnabled();
  await rerender(view("a"));
  await expect.element(resend).toBeDisabled();
  fakeService({
    "GET /organization/llm-models": {
      data: { ...answer, models: [{ value: "a", label: "A", enabled: true }] },
    },
  });
  await appQueryClient.invalidateQueries();
  await expect.element(resend).toBeEnabled();
});

test("a message that was just sent is in sight, however many others wait before it", async () => {
  const others = Array.from({ length: 25 }, (_, place) => queued(`${place}`, {}, say(`Question ${place}`)));
  await show(...others, queued("localmessage_1", { user: ANA }, say("Mine")));
  await expect.element(page.getByText("Mine")).toBeInViewport();
});
