import { afterEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { fakeService } from "@/client/testing/fake-service";
import { selectServedChannel } from "./served-channel";
import { useFollowServedChannel } from "./use-follow-served-channel";

const SERVED = "GET /app-releases/served.json";
const CANDIDATE = { version: "99.0.0", channel: "release-candidate" };

// The marks in session storage would otherwise keep a later test from reloading for 99.0.0.
afterEach(() => {
  selectServedChannel(false, null);
  sessionStorage.clear();
  localStorage.clear();
});

/** A page that has just loaded, for somebody who takes release candidates. Answers how often it reloads by itself. */
async function loadPage(release: object) {
  const answers: Response[] = [];
  const service = fakeService({
    [SERVED]: () => {
      const answer = Response.json(release);
      answers.push(answer);
      return answer;
    },
  });
  const reload = vi.fn();
  const page = { isEnabled: true, userId: "ana", isReleaseCandidate: true };
  await renderHook(() => useFollowServedChannel(page, reload));
  // A used body shows that the answer is being read; the decision to reload comes a little later,
  // hence the polls in the tests.
  await expect.poll(() => answers[0]?.bodyUsed).toBe(true);
  expect(service.requests[0]?.url).toContain("korvel_rc=1");
  return () => reload.mock.calls.length;
}

test("a page reloads into its channel's build, once even if a stale copy brings the old one again", async () => {
  const reloads = await loadPage(CANDIDATE);
  await expect.poll(reloads).toBe(1);
  expect(localStorage.getItem("korvel-rc-route")).toBe("ana");

  // The first load marked 99.0.0 for this channel, so the same version is ignored, while 99.1.0
  // differs from the mark.
  const reloadsAgain = await loadPage(CANDIDATE);
  const reloadsForNewer = await loadPage({ ...CANDIDATE, version: "99.1.0" });
  await expect.poll(reloadsForNewer).toBe(1);
  expect(reloadsAgain()).toBe(0);
});

test("no reload takes away what somebody is writing, nor follows an answer that makes no sense", async () => {
  const field = document.body.appendChild(document.createElement("textarea"));
  field.value = "Half a thought";
  field.focus();
  const reloadsWhileWriting = await loadPage(CANDIDATE);
  const reloadsForNothing = await loadPage({ version: 7, channel: "release-candidate" });
  const reloadsForStable = await loadPage({ version: "99.0.0", channel: "stable" });
  // The blocked load left no mark, so 99.0.0 can still cause a reload now.
  field.remove();
  await expect.poll(await loadPage(CANDIDATE)).toBe(1);
  expect([reloadsWhileWriting(), reloadsForNothing(), reloadsForStable()]).toEqual([0, 0, 0]);
});

test("another choice reloads the tab in which it was made, not the others", async () => {
  const service = fakeService({ [SERVED]: CANDIDATE });
  const hasFocus = vi.spyOn(document, "hasFocus").mockReturnValue(false);
  const reload = vi.fn();
  const { rerender } = await renderHook(
    (isReleaseCandidate = false) =>
      useFollowServedChannel({ isEnabled: true, userId: "ana", isReleaseCandidate }, reload),
    { initialProps: false },
  );
  await rerender(true);
  await expect.poll(() => service.requests).toHaveLength(2);
  // A page that has just loaded asks after it, and follows its answer at once.
  await expect.poll(await loadPage({ ...CANDIDATE, version: "99.1.0" })).toBe(1);
  expect(reload).not.toHaveBeenCalled();

  sessionStorage.clear();
  hasFocus.mockReturnValue(true);
  // Going back to false first makes the next true a change again; the candidate answer does not
  // fit the stable channel.
  await rerender(false);
  await rerender(true);
  await expect.poll(() => reload.mock.calls).toHaveLength(1);
  hasFocus.mockRestore();
});
