/*
 * Drives the banner in a real browser against a desktop host whose answers and events the test
 * scripts. An event arrives before the first query is answered, so the late answer must not
 * replace it. Then one stop request rejects and the next succeeds, and only an activity of null
 * takes the banner away.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { desktopHost } from "@/client/testing/desktop-host";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";
import { ComputerUseBanner } from "./computer-use-banner";

const activity = (phase: ComputerUseActivity["phase"], action: string | null = null) => ({
  phase,
  action,
  startedAt: 0,
});

test("the banner follows the newest activity and can be stopped again when stopping failed", async () => {
  // Holds the resolver of the pending query, so the test decides when the answer comes; until the
  // component asks, calling it does nothing.
  let answerFirst = (_: ComputerUseActivity) => {};
  desktopHost.answer("computer-use:get-activity", () => new Promise((resolve) => (answerFirst = resolve)));
  desktopHost.answer("computer-use:stop", () => Promise.reject(new Error("Still running")));
  await render(<ComputerUseBanner />);
  const banner = page.getByRole("status", { name: "Korvel Computer Use" });
  const button = banner.getByRole("button");

  desktopHost.tell("computer-use:activity-changed", activity("running", "move_mouse_to"));
  await expect.element(banner).toHaveTextContent("Controlling your computermove mouse to");
  // Had this older answer won, the title would become "Computer control allowed", which the check
  // after the click rules out.
  answerFirst(activity("ready"));
  await button.click();
  await expect.element(button).toHaveTextContent("Stop");
  await expect.element(button).toBeEnabled();
  await expect.element(banner).toHaveTextContent("Controlling your computer");

  desktopHost.tell("computer-use:activity-changed", activity("stop_failed"));
  await expect
    .element(banner)
    .toHaveTextContent("Could not confirm control stoppedRetry stop before continuing");
  desktopHost.answer("computer-use:stop", () => undefined);
  await button.click();
  // A stop that resolves isn't the end: the button stays at "Stopping" until the host tells that
  // the activity is null.
  await expect.element(button).toHaveTextContent("Stopping");
  desktopHost.tell("computer-use:activity-changed", null);
  await expect.element(banner).not.toBeInTheDocument();
});
