/*
 * Opens canvas and automation addresses through a router and checks where they lead, which chat
 * they show and what happens to data handed over while navigating. The loader runs loadCanvasRoute
 * first; the page then reads its result with useCanvasRouteChat and passes canvas, chat and
 * navigation data to useInitializeCanvas. The service is faked, but the query cache and the store
 * of chat states are the app's shared ones, so what one opening leaves there can reach the next.
 */
import { Outlet } from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { type ReactNode, StrictMode } from "react";
import { afterEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Canvas, Chat } from "@/api/types";
import { canvasStatesAtom, getChatState } from "@/client/chat/store/canvas-states";
import { appQueryClient } from "@/client/core/api/queries";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { useTestCall } from "@/client/core/ui/test-call-modal";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView, type PageOptions } from "@/client/testing/open-view";
import { validateCanvasRouteSearch } from "./canvas-route-search";
import { loadCanvasRoute } from "./load-canvas-route";
import { useCanvasRouteChat } from "./use-canvas-route-chat";
import { useCurrentCanvas } from "./use-current-canvas";
import { useInitializeCanvas } from "./use-initialize-canvas";

const CANVAS: Canvas = { id: "memo_1", title: "Launch plan", type: "detailed", canvas_type: "default" };
const AUTOMATION: Canvas = { ...CANVAS, id: "memo_2", canvas_type: "agent" };
/**
 * The function below is hoisted, but it reads CANVAS, so these records must come after that
 * constant.
 */
const MAIN = chat("chat_main");
const OTHER = chat("chat_other");
/**
 * These three can't be shown as the canvas's chat, each for its own reason: a comment thread, an
 * archived chat, and a chat that belongs to another canvas.
 */
const THREAD = chat("chat_thread", { purpose: "comment_thread" });
const ARCHIVED = chat("chat_archived", { archived_at: "2025-03-20T12:00:00Z" });
const FOREIGN = chat("chat_foreign", { canvas_id: "memo_9" });

function chat(id: string, changes: Partial<Chat> = {}): Chat {
  return { id, canvas_id: CANVAS.id, is_shared: false, purpose: "default", ...changes };
}

// The default store outlives a test, and chat states left in it would be found by the next one.
afterEach(() => {
  getDefaultStore().set(canvasStatesAtom, {});
});

/**
 * Answers passed in are spread last and so replace the usual ones. The list of chats starts with
 * chat_other, which makes it the first open one when there is no default chat. No answer exists
 * for chat_gone.
 */
function serve(answers: Record<string, unknown> = {}) {
  const chats = [MAIN, OTHER, THREAD, ARCHIVED, FOREIGN].map((record) => [
    `GET /chats/${record.id}`,
    { data: record },
  ]);
  return fakeService({
    "GET /canvas/memo_1": { data: CANVAS },
    "GET /canvas/memo_2": { data: AUTOMATION },
    "GET /canvas/memo_1/default_chat": { data: MAIN },
    "GET /canvas/memo_2/default_chat": { data: null },
    "GET /chats": { data: [OTHER, MAIN], page_info: { has_next_page: false } },
    ...Object.fromEntries(chats),
    ...answers,
  });
}

/**
 * The hooks in Chats need a canvas and can't be called conditionally, so they live in a component
 * that is drawn only once there is one.
 */
function CanvasPage() {
  const { canvas, chat: shown, navigationData } = useCanvasRouteChat("/m/$canvasId");
  return canvas ? <Chats canvas={canvas} shown={shown} options={navigationData} /> : null;
}

interface ChatsProps {
  canvas: Canvas;
  shown: Chat | null;
  options: MemoNavigationOptions;
}

/**
 * The heading names the chat twice, once from the route and once from useCurrentCanvas, so a test
 * sees when the two disagree.
 */
function Chats({ canvas, shown, options }: ChatsProps) {
  useInitializeCanvas({ canvas, chat: shown, ...options });
  const { chatId } = useCurrentCanvas();
  const { canvasId: testCallId } = useTestCall();
  return (
    <>
      <h1>{`${canvas.title}: ${shown?.id} ${chatId}`}</h1>
      <output>{testCallId}</output>
    </>
  );
}

/**
 * Navigation data is always filed under memo_1, so it reaches the loader only for an address with
 * that id.
 */
async function open(address: string, navigationData?: MemoNavigationOptions) {
  // Within this function the name hides the browser's page object that the tests use.
  const page = (component: () => ReactNode, isWorkflowRoute: boolean): PageOptions => ({
    component,
    validateSearch: validateCanvasRouteSearch,
    // Writes out the data of the not-found error, so that a test can look for its reason.
    notFoundComponent: ({ data }) => <h1>{JSON.stringify(data)}</h1>,
    loader: ({ params, location }) => {
      // The two routes name their parameter differently, canvasId and workflowId; each has just
      // one, so its value is taken whatever the name.
      const [canvasId = ""] = Object.values(params as Record<string, string>);
      return loadCanvasRoute({
        canvasId,
        queryCache: appQueryClient,
        isWorkflowRoute,
        chatId: validateCanvasRouteSearch(location.search).chatId,
        navigationData: location.state.memoNavigationData?.[canvasId],
      });
    },
  });
  // In development, strict mode runs effects twice on mounting, which would reveal a first message
  // that is posted by each run.
  const view = await openView(
    <StrictMode>
      <Outlet />
    </StrictMode>,
    {
      address,
      state: navigationData && { memoNavigationData: { [CANVAS.id]: navigationData } },
      pages: {
        "/m/$canvasId": page(CanvasPage, false),
        "/a/$workflowId": page(() => <h1>Automation</h1>, true),
      },
    },
  );
  // Both are functions because redirects and clean-up change the location after opening; a value
  // read once would be out of date.
  return { address: view.address, state: () => view.router.state.location.state };
}

// The default chat never stays in the address. A comment thread moves to its own parameter while
// the other parameter and the hash are kept, and an unusable chat id is dropped. The last case
// opens a plain canvas at an automation's address and is led to /m.
test.each([
  ["/m/memo_1", "/m/memo_1", "chat_main"],
  ["/m/memo_1?chatId=chat_other", "/m/memo_1?chatId=chat_other", "chat_other"],
  ["/m/memo_1?chatId=chat_thread&open=x#a", "/m/memo_1?open=x&commentThreadId=chat_thread#a", "chat_main"],
  ["/m/memo_1?chatId=chat_foreign", "/m/memo_1", "chat_main"],
  ["/m/memo_1?chatId=chat_gone", "/m/memo_1", "chat_main"],
  ["/m/memo_1?chatId=chat_archived", "/m/memo_1", "chat_main"],
  ["/a/memo_1?open=x", "/m/memo_1?open=x", "chat_main"],
])("%s leads to %s and shows %s", async (asked, address, shown) => {
  serve();
  const view = await open(asked);
  await expect.element(page.getByRole("heading")).toHaveTextContent(`Launch plan: ${shown} ${shown}`);
  // Polled, since the address may still change after the heading is drawn.
  await expect.poll(view.address).toBe(address);
  expect(getChatState(CANVAS.id, shown)).toBeDefined();
});

test("without a default chat the first open one is shown", async () => {
  serve({ "GET /canvas/memo_1/default_chat": { data: null } });
  const { address } = await open("/m/memo_1");
  // Unlike the default chat, a chat picked from the list is written into the address.
  await expect.poll(address).toBe("/m/memo_1?chatId=chat_other");
  await expect.element(page.getByRole("heading")).toHaveTextContent("chat_other");
});

test("an automation has an address of its own, and what can't be opened says why", async () => {
  const { answers } = serve();
  const automation = await open("/m/memo_2?open=x");
  await expect.poll(automation.address).toBe("/a/memo_2?open=x");

  // Without this, the cached memo_2 could be used in place of the changed answer below.
  appQueryClient.clear();
  answers["GET /canvas/memo_2"] = { data: { ...AUTOMATION, canvas_type: "agent_template" } };
  const template = await open("/m/memo_2");
  // This test opens several views, so more than one such heading may be in the document.
  await expect.element(page.getByRole("heading", { name: "Automation" }).last()).toBeVisible();
  await expect.poll(template.address).toBe("/a/memo_2");

  appQueryClient.clear();
  answers["GET /canvas/memo_1"] = () => refuse(404);
  await open("/m/memo_1");
  await expect.element(page.getByText("canvas_not_found")).toBeVisible();
});

test("the demo meeting plays over the canvas that was made for it", async () => {
  serve();
  await open("/m/memo_1", { openTestCallModal: true });
  // An output element has the role of a status; it holds the id of the canvas over which the test
  // call is open.
  await expect.element(page.getByRole("status")).toHaveTextContent("memo_1");
});

test.each([[false], [true]])(
  "a first message is posted once, also when its recording can't start: %s",
  async (autoStartRecording) => {
    const service = serve({ "POST /chats/chat_main/messages": {} });
    const initialChatMessage = [{ type: "text", text: "Begin" }] as const;
    const mode = { value: "deep", label: "Deep" };
    const { state } = await open("/m/memo_1", {
      initialChatMessage,
      autoStartRecording,
      llmConfig: { mode },
    });
    // Filters the requests anew on each call, so that polling sees later ones too.
    const posts = () => service.requests.filter(({ method }) => method === "POST");
    await expect.poll(posts).toHaveLength(1);
    // Only the mode's value is sent, not its label.
    expect(await posts()[0]?.json()).toMatchObject({
      message: { content: [{ type: "text", text: "Begin" }] },
      mode: "deep",
    });
    // The message must leave the history entry once it is posted, or the entry would still carry
    // it.
    await expect.poll(() => state().memoNavigationData).toBeUndefined();
    expect(getChatState(CANVAS.id, MAIN.id)).toMatchObject({ isLoading: true, messages: [{}] });
    // Counted again after the clean-up, to catch a second post that came later than the first.
    expect(posts()).toHaveLength(1);
  },
);

test("a stretch of the transcript is pointed out only where nothing else opens", () => {
  const range = { focusTranscriptsFrom: "2025-03-20T12:00:00Z", focusTranscriptsTo: "noon" };
  // "noon" is no readable time and 7 is no text, so both are dropped and only the start of the
  // range remains.
  expect(validateCanvasRouteSearch({ ...range, chatId: 7 })).toEqual({
    focusTranscriptsFrom: range.focusTranscriptsFrom,
  });
  // An open panel takes precedence, so even the valid start time is left out.
  expect(validateCanvasRouteSearch({ ...range, open: "files" })).toEqual({ open: "files" });
});
