/*
 * Checks that two views of one late module share a single failed load, and that both show its text
 * after one more. The cases differ in what brings the retry about: the pending timer or the event.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { appEvents } from "@/client/core/api/app-events";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { type LateModule, lateModule, useLateModule } from "./late-module";

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function Greeting({ source }: { readonly source: LateModule<{ text: string }> }) {
  return <output>{useLateModule(source)?.text}</output>;
}

test.each([
  ["after a while", () => void vi.runOnlyPendingTimers()],
  ["as soon as the service answers again", () => appEvents.emit("service-returned")],
])("a part of the page that failed to load comes %s", async (_when, pass) => {
  const warn = vi.spyOn(appBridge.logger, "warn").mockReturnValue();
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const load = vi
    .fn<() => Promise<{ text: string }>>()
    .mockRejectedValueOnce(new Error("offline"))
    .mockResolvedValue({ text: "Hello" });
  const source = lateModule(load);
  const screen = await render(
    <>
      <Greeting source={source} />
      <Greeting source={source} />
    </>,
  );
  // Both views log the one rejection they share: two warnings, one call.
  await expect.poll(() => warn.mock.calls.length).toBe(2);
  expect(load).toHaveBeenCalledOnce();
  await expect
    .poll(() => {
      // Repeated with each poll, because a view sets its timer and listener only in an effect
      // after the failure has been drawn.
      pass();
      return screen.container.textContent;
    })
    .toBe("HelloHello");
  expect(load).toHaveBeenCalledTimes(2);
});
