/*
 * Runs toasts in a real browser from the call that shows them to what stands in the page: their
 * texts, how long they stay, how they are replaced and closed, and the room they leave for parts
 * below. Toasts come and go with transitions and late loading, so the tests poll for the texts
 * instead of reading them once.
 */
import { type CSSProperties, useRef } from "react";
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { GENERIC_ERROR_MESSAGE } from "@/client/core/api/api-error";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { Dialog, DialogContent, DialogTitle } from "@/client/kit/overlays/dialog";
import { MINUTE_MS } from "@/shared/durations";
import {
  showErrorToast,
  showInfoToast,
  showLoadingToast,
  showSuccessToast,
  type TextToastOptions,
} from "./show-toasts";
import { dismissToast } from "./toast-manager";
import { Toaster } from "./toaster";
import { useRoomBelowToasts } from "./use-room-below-toasts";

// `Toaster` imports the stack by itself once it is drawn. With the module loaded beforehand, that
// import doesn't use up the time a poll waits.
beforeAll(() => import("./toast-stack"));

beforeEach(() => {
  // Failures are also told to developers.
  vi.spyOn(console, "trace").mockReturnValue();
  vi.spyOn(appBridge.logger, "debug").mockReturnValue();
});

afterEach(() => {
  // Done here and not at the end of each test, so that a test that fails halfway doesn't leave its
  // fake clock to the next one.
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * A closing toast stays in the page with `data-ending-style` until its transition ends. It counts
 * as gone here.
 */
const shownToasts = () =>
  Array.from(document.querySelectorAll<HTMLElement>(".toast:not([data-ending-style])"));
const shownTexts = () => shownToasts().map((toast) => toast.textContent);

// Each row holds the error, the fallback and the text expected. The message of an `Error` gives
// way to the fallback, while a `detail` is shown in its place; of a list of details the first one
// counts.
test.each<[unknown, string | undefined, string]>([
  ["", undefined, GENERIC_ERROR_MESSAGE],
  [undefined, undefined, GENERIC_ERROR_MESSAGE],
  ["The file is empty", "Failed to upload", "The file is empty"],
  [new Error("fetch failed"), "Failed to update channels", "Failed to update channels"],
  [{ detail: "Only admins can do that" }, "Failed", "Only admins can do that"],
  [{ detail: [{ msg: "The name is too long" }, { msg: "Second" }] }, "Failed", "The name is too long"],
])("%j is told to the user", async (error, fallback, text) => {
  await render(<Toaster />);
  showErrorToast(error, fallback);
  await expect.poll(shownTexts).toEqual([text]);
});

test("a toast of a page that is still starting isn't lost", async () => {
  // No stack is mounted yet, so both toasts wait. The second is dismissed while it waits and must
  // not turn up once the stack opens.
  showInfoToast("Signed in");
  const dismissed = showInfoToast("Signing in");
  dismissToast(dismissed);
  await render(<Toaster />);
  await expect.poll(shownTexts).toEqual(["Signed in"]);
});

function PartBelow({ style }: { readonly style: CSSProperties }) {
  const part = useRef<HTMLDivElement>(null);
  useRoomBelowToasts(part);
  return <div ref={part} style={style} />;
}

// Without a part below, toasts stand 16 px above the edge. The 80 px part gives 80 + 16 = 96. The
// floating one starts 24 + 40 = 64 px above the edge, which gives 80; were its shift by 20 px
// counted, it would be 60.
test.each<[string, CSSProperties, string]>([
  ["people write in", { height: 80 }, "96px"],
  ["floats", { height: 40, position: "fixed", bottom: 24, right: 0, transform: "translateY(20px)" }, "80px"],
])("toasts cover nothing that %s below them", async (_, style, above) => {
  const { rerender } = await render([<PartBelow key="part" style={style} />, <Toaster key="toaster" />]);
  const toaster = () => document.querySelector<HTMLElement>(".toaster");
  const bottom = () => getComputedStyle(toaster() ?? document.body).bottom;
  await expect.poll(bottom).toBe(above);
  // The keys keep the same toaster mounted while the part before it goes, so the room has to be
  // given back by the part's own cleanup and not by a new stack.
  await rerender([<Toaster key="toaster" />]);
  await expect.poll(bottom).toBe("16px");
});

test.each<[TextToastOptions["duration"], number]>([
  [undefined, 5000],
  ["SHORT", 2000],
  ["LONG", 10_000],
])("with duration %s a toast closes after %i ms", async (duration, ms) => {
  await render(<Toaster />);
  // Faked before the toast is shown, so that the timer that closes it is one the test can move.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  showInfoToast("Link copied", { duration });
  await expect.poll(shownTexts).toEqual(["Link copied"]);
  // One millisecond short of the duration the toast must still be there; the next one closes it.
  vi.advanceTimersByTime(ms - 1);
  expect(shownTexts()).toEqual(["Link copied"]);
  vi.advanceTimersByTime(1);
  await expect.poll(shownTexts).toEqual([]);
});

test("a loading toast waits for its result, which takes its place and then goes", async () => {
  await render(<Toaster />);
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  const id = showLoadingToast("Importing notes…");
  await expect.poll(shownTexts).toEqual(["Importing notes…"]);
  // Far longer than the longest duration that ends, 10 seconds.
  vi.advanceTimersByTime(MINUTE_MS);
  // It has neither a close button nor an action.
  expect(shownToasts()[0]?.querySelector("button")).toBeNull();

  // With the same id this takes the place of the loading toast, and the default 5000 ms apply from
  // here on.
  showSuccessToast("12 notes imported", { id });
  await expect.poll(shownTexts).toEqual(["12 notes imported"]);
  vi.advanceTimersByTime(5000);
  await expect.poll(shownTexts).toEqual([]);
});

test("the action runs once and closes its toast", async () => {
  const undo = vi.fn();
  const screen = await render(<Toaster />);
  showInfoToast("Canvas deleted", {
    action: { label: "Undo", onClick: undo },
    duration: "INFINITE",
    icon: null,
  });
  // The toast would stay for good by itself, so its going is due to the click.
  await userEvent.click(screen.getByRole("button", { name: "Undo" }));
  await expect.poll(shownTexts).toEqual([]);
  expect(undo).toHaveBeenCalledOnce();
});

test("a toast over a dialog can be closed, and the dialog stays", async () => {
  const screen = await render(
    <>
      <Toaster />
      <Dialog defaultOpen>
        <DialogContent>
          <DialogTitle>Rename canvas</DialogTitle>
        </DialogContent>
      </Dialog>
    </>,
  );
  showErrorToast("The name is taken");
  await expect.poll(shownTexts).toEqual(["The name is taken"]);
  const close = shownToasts()[0]?.querySelector("button[aria-label=Close]");
  // The toast lies outside the dialog, and a press outside can close a dialog. This one must reach
  // the toast alone.
  await userEvent.click(close as HTMLElement);
  await expect.poll(shownTexts).toEqual([]);
  await expect.element(screen.getByRole("dialog", { name: "Rename canvas" })).toBeVisible();
});
