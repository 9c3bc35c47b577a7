/*
 * Drives the comment composer through three dictations, with a faked transcription service and
 * silent microphones: one finished into the field, one submitted directly and one dropped with
 * Escape. The wrapper holds the body as a real caller would, and the mocks record what is
 * submitted or cancelled.
 */
import { useState } from "react";
import { expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { AnnotationCommentComposer } from "./annotation-comment-composer";

const submitted = vi.fn();
const cancelled = vi.fn();

function Comment() {
  const [body, setBody] = useState("");
  return (
    <AnnotationCommentComposer
      body={body}
      placeholder="Comment"
      textareaAnalyticsId="body"
      submitAnalyticsId="submit"
      dictateAnalyticsId="dictate"
      finishDictationAnalyticsId="finish"
      onBodyChange={setBody}
      onSubmit={submitted}
      onCancel={cancelled}
    />
  );
}

/** Each dictation gets a microphone of its own. */
function fakeMicrophones(): readonly MediaStream[] {
  // The list is returned at once and fills up as dictations begin, so the test can look at it in
  // the end.
  const streams: MediaStream[] = [];
  vi.spyOn(navigator.mediaDevices, "getUserMedia").mockImplementation(async () => {
    // An audio context gives a real stream without asking for a device. It is closed when the test
    // finishes.
    const audio = new AudioContext();
    onTestFinished(() => void audio.close());
    const { stream } = audio.createMediaStreamDestination();
    streams.push(stream);
    return stream;
  });
  return streams;
}

test("a spoken comment is read before it goes, or goes at once; Escape drops it", async () => {
  // The token's base URL is the page's own origin, so the transcription request can be answered by
  // the fake as well.
  fakeService({
    "POST /ai_resources/deepgram/temporary_tokens": {
      data: { access_token: "t", base_url: location.origin, eu_base_url: "" },
    },
    "POST /v1/listen": { results: { channels: [{ alternatives: [{ transcript: "Higher." }] }] } },
  });
  const streams = fakeMicrophones();
  await openView(<Comment />, { user: ana });
  const field = page.getByRole("textbox", { name: "Comment" });
  const button = (name: string) => page.getByRole("button", { name });

  await userEvent.click(button("Dictate"));
  await userEvent.click(button("Finish dictation"));
  await expect.element(field).toHaveValue("Higher.");
  // Finishing a dictation only fills the field; nothing is sent until the user submits.
  expect(submitted).not.toHaveBeenCalled();

  // Emptied, so that the submitted text can only come from the second dictation.
  await userEvent.clear(field);
  await userEvent.click(button("Dictate"));
  await userEvent.click(button("Add comment"));
  // Polled, because the transcript has to arrive before the comment can go.
  await expect.poll(() => submitted.mock.calls).toEqual([["Higher."]]);

  await userEvent.click(button("Dictate"));
  await expect.element(button("Finish dictation")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  expect(cancelled).toHaveBeenCalledOnce();
  await expect.element(button("Dictate")).toBeVisible();
  await expect.element(field).toHaveValue("");
  // Three dictations opened three streams of one track each. However a dictation ended, its
  // microphone must be released.
  expect(streams.flatMap((stream) => stream.getTracks().map(({ readyState }) => readyState))).toEqual([
    "ended",
    "ended",
    "ended",
  ]);
});
