/*
 * Tests the window's commands from end to end: desktopHost.tell plays the part of the desktop app
 * sending an event, desktopHost.answer replies to what the page asks of it, and fakeService stands
 * in for the API. Each test opens a view at an address and then reads the outcome from the router,
 * the recorded requests or the tab store. Commands work asynchronously, so outcomes are mostly
 * polled for.
 */
import "@/client/testing/desktop-host";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { CalendarEvent } from "@/api/types";
import { clearAccountSwitch } from "@/client/core/storage/account-switch";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { AppLink } from "@/client/kit/basics/app-link";
import { windowTabs } from "@/client/shell/boot/window-tabs";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { FeedbackDialogFromUrl } from "./feedback-dialog-from-url";
import { MainWindowCommandHandler } from "./main-window-command-handler";
import { TabLinkInterceptor } from "./tab-link-interceptor";

desktopHost.answer("get-access-token", () => "token");

/**
 * Calling at() starts a new polled expectation, which lets a test follow one address after another
 * in the same window.
 */
async function openWindow(address: string) {
  const { address: shown, router } = await openView(<MainWindowCommandHandler />, { address });
  return { at: () => expect.poll(shown), router };
}

test("links and menus outside the page lead the window", async () => {
  const { at } = await openWindow("/home");
  desktopHost.tell("app-deeplink", { route: "/m/memo_1?chatId=chat_1#top" });
  await at().toBe("/m/memo_1?chatId=chat_1#top");
  desktopHost.tell("open-settings");
  await at().toBe("/settings/account/profile");
  desktopHost.tell("app-deeplink", { route: "/settings/org/members" });
  await at().toBe("/settings/org/members");
  // Somebody in the settings is there already.
  desktopHost.tell("open-settings");
  // This command goes back and forth: from the settings it leads to /debug, and from /debug to the
  // start page.
  desktopHost.tell("open-dev-settings");
  await at().toBe("/debug");
  desktopHost.tell("open-dev-settings");
  await at().toBe("/");
});

test("a link for another account waits until nothing runs here that the switch would end", async () => {
  const other = {
    id: "ana_halden",
    email: "ana@halden.example",
    fullName: "Ana Ruiz",
    organizationId: "org_2",
  };
  // Collects the payload of every switch, so that an empty list proves that none was asked for.
  const switches: unknown[] = [];
  // The id matches the link's userId, which is how the dialog can name Halden Freight.
  desktopHost.answer("get-accounts", () => [
    { ...other, organizationName: "Halden Freight", organizationIconUrl: null, active: false },
  ]);
  // With an activity reported, the link has to ask before it switches.
  desktopHost.answer("computer-use:get-activity", () => ({}) as never);
  desktopHost.answer("computer-use:stop", () => undefined);
  desktopHost.answer("switch-account", (payload) => {
    switches.push(payload);
    return true;
  });
  const { address } = await openView(<MainWindowCommandHandler />, { user: {}, address: "/home" });
  const link = { route: "/m/memo_1", userId: other.id };

  desktopHost.tell("app-deeplink", link);
  const dialog = page.getByRole("alertdialog");
  await expect.element(dialog).toHaveTextContent("Switching to Halden Freight stops it.");
  await page.getByRole("button", { name: "Keep Computer Use" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  // Declining drops the link altogether: there is no switch, and its route isn't opened in the
  // present account either.
  expect([address(), switches]).toEqual(["/home", []]);

  // The same link sent again must ask again, although its route and user are unchanged.
  desktopHost.tell("app-deeplink", link);
  await page.getByRole("button", { name: "Stop Computer Use and switch" }).click();
  await expect.poll(() => switches).toEqual([link]);
  clearAccountSwitch({ clearRoute: true });
});

test("a canvas is opened with what was asked for it, or made first", async () => {
  const { requests } = fakeService({ "POST /canvas/": { data: { id: "memo_2" } } });
  const { at, router } = await openWindow("/home");
  // These options travel in the state of the history entry, not in the address, and are keyed by
  // the id of the canvas they are meant for.
  const pageOptions = () =>
    (router.state.location.state as { memoNavigationData?: object }).memoNavigationData;

  desktopHost.tell("navigate-to-canvas", { canvasId: "memo_1", chatId: null, focusChatInput: true });
  await at().toBe("/m/memo_1");
  expect(pageOptions()).toEqual({ memo_1: { focusChatInput: true } });

  // No id comes with this command. The canvas is created first, and the id in the answer, memo_2,
  // decides both the address and the key of the options.
  desktopHost.tell("new-chat");
  await at().toBe("/m/memo_2");
  expect(await requests[0]?.json()).toMatchObject({ canvas_type: "chat", default_chat_mode: "read_write" });
  expect(pageOptions()).toEqual({ memo_2: { autoStartRecording: false, focusChatInput: true } });
});

/**
 * Holds just the fields these tests need, hence the cast. The folder, the language and the link
 * each come from a different part of the event.
 */
const EVENT: CalendarEvent = {
  id: "event_1",
  calendar_id: "calendar_1",
  user_preferences: { folder_id: "folder_1", transcription_language: "fi" },
  provider_data: { raw: { onlineMeeting: { joinUrl: "https://meet.halden.example/1" } } },
} as never;
const editor = { grantee_type: "user", grantee_user: { id: "ana" }, permission_level: "editor" };

test("notes of a meeting are taken where and as its settings say, and one joins by its link", async () => {
  const { requests, answers } = fakeService({
    "POST /canvas/": { data: { id: "memo_3" } },
    "GET /folders/folder_1": { data: { id: "folder_1", name: "Standups", permissions: [editor] } },
  });
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  const { router } = await openView(<MainWindowCommandHandler />, { user: {}, address: "/home" });
  // Waits for the new canvas, then merges what was sent to the API with what was handed to the
  // page, so that one expectation can cover both.
  const created = async () => {
    await expect.poll(() => router.state.location.pathname).toBe("/m/memo_3");
    // Looks from the end because earlier rounds have left their own POST in the list, and folder
    // lookups are recorded there too.
    const body = await requests.findLast(({ method }) => method === "POST")?.json();
    const { memoNavigationData = {} } = router.state.location.state;
    // Every canvas made here gets the id memo_3. Without going home, the next round would find
    // that address at once and read the state of the round before.
    await router.navigate({ href: "/home" });
    return { folder: body.folder_id, event: body.calendar_event_id, ...memoNavigationData.memo_3 };
  };

  desktopHost.tell("start-recording-from-join-shortcut", { calendarEvent: EVENT });
  expect(await created()).toMatchObject({
    folder: "folder_1",
    event: "event_1",
    autoStartRecording: true,
    transcriptionLanguage: "fi",
  });
  // The address comes from onlineMeeting.joinUrl, deep in the provider's raw data.
  expect(open.mock.calls.map(([address]) => address)).toEqual(["https://meet.halden.example/1"]);

  // Anybody can send an event: what would start a program stays closed. The notes are taken all the same.
  const raw = { onlineMeetingUrl: "ms-settings:privacy" };
  desktopHost.tell("start-recording-from-join-shortcut", {
    calendarEvent: { ...EVENT, user_preferences: null, provider_data: { raw } },
  });
  // With no preferences on the event, there is neither a folder nor a language to pass on.
  expect(await created()).toMatchObject({ folder: undefined, transcriptionLanguage: null });
  // The spy still counts the call of the first round, so once means that this round added none.
  expect(open).toHaveBeenCalledOnce();

  // Where the person may only read, the canvas lies in no folder.
  const viewer = { ...editor, permission_level: "viewer" };
  // Replaces the answer for the same folder, so that only the permission differs from the first
  // round.
  answers["GET /folders/folder_1"] = { data: { id: "folder_1", name: "Standups", permissions: [viewer] } };
  desktopHost.tell("start-recording-from-notification", {
    calendarEvent: EVENT,
    transcriptionLanguage: "sv",
    forceStartRecording: true,
  });
  // The event prefers "fi", but the notification named "sv", and the notification's choice wins.
  expect(await created()).toMatchObject({
    folder: undefined,
    forceStartRecording: true,
    recordingStartedFromNotification: true,
    transcriptionLanguage: "sv",
  });
});

test("a calendar event opens its canvas, or its settings among the meetings", async () => {
  const { at } = await openWindow("/home");
  desktopHost.tell("open-calendar-event", {
    calendarEventId: "event_1",
    calendarEventCalendarId: null,
    canvasId: "memo_4",
  });
  await at().toBe("/m/memo_4");
  // The plus sign of the time zone has to arrive as %2B, since a bare plus in a query is read as a
  // space.
  desktopHost.tell("open-meetings-event-settings", {
    calendarEventId: "event_1",
    eventStartAt: "2027-01-04T09:00:00+01:00",
  });
  await at().toBe("/meetings?created_at=2027-01-04T09%3A00%3A00%2B01%3A00&configureEventId=event_1");
});

test("tabs open by the menu, and behind the one in view by Ctrl or the middle button", async () => {
  const { store } = await windowTabs.load();
  // Path and title together show where a tab leads and what it is called before its page has ever
  // loaded.
  const paths = () => store.getTabs().map(({ path, title }) => [path, title]);
  const first = store.getActiveTab();
  const { address, router } = await openView(
    <TabLinkInterceptor>
      <MainWindowCommandHandler />
      <AppLink to="/canvases" hash="/m/plan" data-tab-title="Plan">
        Launch plan, edited today
      </AppLink>
    </TabLinkInterceptor>,
    { address: "/home" },
  );
  const link = page.getByRole("link");
  await link.click({ modifiers: ["Control"] });
  await link.click({ button: "middle" });
  // The path is the link's hash, and the title comes from data-tab-title instead of the longer
  // link text. Two clicks make two tabs, even for the same path.
  const behind = ["/m/plan", "Plan"];
  expect(paths()).toEqual([["/home", undefined], behind, behind]);
  // Neither the page in view nor the active tab has changed: both new tabs opened behind.
  expect([address(), store.getActiveTab()]).toEqual(["/home", first]);

  desktopHost.tell("new-tab");
  await expect.poll(() => store.getActiveTab()).not.toBe(first);
  // The first tab, two from the link and the one just opened make four.
  expect(paths()).toHaveLength(4);

  // Whoever is led through the first steps stays on the way.
  await router.navigate({ href: "/onboarding/team" });
  await link.click({ modifiers: ["Control"] });
  expect(paths()).toHaveLength(4);
});

test("a link opens the feedback dialog once, for those who are signed in", async () => {
  const openFeedbackDialog = vi.fn();
  const { address } = await openView(
    <FeedbackDialogContext value={{ openFeedbackDialog, closeFeedbackDialog: () => {} }}>
      <FeedbackDialogFromUrl />
    </FeedbackDialogContext>,
    { user: {}, address: "/canvases?help=support&query=plan" },
  );
  // Only the help parameter goes; the query beside it stays. Removing it changes the address,
  // which makes the effect run again, and the single recorded call shows that this second run
  // opens nothing.
  await expect.poll(address).toBe("/canvases?query=plan");
  expect(openFeedbackDialog.mock.calls).toMatchObject([[{ title: "Contact support" }]]);
});
