/*
 * Checks how checkers share one answer through localStorage, with a clock set by hand and fake
 * fetches in place of the network. Each call of the tab helper builds a new checker over the same
 * storage, so it acts as another page. The selected channel and the storage outlive a test, hence
 * the reset after each.
 */
import { afterEach, expect, test, vi } from "vitest";
import type { ServedRelease } from "@/shared/releases/served-release";
import { selectServedChannel } from "./served-channel";
import { SERVED_RELEASE_FRESH_MS, ServedReleaseChecker } from "./served-release-checker";

afterEach(() => {
  selectServedChannel(false, null);
  localStorage.clear();
});

let now = 0;
const served = (version: string, channel: ServedRelease["channel"] = "stable") => ({ version, channel });
const tab = (version: string, fetchRelease: () => Promise<ServedRelease>) =>
  new ServedReleaseChecker(version, fetchRelease, () => now);

test("all tabs together ask once in five minutes", async () => {
  now = 1000;
  const fetchRelease = vi.fn(async () => served("1.1.0"));
  const first = tab("1.0.0", fetchRelease);
  // The second call finds the first one's check in flight and joins it.
  const answers = await Promise.all([first.getServedRelease(), first.getServedRelease()]);
  expect(answers).toEqual([served("1.1.0"), served("1.1.0")]);
  expect(await tab("1.0.0", fetchRelease).getServedRelease()).toEqual(served("1.1.0"));
  expect(fetchRelease).toHaveBeenCalledOnce();

  // The clock now reads 301000, exactly where an entry from 1000 stops being fresh.
  now += SERVED_RELEASE_FRESH_MS;
  await first.getServedRelease();
  expect(fetchRelease).toHaveBeenCalledTimes(2);
});

test("what a tab of another build has heard counts only where it confirms this page's build", async () => {
  now = 1000;
  await tab("1.0.0", async () => served("1.1.0")).getServedRelease();
  const fetchRelease = vi.fn(async () => served("1.2.0"));
  // The stored entry was requested by 1.0.0 and names 1.1.0. It is fresh, so neither page fetches:
  // 1.1.0 finds itself named, while 1.2.0 matches neither version and gets null.
  expect(await tab("1.1.0", fetchRelease).getServedRelease()).toEqual(served("1.1.0"));
  expect(await tab("1.2.0", fetchRelease).getServedRelease()).toBeNull();
  expect(fetchRelease).not.toHaveBeenCalled();
});

test("an answer that comes after a change of channels isn't taken for the new channel's", async () => {
  now = 1000;
  let answerLate = (_release: ServedRelease) => {};
  const fetchRelease = vi.fn(() => new Promise<ServedRelease>((resolve) => (answerLate = resolve)));
  const checker = tab("1.0.0", fetchRelease);
  const stable = checker.getServedRelease();
  await vi.waitFor(() => expect(fetchRelease).toHaveBeenCalled());
  selectServedChannel(true, "ana");
  answerLate(served("1.1.0"));
  // The late answer still reaches its own caller, but isn't written to the cache.
  await stable;

  const candidate = checker.getServedRelease();
  await vi.waitFor(() => expect(fetchRelease).toHaveBeenCalledTimes(2));
  answerLate(served("2.0.0", "release-candidate"));
  expect(await candidate).toEqual(served("2.0.0", "release-candidate"));
});

// Broken JSON, a missing requesting version, a version that is a number. The time equals the
// clock's, so only the shape can disqualify the last two.
test.each(["{", '{"checkedAt":1000}', '{"checkedAt":1000,"requestingVersion":"1.0.0","servedVersion":7}'])(
  "a stored answer that can't be read is asked for again: %s",
  async (text) => {
    now = 1000;
    localStorage.setItem("korvel-served-release", text);
    expect(await tab("1.0.0", async () => served("1.1.0")).getServedRelease()).toEqual(served("1.1.0"));
  },
);
