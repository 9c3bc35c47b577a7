/*
 * Runs the demo banner and the video dialog against a fake desktop host and a fake service.
 * `openCall` opens the dialog and returns a function that imitates the player's message that the
 * video has ended. The tests then compare what the host heard, what was stored and what the
 * service was asked. The host records messages across tests, so later checks count from where they
 * began.
 */
import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useTestCallModal } from "@/client/core/ui/test-call-modal";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { DemoCallBanner } from "./demo-call-banner";
import { TestCallModal } from "./test-call-modal";

desktopHost.answer("get-access-token", () => "token");

const dialog = page.getByRole("dialog", { name: "Test call video" });
const STOP = { shouldTriggerAgent: true, modeOverride: "thinking" };

/**
 * Stands in for the canvas page, which would open the dialog with the id of its canvas. An id is
 * needed for the stop message to be sent.
 */
function Opener() {
  const { openTestCallModal } = useTestCallModal();
  return (
    <button type="button" onClick={() => openTestCallModal("memo_1")}>
      Open
    </button>
  );
}

async function openCall() {
  fakeService();
  await openView(
    <>
      <Opener />
      <TestCallModal />
    </>,
    { user: {} },
  );
  await page.getByRole("button", { name: "Open" }).click();
  const frame = page.getByTitle("Demo meeting");
  await expect.element(frame).toBeVisible();
  const player = (frame.element() as HTMLIFrameElement).contentWindow;
  // Source and origin default to those the player accepts, so each can be falsified by itself. A
  // `playerState` of 0 in an `infoDelivery` message is what `hasVideoEnded` takes for the end.
  return (source: Window | null = player, origin = window.location.origin) => {
    const data = JSON.stringify({ event: "infoDelivery", info: { playerState: 0 } });
    window.dispatchEvent(new MessageEvent("message", { data, source, origin }));
  };
}

test("the demo meeting ends with its video, and nobody else can say that it did", async () => {
  const sayEnded = await openCall();
  // Right origin, wrong window.
  sayEnded(window);
  // Passing undefined brings back the default source, so here only the origin is wrong.
  sayEnded(undefined, "https://elsewhere.example");
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).toBeVisible();
  expect(desktopHost.heard("stop-transcription")).toEqual([]);

  sayEnded();
  await expect.element(dialog).not.toBeInTheDocument();
  expect(desktopHost.heard("stop-transcription")).toEqual([STOP]);
  expect(localStorage.getItem("test-call-completed")).toBe("true");
});

test("who closes the video may begin it again, who dismisses the offer isn't asked any more", async () => {
  await openCall();
  // The stop message of the test above may already be on record; slicing from this count leaves
  // only what closing sends.
  const before = desktopHost.heard("stop-transcription").length;
  await dialog.getByRole("button", { name: "Close" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  expect(desktopHost.heard("stop-transcription").slice(before)).toEqual([STOP]);
  expect(localStorage.getItem("test-call-completed")).toBeNull();

  const { asked } = fakeService({ "POST /canvas/": { data: { id: "memo_1" } } });
  const { router } = await openView(<DemoCallBanner />, { features: { onboarding_demo_call: true } });
  // The button's name starts with its image's alt text. The anchor keeps "Dismiss demo banner"
  // from matching.
  const start = page.getByRole("button", { name: /^Demo banner/ });
  await start.click();
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_1");
  // The instructions travel in the navigation state under the canvas id, not in the address.
  expect(router.state.location.state.memoNavigationData?.memo_1).toMatchObject({
    autoStartRecording: true,
    openTestCallModal: true,
  });
  await page.getByRole("button", { name: "Dismiss demo banner" }).click();
  await expect.element(start).not.toBeInTheDocument();
  // Dismissing is kept locally: creating the canvas remains the only request.
  expect(asked()).toEqual(["POST /canvas/"]);
});
