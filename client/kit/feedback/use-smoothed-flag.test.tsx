/*
 * Moves a fake clock by hand through `useSmoothedFlag` with a delay of 300 ms and a minimum of
 * 1000 ms. Each `setBusy` carries on from the state the last one left.
 */
import { expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { useSmoothedFlag } from "./use-smoothed-flag";

test("short work doesn't show, and what shows stays long enough to be seen", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  const { result, rerender, act } = await renderHook((isBusy?: boolean) =>
    useSmoothedFlag(isBusy === true, 300, 1000),
  );
  const setBusy = async (isBusy: boolean, forMs: number) => {
    await rerender(isBusy);
    await act(() => vi.advanceTimersByTime(forMs));
    return result.current;
  };
  expect(await setBusy(true, 299)).toBe(false);
  expect(await setBusy(false, 1000)).toBe(false);
  expect(await setBusy(true, 300)).toBe(true);
  // The 1000 ms count from when the flag came on: it is still on after 999 and goes with one more.
  expect(await setBusy(false, 999)).toBe(true);
  expect(await setBusy(false, 1)).toBe(false);
  vi.useRealTimers();
});
