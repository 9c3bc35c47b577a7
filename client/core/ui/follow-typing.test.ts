/*
 * Checks that a question waits for a pause in typing, and then takes no stray key for an answer
 * for a moment.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { followTyping } from "./follow-typing";

test("a late question waits for the end of a sentence, and isn't answered by the next one", async () => {
  document.body.innerHTML = `<div role="dialog"><textarea></textarea><button type="button">Send</button></div>`;
  const [text, button] = [document.querySelector("textarea"), document.querySelector("button")];
  const answer = vi.fn();
  button?.addEventListener("click", answer);
  text?.focus();
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const ask = vi.fn(() => button?.focus());

  const pause = followTyping();
  await userEvent.keyboard("We ");
  const asked = pause().then(ask);
  vi.advanceTimersByTime(900);
  await userEvent.keyboard("should");
  // By now 1800 ms have gone by, but the second batch of keys began the pause anew, so 100 of its
  // 1000 ms are still missing.
  vi.advanceTimersByTime(900);
  expect(ask).not.toHaveBeenCalled();
  vi.advanceTimersByTime(100);
  await asked;
  expect(text?.value).toBe("We should");

  // The question has just taken the focus, so this key falls within its first 600 ms and doesn't
  // click the button.
  await userEvent.keyboard("{Enter}");
  // Whoever writes in another dialog goes on there.
  text?.focus();
  await userEvent.keyboard(" go");
  expect(text?.value).toBe("We should go");
  button?.focus();
  // Only 500 ms after the last letter, the next Enter is held back too and begins the 600 ms anew.
  // The one after it counts because they are over by then.
  vi.advanceTimersByTime(500);
  await userEvent.keyboard("{Enter}");
  expect(answer).not.toHaveBeenCalled();
  vi.advanceTimersByTime(600);
  await userEvent.keyboard("{Enter}");
  expect(answer).toHaveBeenCalledOnce();
});

test("whoever waits for a question is asked at once", async () => {
  await expect(followTyping()()).resolves.toBeUndefined();
});
