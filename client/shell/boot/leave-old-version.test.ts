/*
 * Reports a part that failed to load and checks whether leaveOldVersion reloads, offers a reload
 * or does nothing.
 */
import { afterEach, expect, test, vi } from "vitest";
import { leaveOldVersion } from "./leave-old-version";

const start = document.createElement("script");
start.type = "module";
// No module of a page, so that nothing runs.
start.setAttribute("src", "data:text/javascript,0");
const field = document.createElement("textarea");

afterEach(() => {
  start.remove();
  field.remove();
  vi.restoreAllMocks();
});

test.each([
  ["the service has another version", "<script src='/assets/index-new.js'>", false, 1, 0],
  ["a part is missing for another reason", `<script src="data:text/javascript,0">`, false, 0, 0],
  ["somebody is writing", "<script src='/assets/index-new.js'>", true, 0, 1],
])("a part of the page that doesn't load, when %s", async (_when, page, isWriting, reloads, offers) => {
  // The first module script with a src is the one compared, so it has to stand before the others.
  document.head.prepend(start);
  if (isWriting) document.body.append(field);
  // Outside the document a field can't take focus, so this only counts as writing when it was
  // added above.
  field.focus();
  const answer = vi.spyOn(globalThis, "fetch").mockImplementation(async () => new Response(page));
  const reload = vi.fn();
  const offerReload = vi.fn();
  const stop = leaveOldVersion(reload, offerReload);
  window.dispatchEvent(new Event("vite:preloadError"));
  await expect.poll(() => answer.mock.results.length).toBe(1);
  // The fetch has begun, but its text is still to be read. Without this turn the expected zeros
  // would prove nothing.
  await new Promise((resolve) => setTimeout(resolve));
  expect(reload).toHaveBeenCalledTimes(reloads);
  expect(offerReload).toHaveBeenCalledTimes(offers);
  stop();
});
