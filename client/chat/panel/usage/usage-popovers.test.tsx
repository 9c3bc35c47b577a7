/*
 * Opens the usage popovers of a chat and of an automation in a browser, against a faked service. A
 * small host component owns the open state and the button that serves as anchor and as the place
 * to which the focus returns. Each test sets the answers first, opens the view, and then clicks
 * the button.
 */
import { useRef, useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { UsageBreakdown } from "@/api/types";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { AutomationUsagePopover } from "./automation-usage-popover";
import { ChatUsagePopover } from "./chat-usage-popover";

/**
 * The executions share one chat and differ by agent, which also decides their label: an agent's
 * name wins over is_main_chat.
 */
const execution = (credits: number, more = {}) => ({ chat_id: "one", is_main_chat: true, credits, ...more });
/**
 * The sums fit together: 4 + 2 + 1 = 7 for the first model, and 7 + 1 + 2.5 = 10.5 in total.
 * Credits come both as numbers and as text, so both forms are covered.
 */
const SESSION: UsageBreakdown = {
  models: [
    {
      model: "korvel-balanced",
      credits: 7,
      executions: [execution(4), execution(2, { agent: "code_review" }), execution(1, { agent: "planner" })],
    },
    { model: "old-model", credits: 1, executions: [] },
  ],
  additional_usage: [{ type: "video_gen", label: "Video generation", credits: "2.5" }],
  total_credits: 10.5,
};
/**
 * 80 used of 90 + 10 granted gives the expected "80% of 100".
 */
const SUMMARY = {
  data: {
    credit_balance: "20",
    total_credits_used: "80",
    monthly_credit_granted: 90,
    bonus_credits_granted: 10,
  },
};

function Usage({ of }: { readonly of: "chat" | "automation" }) {
  const [open, onOpenChange] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  const frame = { open, onOpenChange, anchorRef: button, returnFocusRef: button };
  return (
    <div className="p-80">
      <button ref={button} type="button" className="w-96" onClick={() => onOpenChange(true)}>
        Show
      </button>
      <input aria-label="Elsewhere" />
      {of === "chat" ? (
        <ChatUsagePopover chatId="one" {...frame} />
      ) : (
        <AutomationUsagePopover blueprintId="one" {...frame} />
      )}
    </div>
  );
}

/**
 * The dialog's name follows the state of its query, so looking it up by exact name also checks
 * that state.
 */
const popover = (name: string) => page.getByRole("dialog", { name, exact: true });
const show = () => page.getByRole("button", { name: "Show" }).click();

test("a chat's credits are told by model, by execution and beside those of the organisation", async () => {
  await page.viewport(1280, 900);
  const { asked } = fakeService({
    "GET /chats/one/usage": { data: { session: SESSION } },
    "GET /usage/summary": SUMMARY,
    "GET /organization/llm-models": {
      data: {
        models: [{ value: "korvel-balanced", label: "Balanced" }],
        model_replacements: {},
        image_models: [],
      },
    },
  });
  await openView(<Usage of="chat" />, { user: {} });
  // Credits are asked for only once the popover opens.
  expect(asked()).not.toContain("GET /chats/one/usage");
  await show();
  const usage = popover("Credit usage");
  await expect.element(usage.getByText("This chat (2 models · 3 executions)")).toBeVisible();
  await expect.element(usage.getByText("10.5 credits")).toBeVisible();
  await expect.element(usage.getByText("80% of 100")).toBeVisible();
  // No option names old-model, so its label is made from its id, while the other model takes the
  // label "Balanced" from its option.
  const bar = "Credit usage by category: Balanced, Old Model, Video generation";
  await expect.element(usage.getByRole("img", { name: bar })).toBeInTheDocument();
  await expect.element(usage.getByText("View token usage in dashboard")).not.toBeInTheDocument();

  await usage.getByRole("button", { name: "More details" }).click();
  // The row's button also contains its credits, so only the start of its name is matched.
  await usage.getByRole("button", { name: /^Balanced/ }).click();
  await expect.element(usage.getByText("Code review")).toBeInTheDocument();

  // Writing on beside it leaves it open.
  page.getByRole("textbox", { name: "Elsewhere" }).element().focus();
  // The focus has moved to the text field by now; a popover that closed on focus-out would be
  // gone.
  await expect.element(usage).toBeVisible();
  await usage.getByRole("button", { name: "Close usage" }).click();
  await expect.element(usage).not.toBeInTheDocument();
  await expect.element(page.getByRole("button", { name: "Show" })).toHaveFocus();
});

test("a chat that cost nothing says so, whatever models it lists", async () => {
  // The model is listed without an id and with zero credits, and no answer is set for the
  // organisation's summary, so neither details nor an organisation bar may appear.
  const session = { models: [{ model: null, credits: 0 }], additional_usage: [], total_credits: 0 };
  fakeService({ "GET /chats/one/usage": { data: { session } } });
  await openView(<Usage of="chat" />, { user: {} });
  await show();
  await expect.element(popover("Credit usage").getByText("No credited model usage yet.")).toBeVisible();
  await expect.element(page.getByText("More details")).not.toBeInTheDocument();
  await expect.element(page.getByText("Organization")).not.toBeInTheDocument();
});

test("credits that can't be read can be asked for again, and Escape leads back", async () => {
  const { answers } = fakeService();
  await openView(
    <FeedbackDialogProvider>
      <Usage of="automation" />
    </FeedbackDialogProvider>,
    { user: {} },
  );
  await show();
  await expect.element(popover("Usage unavailable")).toBeVisible();
  // Set only after the failure is in view, so that nothing but the retry can bring this answer.
  answers["GET /usage/by-blueprint/one"] = { data: { ...SESSION, models: [] } };
  await page.getByRole("button", { name: "Try again" }).click();
  await expect
    .element(popover("Credit usage").getByText("This automation this month", { exact: true }))
    .toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("button", { name: "Show" })).toHaveFocus();
});
