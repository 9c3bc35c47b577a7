/*
 * Drives the whole notification window against a fake desktop host: the host's answers and
 * messages decide which cards there are, and the tests check what the window sends back. Cards
 * come in first as the answer to a request and later as pushed messages. Since the host's record
 * outlives a single test, the setup notes how much had been heard on each channel and the tests
 * look only at what came after. Most checks poll, because messages follow from renders and
 * effects.
 */
import "@/client/testing/desktop-host";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CalendarEvent } from "@/api/types";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import type { PageMessage } from "@/shared/bridge/channels";
import type { NotificationItem, NotificationPayload } from "@/shared/bridge/payloads/meetings";
import { NotificationWindowPage } from "./notification-window-page";

const LINK = "https://meet.google.com/abc";
/**
 * Only the fields these tests need are given, hence the cast; the meeting link sits in the
 * provider's raw data.
 */
const EVENT = {
  id: "event_1",
  title: "Planning",
  start_at: "2027-01-04T14:00:00Z",
  end_at: "2027-01-04T15:00:00Z",
  provider_data: { raw: { hangoutLink: LINK } },
} as unknown as CalendarEvent;
const CALENDAR: NotificationPayload = { type: "incoming-calendar-event", calendarEvent: EVENT };
const SHORTCUT = {
  ...{ enabled: true, accelerator: "Control+Alt+J", supported: true, featureEnabled: true },
  ...{ registered: true, registrationError: null },
};

/**
 * The number of messages per channel at the start of the running test.
 */
let heardBefore = new Map<PageMessage, number>();
/** What the host was told since the test began. */
function told<C extends PageMessage>(channel: C) {
  // If three messages had been heard before, the slice begins at the fourth. A channel missing
  // from the list in the setup counts from 0 and would include those of earlier tests, so a newly
  // tested channel has to be added there.
  return desktopHost.heard(channel).slice(heardBefore.get(channel) ?? 0);
}

beforeEach(() => {
  fakeService();
  desktopHost.answer("get-meeting-join-shortcut-status", () => SHORTCUT);
  const channels = [
    "change-transcription-language",
    "notification-window:close",
    "notification-window:dismiss-notification",
    "notification-window:navigate",
    "notification-window:record-clicked",
    "notification-window:set-height",
    "notification-window:set-ignore-mouse-events",
    "notification-window:set-join-shortcut-available",
    "notification-window:start-drag",
    "stop-transcription",
  ] as const;
  heardBefore = new Map(channels.map((channel) => [channel, desktopHost.heard(channel).length]));
});

/**
 * Several cards switch the stacked layout on, a single one leaves it off. The host's answer must
 * be in place before the page mounts and asks for it.
 */
async function open(...payloads: NotificationPayload[]) {
  desktopHost.answer("notification-window:get-stack-data", () => cards(payloads));
  const features = { stacked_notification_window: payloads.length > 1 };
  await openView(<NotificationWindowPage />, { user: { effective_transcription_language: "da" }, features });
}

/**
 * The ids count from card_0 on every call, so cards pushed later reuse the ids of those they
 * replace.
 */
function cards(payloads: readonly NotificationPayload[]): NotificationItem[] {
  // Still from the start: what moves can't be clicked yet.
  return payloads.map((card, index) => ({
    ...card,
    uuid: `card_${index}`,
    isMicActive: false,
    noAnimation: true,
  }));
}

test("a meeting is joined with one start of its notes, by the button and by the shortcut", async () => {
  // Keeps the shortcut from opening a real tab and records the call.
  const openAddress = vi.spyOn(window, "open").mockReturnValue(null);
  await open(CALENDAR);
  const join = page.getByRole("link", { name: "Join" });
  await expect.element(join).toHaveAttribute("href", LINK);
  // The shortcut is pressed only after the window has said that the card can take it.
  await expect
    .poll(() => told("notification-window:set-join-shortcut-available"))
    .toContainEqual({ uuid: "card_0", available: true });

  desktopHost.tell("notification-window:join-shortcut-pressed", { uuid: "card_0" });
  // No language was picked. toEqual treats an undefined property like a missing one, so either
  // form passes.
  const start = { calendarEvent: EVENT, transcriptionLanguage: undefined };
  await expect.poll(() => told("notification-window:record-clicked")).toEqual([start]);
  expect(openAddress).toHaveBeenCalledWith(LINK, "_blank", "noopener,noreferrer");
  // Its first press is on its way.
  await expect
    .element(page.getByRole("button", { name: "Pick transcription language" }))
    .not.toBeInTheDocument();
  // The click has to reach the link's handlers without the browser following the address.
  join.element().addEventListener("click", (event) => event.preventDefault());
  await join.click();
  // The shortcut has already started the notes, so joining again by the link must not start them
  // twice.
  expect(told("notification-window:record-clicked")).toHaveLength(1);
  // Joining leaves the card where it is.
  expect(told("notification-window:dismiss-notification")).toEqual([]);
});

// Each row holds the button's name, the words for the test's title, the card, the channel and the
// one message expected on it.
test.each<[string, string, NotificationPayload, PageMessage, unknown]>([
  [
    "Stop",
    "ends the recording",
    { type: "should-stop-recording" },
    "stop-transcription",
    { shouldTriggerAgent: true },
  ],
  [
    "Stop now",
    "ends it before its time",
    { type: "recording-will-auto-stop" },
    "stop-transcription",
    { shouldTriggerAgent: true },
  ],
  [
    "Switch",
    "changes the language",
    { type: "language-detection-suggestion", detectedLanguage: "da", currentLanguage: "en" },
    "change-transcription-language",
    { language: "da" },
  ],
  [
    "Open",
    "shows the notes",
    { type: "meeting-notes-ready", canvasId: "c1", chatId: "h1" },
    "notification-window:navigate",
    { href: "/m/c1?chatId=h1" },
  ],
])("%s %s and puts the card away", async (name, _, payload, channel, message) => {
  await open(payload);
  // Names match by part unless told otherwise, so "Stop" would also fit a button called "Stop
  // now".
  await page.getByRole("button", { name, exact: true }).click();
  // The whole list is compared, so a message sent twice fails as well.
  await expect.poll(() => told(channel)).toEqual([message]);
  expect(told("notification-window:dismiss-notification")).toEqual([{ uuid: "card_0" }]);
});

test("Continue leaves the recording alone", async () => {
  await open({ type: "recording-will-auto-stop" });
  await page.getByRole("button", { name: "Continue" }).click();
  // Once the dismissal is known to have been sent, the absence of a stop message below means
  // something.
  expect(told("notification-window:dismiss-notification")).toEqual([{ uuid: "card_0" }]);
  expect(told("stop-transcription")).toEqual([]);
});

test("the window is as high as its cards, takes clicks over them only, and closes without any", async () => {
  await open({ type: "push-notification", title: "Ben shared a canvas" });
  const card = page.getByRole("region", { name: "Ben shared a canvas" });
  await expect.element(card).toBeVisible();
  // The window takes whole pixels, so the card's height is rounded up before 24 is added: 80.4
  // becomes 81 + 24 = 105.
  const height = Math.ceil(card.element().getBoundingClientRect().height) + 24;
  // The very first height told must be right already, not one corrected later.
  expect(told("notification-window:set-height")[0]).toEqual({ height });

  // The full history is compared each time, which also catches a needless or missing change in
  // between.
  const ignored = () => told("notification-window:set-ignore-mouse-events").map(({ ignore }) => ignore);
  expect(ignored()).toEqual([true]);
  await page.getByText("Ben shared a canvas").hover();
  await expect.poll(ignored).toEqual([true, false]);
  // The host lets clicks through with every card that it shows.
  desktopHost.tell("notification-window:set-stack-data", cards([{ type: "recording-consent-reminder" }]));
  // The pointer hasn't moved, yet the window must ask for clicks again, so a second false is
  // expected.
  await expect.poll(ignored).toEqual([true, false, false]);
  // This event doesn't bubble, so it is sent to the root element itself.
  document.documentElement.dispatchEvent(new MouseEvent("mouseleave"));
  await expect.poll(ignored).toEqual([true, false, false, true]);

  // Replacing the cards is no reason to close; only the empty list below is.
  expect(told("notification-window:close")).toEqual([]);
  desktopHost.tell("notification-window:set-stack-data", []);
  await expect.poll(() => told("notification-window:close").length).toBe(1);
});

test("cards are dragged by themselves, not by their buttons, and not while a recording asks", async () => {
  await open({ type: "recording-consent-reminder" });
  // Sends press and release without a click, so "Got it" isn't carried out and the card stays for
  // the next press.
  const press = (element: Element) => {
    // The events bubble, so listeners further up hear them as they would a real press.
    const place = { bubbles: true, button: 0, screenX: 30, screenY: 40 };
    element.dispatchEvent(new MouseEvent("mousedown", place));
    element.dispatchEvent(new MouseEvent("mouseup", place));
  };
  const text = page.getByText("Korvel is transcribing your meeting");
  await expect.element(text).toBeVisible();
  press(page.getByRole("button", { name: "Got it" }).element());
  press(text.element());
  // Both presses had the same coordinates; a single entry shows that the one on the button started
  // no drag.
  await expect.poll(() => told("notification-window:start-drag")).toEqual([{ mouseX: 30, mouseY: 40 }]);

  // This type is among those that fix the window in place while they are in front.
  desktopHost.tell("notification-window:set-stack-data", cards([{ type: "should-stop-recording" }]));
  await expect.element(page.getByText("Still in the meeting?")).toBeVisible();
  press(page.getByText("Still in the meeting?").element());
  // Still the one drag from before.
  expect(told("notification-window:start-drag")).toHaveLength(1);
});

test("cards behind the front one can be clicked once the pointer has spread them", async () => {
  // Two cards turn on stacking; the first is the front one.
  await open(
    { type: "recording-consent-reminder" },
    { type: "push-notification", title: "Ben shared a canvas" },
  );
  const behind = page.getByRole("region", { name: "Ben shared a canvas" });
  const front = page.getByRole("region", { name: "Korvel is transcribing your meeting" });
  // The rear card is higher up in the column. A positive result is the space between the two, a
  // negative one their overlap: 108 - 100 gives 8.
  const gap = () =>
    front.element().getBoundingClientRect().top - behind.element().getBoundingClientRect().bottom;
  await front.hover();
  // An earlier test may have left the pointer there.
  await userEvent.unhover(front);
  // Cards are scaled and shifted while collapsed, so only the overlap is checked and not its exact
  // size.
  await expect.poll(gap).toBeLessThan(0);
  await front.hover();
  // Eight pixels is the margin between spread cards; polling waits for the spring to settle there.
  await expect.poll(() => Math.round(gap())).toBe(8);
  // The stack has to stay spread on the pointer's way here, since a collapsed rear card takes no
  // clicks.
  await behind.getByRole("button", { name: "Dismiss" }).click();
  // The card behind is put away under its own id, and the front one isn't touched.
  expect(told("notification-window:dismiss-notification")).toEqual([{ uuid: "card_1" }]);
});
