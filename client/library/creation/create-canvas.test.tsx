/*
 * Presses a real button in a browser, with fakes for the service and the desktop host, and checks
 * which page opens, what was asked and where typed text ends up. Start runs the hook with the
 * options of a test, and openWindow mounts it for tests that need no other fields. The tests about
 * typing hold back the service's answer in a promise and release it by hand, so that keys are
 * pressed while the canvas is still pending. Only the last test needs no window, as it looks at
 * the request body alone.
 */
import "@/client/testing/desktop-host";
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView, type PageOptions } from "@/client/testing/open-view";
import { canvasCreateBody } from "./use-create-canvas";
import { useCreateCanvasAndNavigate } from "./use-create-canvas-and-navigate";

desktopHost.answer("get-access-token", () => "token");

/**
 * Follows the signature of the function that the hook returns. Its argument is optional, so
 * undefined belongs to this type too.
 */
type Options = Parameters<ReturnType<typeof useCreateCanvasAndNavigate>>[0];

function Start({ options }: { options: Options }) {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  // The hook throws again after it has shown the failure. Without the catch, a test of a failure
  // would leave an unhandled rejection behind, which Vitest reports as an error.
  return (
    <button type="button" onClick={() => createCanvasAndNavigate(options).catch(() => {})}>
      Start
    </button>
  );
}

/**
 * Takes the focus once it is mounted, so keys pressed after the navigation reach it without a
 * click. As an editable paragraph it has text content and no value.
 */
function NewPage() {
  return <p data-testid="new" contentEditable="plaintext-only" ref={(field) => field?.focus()} />;
}

async function openWindow(options: Options, pages?: Record<string, PageOptions>) {
  const { router } = await openView(<Start options={options} />, pages && { pages });
  return { router, start: page.getByRole("button", { name: "Start" }) };
}

test("two quick clicks record into one canvas", async () => {
  const { asked } = fakeService({ "POST /canvas/": { data: { id: "memo_1" } } });
  const { router, start } = await openWindow({ autoStartRecording: true, title: "" });
  // The first click sets the module's flag before it awaits anything. The second finds it set and
  // returns without creating or navigating.
  await start.dblClick();
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_1");
  const state = router.state.location.state as { memoNavigationData?: object };
  // The title went into the request and is taken out of what the page gets; only the options for
  // the page are left.
  expect(state.memoNavigationData).toEqual({ memo_1: { autoStartRecording: true } });
  expect(asked().filter((request) => request === "POST /canvas/")).toHaveLength(1);
  expect(desktopHost.heard("recording-start-requested")).toHaveLength(1);
});

test("what is typed while a canvas is being made stands in it, and not in the text that is left", async () => {
  // The executor of a promise runs at once, so this empty function is replaced before anybody
  // calls it.
  let answer = (_: Response) => {};
  const answered = new Promise<Response>((resolve) => {
    answer = resolve;
  });
  fakeService({ "POST /canvas/": () => answered });
  // The Outlet draws the new page beside the old field, which therefore stays mounted and can
  // still be checked after the navigation.
  const view = (
    <>
      <textarea aria-label="Old" />
      <Start options={{}} />
      <Outlet />
    </>
  );
  await openView(view, { pages: { "/": {}, "/m/$canvasId": { component: NewPage } } });
  await page.getByRole("button", { name: "Start" }).click();
  // As a palette does that closes.
  page.getByLabelText("Old").element().focus();
  // The field has the focus, yet its keys are held for the new page. The correction counts as
  // well: "Mine" less one letter is "Min".
  await userEvent.keyboard("Mine{Backspace}");
  answer(Response.json({ data: { id: "memo_1" } }));
  await expect.element(page.getByTestId("new")).toHaveTextContent("Min");
  // Typed after the handover, this must follow the text that was handed over: "Min" and "e" make
  // "Mine".
  await userEvent.keyboard("e");
  await expect.element(page.getByTestId("new")).toHaveTextContent("Mine");
  await expect.element(page.getByLabelText("Old")).toHaveValue("");
});

test("whoever presses into a field while a canvas is being made writes there, and finds in it what came before", async () => {
  let answer = (_: Response) => {};
  const answered = new Promise<Response>((resolve) => {
    answer = resolve;
  });
  fakeService({ "POST /canvas/": () => answered });
  const view = (
    <>
      <textarea aria-label="Old" />
      <Start options={{}} />
      <Outlet />
    </>
  );
  const pages = { "/": {}, "/m/$canvasId": { component: NewPage } };
  const { address, router } = await openView(view, { pages });
  await page.getByRole("button", { name: "Start" }).click();
  // No field has the focus yet, so these letters are kept for the canvas.
  await userEvent.keyboard("Yours");
  await page.getByLabelText("Old").click();
  await userEvent.keyboard("Mi");
  answer(Response.json({ data: { id: "memo_1" } }));
  // The answer comes in the middle of a word. Both halves must end up in the field that was
  // pressed, so the arrival of the canvas may not take the focus.
  await userEvent.keyboard("ne");
  await expect.element(page.getByLabelText("Old")).toHaveValue("Mine");
  expect(address()).toBe("/");
  // Going there later by another way still delivers what was kept, since the text waits until the
  // path ends with the id of the canvas.
  await router.navigate({ to: "/m/$canvasId", params: { canvasId: "memo_1" } });
  await expect.element(page.getByTestId("new")).toHaveTextContent("Yours");
});

test("where the service names the canvas that is there already, that one opens", async () => {
  // The id in the refusal's data turns the failure into a success: the canvas is fetched by it and
  // returned as though it had just been made. That is why the GET needs an answer too.
  const refusal = { detail: "There is one", status_code: 409, data: { canvas_id: "memo_2" } };
  fakeService({
    "POST /canvas/": () => Response.json(refusal, { status: 409 }),
    "GET /canvas/memo_2": { data: { id: "memo_2" } },
  });
  const { router, start } = await openWindow({ calendarEventId: "event_1" });
  await start.click();
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_2");
});

test("a message stays with its writer when the connection breaks before the chat is there", async () => {
  fakeService({ "POST /canvas/": { data: { id: "memo_1" } } });
  let isOffline = true;
  const load = () => {
    if (isOffline) throw new TypeError("Failed to fetch");
  };
  // A message that isn't empty makes the hook load the page ahead, and so the loader's failure
  // shows up before any navigation.
  const initialChatMessage = [{ type: "text" as const, text: "Plan the week" }];
  const { router, start } = await openWindow(
    { initialChatMessage },
    { "/": {}, "/m/$canvasId": { loader: load } },
  );
  await start.click();
  await expect.element(page.getByText("Sorry, something went wrong. Please try again.")).toBeVisible();
  expect(router.state.location.pathname).toBe("/");

  // The second click makes the whole journey again, with a new request for a canvas. The fake
  // gives the same id each time.
  isOffline = false;
  await start.click();
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_1");
  expect(router.state.location.state.memoNavigationData?.memo_1).toMatchObject({ initialChatMessage });
});

test("a canvas for a calendar event is its guests' too", () => {
  const body = canvasCreateBody({ calendarEventId: "event_1", calendarEventCalendarId: null });
  // The round trip through JSON drops undefined fields, as sending does. A null calendar id has to
  // become undefined first, or it would still be in the body.
  expect(JSON.parse(JSON.stringify(body))).toEqual({
    calendar_event_id: "event_1",
    shared_with_calendar_guests: true,
  });
});
