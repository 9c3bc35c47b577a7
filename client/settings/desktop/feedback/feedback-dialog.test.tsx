/*
 * Drives the feedback dialog in a browser through its provider, with the desktop host and the
 * service faked. Before each test a user is signed in and the host gets answers for the screenshot
 * and the system report; the test then fakes the service, renders the page and opens the dialog by
 * its button. The first test follows one feedback through a failed upload to a second attempt, the
 * other lets an answer arrive after the next form has opened.
 */
import "@/client/testing/desktop-host";
import { QueryClientProvider } from "@tanstack/react-query";
import { getDefaultStore } from "jotai";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { CurrentUser } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { sessionAtom } from "@/client/core/session/session";
import { type FeedbackDialogOptions, useFeedbackDialog } from "@/client/core/ui/feedback-dialog";
import { Toaster } from "@/client/kit/feedback/toaster";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { FeedbackDialogProvider } from "./feedback-dialog-provider";

/**
 * The provider opens the dialog only for a signed-in user. Support access isn't set, which the
 * form reads as not granted, so with the switch untouched no request to save it is made.
 */
const ana: CurrentUser = {
  id: "user_ana",
  email: "ana@northwind.example",
  role: "admin",
  organization_id: "org_1",
  organization: { id: "org_1", name: "Northwind" },
};

// Loads the toasts beforehand, so that waiting for one in a test doesn't include this import.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

beforeEach(async () => {
  vi.spyOn(console, "trace").mockReturnValue();
  const store = getDefaultStore();
  // Keeps the rest of the session as it is and replaces the user alone.
  store.set(sessionAtom, { ...store.get(sessionAtom), user: ana });
  // convertToBlob makes a PNG by default, the type under which the preview shows these bytes.
  const canvas = new OffscreenCanvas(320, 180);
  canvas.getContext("2d")?.fillRect(20, 20, 100, 60);
  const picture = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  desktopHost.answer("capture-screenshot", () => picture);
  desktopHost.answer("get-access-token", () => "token");
  desktopHost.answer("get-debug-data", () => ({
    appData: { appPath: "/app", appDataPath: "/data", userDataPath: "/data/korvel", logsDir: "/logs" },
  }));
  desktopHost.answer("get-open-at-login", () => true);
  desktopHost.answer("get-was-opened-at-login", () => false);
  desktopHost.answer("get-ongoing-recording", () => null);
});

function Page(options: FeedbackDialogOptions) {
  const { openFeedbackDialog } = useFeedbackDialog();
  return (
    <button type="button" onClick={() => openFeedbackDialog(options)}>
      Feedback
    </button>
  );
}

const openPage = (options: FeedbackDialogOptions = {}) =>
  render(
    <QueryClientProvider client={appQueryClient}>
      <FeedbackDialogProvider>
        <Page {...options} />
      </FeedbackDialogProvider>
      <Toaster />
    </QueryClientProvider>,
  );

// Toasts are dialogs too.
const dialog = page.getByRole("dialog", { name: "Feedback" });
/**
 * A locator searches anew at each use, so this one finds the field of whichever form is open.
 */
const field = dialog.getByRole("textbox");

test("feedback goes out once and with what support needs, though its screenshot can't be stored", async () => {
  // The upload is refused each time, so the feedback can only get through without its picture.
  const service = fakeService({
    "POST /files/upload/start": () => refuse(500, "Storage is full"),
    "POST /feedback/": { data: null },
  });
  await openPage({
    feedbackSource: "Data exports",
    initialFeedback: "It fails",
    additionalDebugData: "Export 7",
  });
  await page.getByText("Feedback").click();
  // The focus arrives a frame after the form, and the keys go to whatever has it. As the caret
  // stands at the end, "It fails" becomes "It fails again".
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard(" again");
  await dialog.getByText("Submit").click();
  await expect.element(page.getByText("Failed to upload screenshot")).toBeVisible();
  // The upload goes first, and its failure stops the feedback from being sent.
  expect(service.asked()).toEqual(["POST /files/upload/start"]);

  const preview = dialog.getByRole("img", { name: "Screenshot preview" });
  const remove = dialog.getByRole("button", { name: "Remove screenshot" });
  // Removes the picture, brings it back and removes it again, which leaves null for the second
  // attempt.
  await remove.click();
  await dialog.getByText("Include screenshot").click();
  await expect.element(preview).toBeVisible();
  await remove.click();
  await field.click();
  // The second Enter arrives while the first is still being sent. If it weren't ignored, the list
  // of requests below would be longer.
  await userEvent.keyboard("{Control>}{Enter}{Enter}{/Control}");
  await expect.element(page.getByText("Thank you for helping us improve Korvel!")).toBeVisible();
  await expect.element(dialog).not.toBeInTheDocument();

  expect(service.asked()).toEqual(["POST /files/upload/start", "POST /feedback/"]);
  const sent = await service.requests[1]?.json();
  expect(sent).toMatchObject({
    feedback: "Feedback source: Data exports\n\nFeedback:\n\nIt fails again",
    screenshot_id: null,
  });
  expect(sent.debug_data).toMatch(/^System State:\n-{12}\nVersion: /);
  expect(sent.debug_data).toContain(
    "Open at login: true\nWas opened at login: false\nOngoing recording: No\n",
  );
  // The closing $ checks that the additional context comes last in the report.
  expect(sent.debug_data).toMatch(/Logs directory: \/logs\n\nAdditional Context:\n-{19}\nExport 7\n$/);
});

test("feedback that is still on its way leaves the next form alone", async () => {
  // Replaced by the resolver of the pending request once the service is asked, so that the test
  // decides when the answer comes.
  let answer = (_response: Response) => {};
  // A failed capture becomes null, so this form opens without a screenshot.
  desktopHost.answer("capture-screenshot", () => {
    throw new Error("No picture");
  });
  fakeService({
    "POST /feedback/": () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  });
  await openPage();
  await page.getByText("Feedback").click();
  await field.fill("First");
  await dialog.getByText("Submit").click();
  // Closes the form while its feedback is unanswered. The provider counts this as a newer step, so
  // the late answer no longer matches.
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).not.toBeInTheDocument();

  await page.getByText("Feedback").click();
  // Both openings share one draft key, so "First" would come back here if submitting hadn't
  // cleared the draft.
  await expect.element(field).toHaveValue("");
  await field.fill("Second");
  // The late answer still brings the thanks, but it must neither close the second form nor empty
  // it.
  answer(Response.json({ data: null }));
  await expect.element(page.getByText("Thank you for helping us improve Korvel!")).toBeVisible();
  await expect.element(field).toHaveValue("Second");
});
