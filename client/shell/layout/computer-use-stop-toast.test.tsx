/*
 * Runs the toast against a fake desktop host, which gives the first activity as an answer and the
 * later ones as events. The retry has to reach the host, the toast has to follow the phase, and it
 * has to yield to the chat's banner.
 */
import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { ComputerUseBanner } from "@/client/chat/panel/frame/computer-use-banner";
import { desktopHost } from "@/client/testing/desktop-host";
import { openView } from "@/client/testing/open-view";
import { ComputerUseStopToast } from "./computer-use-stop-toast";

test("why Korvel didn't quit is told on every page, and once", async () => {
  let stops = 0;
  const activity = (phase: "stopping" | "stop_failed") => ({ phase, action: null, startedAt: 0 });
  desktopHost.answer("computer-use:get-activity", () => activity("stop_failed"));
  desktopHost.answer("computer-use:stop", () => void stops++);
  const tell = (phase: "stopping" | "stop_failed") =>
    desktopHost.tell("computer-use:activity-changed", activity(phase));
  const { rerender } = await openView(<ComputerUseStopToast />);
  const retry = page.getByRole("button", { name: "Retry stop" });

  await retry.click();
  expect(stops).toBe(1);
  // Leaving "stop_failed" runs the effect's cleanup, which dismisses the toast.
  tell("stopping");
  await expect.element(retry).not.toBeInTheDocument();
  tell("stop_failed");
  await expect.element(retry).toBeVisible();

  await rerender(
    <>
      <ComputerUseStopToast />
      <ComputerUseBanner />
    </>,
  );
  // Has to come first: until the banner stands, the one button counted below could still be the
  // toast's.
  await expect.element(page.getByRole("status", { name: "Korvel Computer Use" })).toBeVisible();
  // The banner's own button is left.
  await expect.poll(() => retry.elements()).toHaveLength(1);
});
