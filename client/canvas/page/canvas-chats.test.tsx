/*
 * Checks in a real browser that the chats' side keeps its state while its pane is closed. The view
 * is drawn with the pane open or closed and then drawn again the other way, against a fake service
 * and a seeded canvas state. One test covers a draft with a running upload, the other a request to
 * see the chat's usage.
 */
import { getDefaultStore } from "jotai";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Canvas, Chat } from "@/api/types";
import { chatWithWantedUsage } from "@/client/chat/panel/usage/wanted-usage";
import { seedCanvasState } from "@/client/chat/store/canvas-states";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { CanvasChats } from "./canvas-chats";

const CANVAS: Canvas = { id: "memo_1", title: "Plan", type: "detailed", canvas_type: "default" };
const CHAT: Chat = {
  id: "chat_1",
  canvas_id: "memo_1",
  is_shared: false,
  purpose: "default",
  mode: "read_write",
};

/**
 * Only collapsed differs between two calls, so a rerender updates the same mounted component and
 * its state can survive.
 */
const view = (collapsed: boolean) => (
  <CanvasChats
    canvas={CANVAS}
    chats={[CHAT]}
    chatId="chat_1"
    collapsed={collapsed}
    width={500}
    onOpenPanelTab={() => {}}
    onClosePanelTab={() => {}}
    visibleCanvasPanelTab="canvas"
    textActions={{ canvasNotVisible: false }}
  />
);

test("what is being written and uploaded in a chat survives its closed pane", async () => {
  // Does nothing until the upload's start request arrives; then it is replaced by the function
  // that answers it. That lets the test decide when the upload goes on.
  let finish = () => {};
  fakeService({
    "POST /files/upload/start": () =>
      new Promise<Response>((resolve) => {
        finish = () => resolve(Response.json({ data: { session_url: "data:,", file: { id: "file_1" } } }));
      }),
  });
  seedCanvasState(CANVAS, CHAT);
  const { rerender } = await openView(view(false), { user: ana });
  const composer = page.getByRole("textbox", { name: "Ask Korvel" });
  await composer.fill("Half a thought");
  const drop = new DataTransfer();
  drop.items.add(new File(["a"], "teams.csv", { type: "text/csv" }));
  // The file comes in as a paste. The event has to bubble to reach listeners above the textbox.
  composer.element().dispatchEvent(new ClipboardEvent("paste", { clipboardData: drop, bubbles: true }));
  await expect.element(page.getByText("teams.csv")).toBeVisible();

  await rerender(view(true));
  await expect.element(composer).not.toBeInTheDocument();
  // The answer is given while the composer is out of the document, so the upload has to be carried
  // on by something outside the pane.
  finish();
  await rerender(view(false));
  await expect.element(composer).toHaveTextContent("Half a thought");
  await expect.element(page.getByText("teams.csv")).toBeVisible();
});

test("the credits of the chat open from beside it, also while its pane is closed", async () => {
  const session = { models: [], additional_usage: [], total_credits: 0 };
  fakeService({ "GET /chats/chat_1/usage": { data: { session } } });
  seedCanvasState(CANVAS, CHAT);
  // The wish is set before anything is drawn, and the pane starts out closed. The usage has to be
  // seen once the pane opens.
  getDefaultStore().set(chatWithWantedUsage, "chat_1");
  const { rerender } = await openView(view(true), { user: ana });
  await rerender(view(false));
  await expect.element(page.getByText("No credited model usage yet.")).toBeVisible();
});
