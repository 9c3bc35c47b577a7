/*
 * Mounts the rail, a thought and a subagent row in a browser page and checks them by role, label
 * and visible text. The rail tests send chat messages through buildChatTranscriptItems and
 * groupTranscriptUnits first, so they cover the way from messages to rows as well as the
 * components. What a rail remembers outlives its mount, so each test begins with an empty
 * localStorage. The subagent test answers requests from a fake service and reads back which ones
 * were asked.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { groupTranscriptUnits, type TranscriptStep } from "@/client/chat/activity/transcript-units";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { buildChatTranscriptItems } from "@/client/chat/transcript/build-transcript";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { ChatActivityRail } from "./rail/chat-activity-rail";
import { SubagentToolRow } from "./subagents/subagent-tool-row";
import { ThinkingDisclosure } from "./thinking/thinking-disclosure";

// The rail tests build the same messages, so their rails share one storage key; a rail opened in
// one test would otherwise start open in the next.
beforeEach(() => localStorage.clear());

const invocations = ["Search issues", "Read #launch"].map((tool_caption) => ({
  name: "search",
  input: {},
  tool_caption,
}));

/** A thought and a batch of two calls, with or without their results. */
function steps(isDone: boolean): readonly TranscriptStep[] {
  // Both messages carry this time, so the length of the work comes from stop_ms alone: 14,000 ms
  // later reads as "14s".
  const created_at = "2027-01-01T12:00:00.000Z";
  const messages: ChatMessage[] = [
    {
      id: "1",
      role: "assistant",
      created_at,
      content: [
        { type: "thinking", thinking: "Who owns it?" },
        { type: "tool_use", id: "b", name: "batch", input: { tool_caption: "Look for owners", invocations } },
      ],
    },
  ];
  // Until this message is there the batch has no stop time.
  if (isDone) {
    messages.push({
      id: "2",
      role: "tool",
      created_at,
      content: [
        { type: "tool_result", tool_use_id: "b", content: [], stop_ms: Date.parse(created_at) + 14_000 },
      ],
    });
  }
  // Only the first unit is taken. Any other grouping gives an empty list, for which the rail
  // renders nothing, so the tests fail at their first query.
  const [unit] = groupTranscriptUnits(buildChatTranscriptItems(messages, !isDone));
  return unit?.kind === "rail" ? unit.items : [];
}

test("a rail tells what goes on, then how long it took, and opens to its steps", async () => {
  // A rail is live only with both flags set. Its label is then the caption of the batch, not of
  // "Read #launch", because calls inside a batch are passed over.
  const screen = await render(<ChatActivityRail items={steps(false)} chatId="c" isLoading isLastUnit />);
  await expect.element(screen.getByRole("button", { name: "Working, Look for owners" })).toBeVisible();

  // Without the two flags the rail is no longer live, and the header turns from the present step
  // to the summary.
  await screen.rerender(<ChatActivityRail items={steps(true)} chatId="c" />);
  const header = screen.getByRole("button", { name: "Worked for 14s" });
  await expect.element(header).toHaveAttribute("aria-expanded", "false");
  // The steps are not mounted before the first opening, so the text is missing from the page and
  // not just hidden.
  expect(screen.getByText("Who owns it?").query()).toBeNull();

  await userEvent.click(header);
  await expect.element(screen.getByText("Who owns it?")).toBeVisible();
  const batch = screen.getByRole("button", { name: "Look for owners 2 calls" });
  // Here the row does exist: rows of a closed batch are rendered with the hidden attribute, so
  // visibility is checked instead of absence.
  await expect.element(screen.getByText("Search issues")).not.toBeVisible();
  await userEvent.click(batch);
  await expect.element(screen.getByText("Search issues")).toBeVisible();
  // The attribute lists one element id for each row of the batch, parted by spaces. Looking the
  // ids up proves that they lead to real elements in the right order.
  const controlled = batch.element().getAttribute("aria-controls")?.split(" ") ?? [];
  expect(controlled.map((id) => document.getElementById(id)?.textContent)).toEqual([
    "Search issues",
    "Read #launch",
  ]);
});

test("a rail is found as it was left", async () => {
  const first = await render(<ChatActivityRail items={steps(true)} chatId="c" />);
  await userEvent.click(first.getByRole("button"));
  // Unmounting drops all component state, so only the stored value can open the second rail.
  await first.unmount();
  const second = await render(<ChatActivityRail items={steps(true)} chatId="c" />);
  await expect.element(second.getByText("Who owns it?")).toBeVisible();
});

test("a thought that ends on screen folds itself away, and opens again", async () => {
  const content = { type: "thinking", thinking: "Who owns it?" } as const;
  const view = (done: boolean) => (
    <ThinkingDisclosure content={content} done={done} messageId="m" chatId="c" />
  );
  const screen = await render(view(false));
  await expect.element(screen.getByText("Who owns it?")).toBeVisible();
  // The same element is rendered again, so the component sees the thought end while mounted, which
  // is what makes it fold.
  await screen.rerender(view(true));
  const header = screen.getByRole("button", { name: "Thought" });
  await expect.element(header).toHaveAttribute("aria-expanded", "false");
  expect(screen.getByText("Who owns it?").query()).toBeNull();
  await userEvent.click(header);
  await expect.element(screen.getByText("Who owns it?")).toBeVisible();
});

test("only the person who started a subagent reads its chat", async () => {
  // A stream without a source neither sends nor closes, so the chat stays in its loading state for
  // as long as the test looks at it.
  const service = fakeService({
    "GET /chats/theirs/stream": () => new Response(new ReadableStream()),
    "GET /chats/mine/stream": () => new Response(new ReadableStream()),
  });
  const block = {
    type: "tool_use",
    id: "s",
    name: "subagent",
    input: { tool_caption: "Find owners" },
  } as const;
  const row = (user_id: string, chat_id: string) => (
    <SubagentToolRow block={block} toolOutput={{ type: "subagent_chat", user_id, chat_id }} done />
  );
  // Other requests that the view may make are left out, so the lists below hold streams alone.
  const streams = () => service.asked().filter((request) => request.endsWith("/stream"));

  const theirs = await openView(row("ben", "theirs"), { user: ana });
  await userEvent.click(theirs.getByRole("button", { name: "Find owners" }));
  await expect.element(theirs.getByText("Only they can view this subagent’s activity.")).toBeVisible();
  await theirs.unmount();
  // The row was opened before this check, so the empty list shows that opening someone else's
  // subagent asks for no stream.
  expect(streams()).toEqual([]);

  const mine = await openView(row("ana", "mine"), { user: ana });
  // Showing the row is not enough to start the stream; the click below is.
  expect(streams()).toEqual([]);
  await userEvent.click(mine.getByRole("button", { name: "Find owners" }));
  await expect.element(mine.getByText("Loading activity…")).toBeVisible();
  // Polled, because the request need not be recorded yet when the loading text appears.
  await vi.waitFor(() => expect(streams()).toEqual(["GET /chats/mine/stream"]));
});
