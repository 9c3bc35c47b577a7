import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { type LateModule, lateModule, useLateModule } from "./late-module";

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function Greeting({ source }: { readonly source: LateModule<{ text: string }> }) {
  return <output>{useLateModule(source)?.text}</output>;
}

test("a part of the page that failed to load comes once the network is back", async () => {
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
  await expect.poll(() => warn.mock.calls.length).toBe(2);
  expect(load).toHaveBeenCalledOnce();
  await expect
    .poll(() => {
      vi.runOnlyPendingTimers();
      return screen.container.textContent;
    })
    .toBe("HelloHello");
  expect(load).toHaveBeenCalledTimes(2);
});
