/*
 * Times how long a stop of the desktop control takes, from the command in the page to its resolved
 * answer. An office supplies the token and the canvas, and the client starts with them; access is
 * then granted and the control enabled, before the first question. Each round opens a chat of its
 * own, sets up the listener that will stop the launch, and only then sends the question. The
 * figures are the median and the slowest of the rounds.
 */
import type { Page } from "@playwright/test";
import { signInDesktop } from "@/service/sessions/sessions";
import type { AppBridge } from "@/shared/bridge/bridge";
import type { DesktopAction } from "@/shared/local-service/desktop-control";
import { addCanvas } from "./added-canvases";
import { nextWindow, startDesktopClient } from "./desktop-client";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";

const ROUNDS = 5;
const QUESTION = "Use my computer to open the notes";

/** How soon the control of the desktop has ended for certain once the user stops it. */
export default async function measureDesktopControl(): Promise<Figure[]> {
  const { world, work } = await openOffice((service) => ({
    token: signInDesktop(service, "user_ana"),
    canvasId: addCanvas(service, "Notes").id,
  }));
  const client = await startDesktopClient(world.address, work.token, { KORVEL_SYSTEM: "macos" });
  const send = (path: string, body: object) =>
    fetch(`${world.address}/api${path}`, {
      method: "POST",
      headers: { authorization: `Bearer ${work.token}`, "content-type": "application/json" },
      body: JSON.stringify(body),
    }).then((answer) => answer.json() as Promise<{ data: { id: string } }>);
  const tell = (action: DesktopAction) =>
    fetch(`${world.address}/trial-desk/desktop/action`, {
      method: "POST",
      headers: { "content-type": "application/json" },
      body: JSON.stringify(action),
    });
  try {
    const page = await nextWindow(client.browser, []);
    for (const to of ["accessibility", "screen"] as const) {
      await tell({ kind: "decide-access", to, decision: "granted" });
    }
    // `evaluate` waits for the promise that `invoke` returns, so the first round starts only once
    // this call has been answered.
    await page.evaluate(() =>
      (globalThis as unknown as { appBridge: AppBridge }).appBridge.invoke("computer-use:set-enabled", {
        enabled: true,
      }),
    );
    const times: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      const chat = await send("/chats", { canvas_id: work.canvasId, mode: "read_write" });
      // Kept as a promise and awaited after the question is sent. Awaiting it here would block for
      // ever, because the launch it waits for comes from that question; calling it later could
      // miss the launch.
      const stopped = stopLaunch(page);
      await send(`/chats/${chat.data.id}/messages`, {
        message: { content: [{ type: "text", text: QUESTION }] },
      });
      times.push(await stopped);
    }
    return [
      { what: "from a stop to the confirmed end of control", value: median(times), unit: "ms", limit: 500 },
      { what: "the slowest of five", value: Math.max(...times), unit: "ms" },
    ];
  } finally {
    // The client ends before the service that it talks to is removed.
    await client.stop();
    await world.remove();
  }
}

/** Stops the assistant while it opens an application. Answers how long that took, in milliseconds. */
function stopLaunch(page: Page): Promise<number> {
  return page.evaluate(
    () =>
      new Promise<number>((resolve, reject) => {
        const { appBridge } = globalThis as unknown as { appBridge: AppBridge };
        const unsubscribe = appBridge.on("computer-use:activity-changed", (activity) => {
          // Changes to other phases or actions, and an activity that is null, are passed over, so
          // the listener stays until the launch itself is running.
          if (activity?.phase !== "running" || activity.action !== "launch_app") return;
          // Unsubscribed before the stop is sent: a further change during the launch would
          // otherwise send a second one.
          unsubscribe();
          const started = performance.now();
          // Both readings come from the page's own clock, so Playwright's way to the page isn't
          // counted. A failed stop rejects and ends the benchmark.
          appBridge.invoke("computer-use:stop").then(() => resolve(performance.now() - started), reject);
        });
      }),
  );
}
