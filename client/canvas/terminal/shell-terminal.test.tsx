/*
 * Runs the terminal panel in a browser and plays the service's side through a fake socket. The
 * tests cover a failed load with its retry, keys and output, the change to another chat, and the
 * focus. The terminal connects some time after the view opens, so the first word to a socket sits
 * in a waitFor, which repeats the call until it no longer throws.
 */
import type { ReactNode } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { FakeSocket, useFakeSockets } from "@/client/testing/fake-socket";
import { openView } from "@/client/testing/open-view";
import { ShellTerminal } from "./shell-terminal";

beforeEach(useFakeSockets);
afterEach(() => vi.unstubAllGlobals());

const panel = (chatId: string) => (
  <div className="flex h-80 w-160 flex-col">
    <ShellTerminal chatId={chatId} />
  </div>
);

test("says when the terminal can't be loaded, and tries again", async () => {
  // A script added to the head is not inserted here; its error handler is called at once, as if
  // the download had failed.
  const append = vi.spyOn(document.head, "append").mockImplementation((script) => {
    if (script instanceof HTMLScriptElement) script.onerror?.(new Event("error"));
  });
  vi.spyOn(console, "error").mockImplementation(() => {});
  const screen = await openView(panel("chat_1"));
  const retry = screen.getByRole("button", { name: "Try again" });
  await expect.element(retry).toBeVisible();
  // The real append must be back before the click, or the second attempt would fail like the
  // first.
  append.mockRestore();
  await retry.click();
  await vi.waitFor(() => FakeSocket.last.say({ type: "ready" }));
  await expect.element(screen.getByText("Connecting...")).not.toBeInTheDocument();
});

test("keys go to the shell, its output to the screen, and another chat has another shell", async () => {
  const screen = await openView(panel("chat_1"));
  await expect.element(screen.getByText("Connecting...")).toBeVisible();
  await vi.waitFor(() => FakeSocket.last.say({ type: "ready" }));
  FakeSocket.last.say("117 canvas.md");
  await expect.element(screen.getByText("117 canvas.md")).toBeVisible();
  await userEvent.keyboard("ls{Enter}");
  // Joins the data of all messages, with nothing for those that have none, so it doesn't matter
  // how the keys were split: "l", "s" and "\r" give "ls\r".
  const typed = () =>
    FakeSocket.last.sent.map((message) => (message as { data?: string }).data ?? "").join("");
  expect(typed()).toBe("ls\r");

  const first = FakeSocket.last;
  await screen.rerender(panel("chat_2"));
  await vi.waitFor(() => expect(FakeSocket.last.address).toContain("chat_2"));
  // 3 is the closed state of a WebSocket: the first chat's connection has ended, not just left the
  // view.
  expect(first.readyState).toBe(3);
  await expect.element(screen.getByText("117 canvas.md")).not.toBeInTheDocument();
});

test("who came with the keyboard keeps the focus, and can have the output read to them", async () => {
  const page = (content?: ReactNode) => (
    <>
      <button type="button">Terminal</button>
      {content}
    </>
  );
  const screen = await openView(page());
  // The tab puts the focus on the button before the panel exists, so a terminal that took the
  // focus on arrival would fail the last check.
  await userEvent.tab();
  await screen.rerender(page(panel("chat_1")));
  await vi.waitFor(() => FakeSocket.last.say("117 canvas.md"));
  await expect.element(screen.getByRole("listitem").first()).toHaveTextContent("117 canvas.md");
  await expect.element(screen.getByRole("button", { name: "Terminal" })).toHaveFocus();
});
