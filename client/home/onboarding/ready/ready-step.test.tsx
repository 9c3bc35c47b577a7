/*
 * Checks the two ways out of the ready step against a fake service, and the confetti hook by
 * itself with a fake clock. The step's tests replace or count the service's answers, while the
 * hook's test passes its own `fire` and so needs no drawing.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { renderHook } from "vitest-browser-react";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { ReadyStep } from "./ready-step";
import { usePointerConfetti } from "./use-pointer-confetti";

const organization = { id: "org_1", name: "Northwind", onboarding_completed_at: "2026-09-14T08:30:00Z" };

async function openStep() {
  const service = fakeService({
    "PATCH /users/me": { data: { ...ana, organization } },
    "POST /canvas/": { data: { id: "memo_1" } },
  });
  const view = await openView(<Outlet />, {
    address: "/onboarding/ready",
    user: { organization },
    pages: { "/onboarding/ready": { component: ReadyStep }, "/home": {}, "/m/$canvasId": {} },
  });
  return { ...view, service };
}

const guidedChat = page.getByRole("button", { name: "Show me what you can do" });
const ownWay = page.getByRole("button", { name: "Start on my own" });

test("a double click ends onboarding once", async () => {
  const { service, address } = await openStep();
  // The first click sets `isBusy`, which disables the card and makes `leave` return early, so the
  // second click has no effect.
  await ownWay.dblClick();
  await expect.poll(address).toBe("/home");
  expect(service.asked()).toEqual(["PATCH /users/me"]);
});

test("a guided chat that can't be created leaves both ways open", async () => {
  const { service, router } = await openStep();
  // The working answer is kept to be put back for the second try, after the refusal has been seen.
  const created = service.answers["POST /canvas/"];
  service.answers["POST /canvas/"] = () => refuse(500);
  await guidedChat.click();
  await expect.element(page.getByText("Refused")).toBeVisible();
  await expect.element(ownWay).toBeEnabled();

  service.answers["POST /canvas/"] = created;
  await guidedChat.click();
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_1");
  const [part] = router.state.location.state.memoNavigationData?.memo_1?.initialChatMessage ?? [];
  // The blank line in the expected text shows that the prompt's line breaks reach the chat's page
  // intact.
  expect(part).toMatchObject({
    type: "text",
    text: expect.stringContaining("\n\nLook at my recent activity"),
  });
});

test("confetti follows the pointer twenty times a second, but not over the cards", async () => {
  vi.useFakeTimers({ toFake: ["performance"], now: 1000 });
  const cards = document.body.appendChild(document.createElement("div"));
  const fire = vi.fn();
  const { unmount } = await renderHook(() => usePointerConfetti({ current: cards }, fire));
  const move = (target: Element, afterMs: number) => {
    vi.advanceTimersByTime(afterMs);
    target.dispatchEvent(new PointerEvent("pointermove", { bubbles: true }));
  };
  // The first move comes late enough to fire. The next is 49 ms after that burst, which is under
  // the pause of 50.
  move(document.body, 100);
  move(document.body, 49);
  // Now 50 ms have passed, but the target lies in the spared part. That move doesn't count as a
  // burst, so the next one fires with no further wait.
  move(cards, 1);
  expect(fire).toHaveBeenCalledTimes(1);
  move(document.body, 0);
  expect(fire).toHaveBeenCalledTimes(2);
  await unmount();
  // The pause is long over here, so only the removed listener can explain that nothing fires.
  move(document.body, 100);
  expect(fire).toHaveBeenCalledTimes(2);
  cards.remove();
  vi.useRealTimers();
});
