/*
 * Lets Chromium hear a recording made for the test in place of a microphone, first for a dictated
 * message and then for a spoken question. The recording is written before the tests and removed
 * after them.
 */
import { rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { findTestChromium } from "@/tools/find-chromium.mjs";
import { writeWavFile } from "./wav-file";
import { expect, openAs, test } from "./world";

/**
 * The process id keeps workers that run side by side from writing to the same file.
 */
const microphone = join(tmpdir(), `korvel-question-${process.pid}.wav`);
/**
 * Entries without a word make the pauses: with 2 before the four words and 30 after them, the
 * recording has 36 entries.
 */
const silence = (words: number) => Array.from({ length: words }, () => "");
// It is heard again and again, each time with enough silence for an answer.
test.beforeAll(() => writeWavFile(microphone, [...silence(2), "what", "is", "it", "doing", ...silence(30)]));
test.afterAll(() => rmSync(microphone));

test.use({
  launchOptions: {
    executablePath: findTestChromium(),
    args: [
      "--use-fake-ui-for-media-stream",
      "--use-fake-device-for-media-stream",
      `--use-file-for-fake-audio-capture=${microphone}`,
    ],
  },
});

test("somebody dictates a question, sends it, and asks aloud how it stands", async ({ browser, world }) => {
  const page = await openAs(browser, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  await page.getByRole("button", { name: "Dictate" }).click();
  // A busy machine may leave out a second.
  await page.getByRole("timer", { name: /^Dictating, ([4-9]|\d\d) seconds$/ }).waitFor();
  // The timer has shown four seconds or more by now, so the question has had time to be heard.
  await page.getByRole("button", { name: "Send dictation" }).click();
  await expect(
    page.getByRole("region", { name: "Messages" }).getByText("What is it doing.").first(),
  ).toBeVisible();

  await page.getByRole("button", { name: "Talk to Korvel" }).click();
  const talk = page.getByRole("log", { name: "Voice transcript" });
  await expect(talk).toContainText("Korvel does not appear to be running now.");
  await page.getByRole("button", { name: "End voice mode" }).click();
  await expect(talk).toBeHidden();
});
