/*
 * Drives the dictation strip in a small composer, with a silent microphone and a faked service.
 * Each test decides when the microphone is granted and, where it matters, when the transcript
 * arrives, so that typing, leaving or Escape can fall in between. What was sent, which requests
 * were made, where the focus is and whether the audio track has ended are then compared. The last
 * two tests call the retry rule directly, without any view.
 */
import { useRef, useState } from "react";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ComposerInput } from "@/client/chat/composer/field/composer-input";
import { RequestTimeoutError } from "@/client/core/api/api-fetch";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { DictationRequestError, dictationRetryDelay } from "@/client/things/dictation/transcribe-dictation";
import { ComposerDictation } from "./composer-dictation";

/**
 * These strings are both the keys of the faked answers and the entries that asked() lists.
 */
const GRANT = "POST /ai_resources/deepgram/temporary_tokens";
const LISTEN = "POST /v1/listen";
const sent = vi.fn();
const input = page.getByRole("textbox", { name: "Write" });
const button = (name: string) => page.getByRole("button", { name, exact: true });

const cancelEdit = vi.fn();

/**
 * Field and dictation share one element and one value, as they must for spoken words to join the
 * written ones. The span appears only while nobody dictates, so the tests use it as the sign that
 * the strip has gone.
 */
function Composer() {
  const [value, setValue] = useState("Hello");
  const editorRef = useRef<HTMLDivElement>(null);
  return (
    <>
      <ComposerInput
        value={value}
        onChange={setValue}
        placeholder="Write"
        editorRef={editorRef}
        onCancelEdit={cancelEdit}
      />
      <input aria-label="Elsewhere" />
      <ComposerDictation {...{ editorRef }} onChange={setValue} onSend={sent} analyticsCategory="test">
        <span>Not dictating</span>
      </ComposerDictation>
    </>
  );
}

/** A microphone that hears nothing, and is granted when the test says so. */
function fakeMicrophone() {
  // A destination node with nothing connected gives a real but silent stream, whose tracks can be
  // checked for having ended.
  const audio = new AudioContext();
  onTestFinished(() => void audio.close());
  const { stream } = audio.createMediaStreamDestination();
  let grant = () => {};
  vi.spyOn(navigator.mediaDevices, "getUserMedia").mockReturnValue(
    new Promise((resolve) => {
      // Granting may come before the microphone is asked for: the promise is then already
      // resolved, and the request succeeds at once.
      grant = () => resolve(stream);
    }),
  );
  return { stream, grant: () => grant() };
}

function transcript(text: string) {
  return { results: { channels: [{ alternatives: [{ transcript: text }] }] } };
}

let service: ReturnType<typeof fakeService>;
// A new service for each test drops the answers that an earlier one replaced. Its base_url is the
// page's own origin, so the listening request goes to a path that is faked here.
beforeEach(() => {
  sent.mockClear();
  service = fakeService({
    [GRANT]: { data: { access_token: "t", base_url: location.origin, eu_base_url: "" } },
    [LISTEN]: transcript("to all of you."),
  });
});

test("what was said stands behind what was written, and is sent if wished", async () => {
  const microphone = fakeMicrophone();
  await openView(<Composer />, { user: {} });
  await button("Dictate").click();
  microphone.grant();
  await button("Stop dictation").click();
  // "Hello" doesn't end in white space, so a space is put before the transcript.
  await expect.element(input).toHaveTextContent("Hello to all of you.");
  expect(sent).not.toHaveBeenCalled();
  expect(microphone.stream.getTracks().map(({ readyState }) => readyState)).toEqual(["ended"]);

  // The second dictation needs a new stream, because the track of the first has ended.
  fakeMicrophone().grant();
  await button("Dictate").click();
  // The second click must not transcribe or send again, which the single call and the one
  // listening request per dictation confirm.
  await button("Send dictation").dblClick();
  await vi.waitFor(() => expect(sent).toHaveBeenCalledExactlyOnceWith("Hello to all of you. to all of you."));
  expect(service.asked()).toEqual([GRANT, LISTEN, GRANT, LISTEN]);
});

test("whoever writes elsewhere until the words come goes on there", async () => {
  // Replaced by the resolver when the listening request arrives, so the test must wait for that
  // request before it answers.
  let answer = (_: Response) => {};
  service.answers[LISTEN] = () =>
    new Promise((resolve) => {
      answer = resolve;
    });
  fakeMicrophone().grant();
  await openView(<Composer />, { user: {} });
  await button("Dictate").click();
  await button("Send dictation").click();
  await vi.waitFor(() => expect(service.asked()).toContain(LISTEN));
  const elsewhere = page.getByRole("textbox", { name: "Elsewhere" });
  // The focus moves while the transcript is pending. The words must still reach the composer and
  // be sent, but without pulling the focus back.
  await elsewhere.click();
  answer(Response.json(transcript("all")));
  await vi.waitFor(() => expect(sent).toHaveBeenCalledExactlyOnceWith("Hello all"));
  await expect.element(page.getByText("Not dictating")).toBeVisible();
  await expect.element(elsewhere).toHaveFocus();
});

test("what is typed while somebody speaks stands in the composer, and Escape ends only the dictation", async () => {
  fakeMicrophone().grant();
  await openView(<Composer />, { user: {} });
  await button("Dictate").click();
  await expect.element(button("Stop dictation")).toBeEnabled();
  // The Dictate button hands the focus to the field, so the exclamation mark lands there. Escape
  // must then stop at the strip and not reach the handler that cancels an edit.
  await userEvent.keyboard("!{Escape}");
  await expect.element(page.getByText("Not dictating")).toBeVisible();
  await expect.element(input).toHaveTextContent("!");
  expect(cancelEdit).not.toHaveBeenCalled();
});

test("a microphone that is granted after Escape doesn't stay open", async () => {
  const { grant, stream } = fakeMicrophone();
  await openView(<Composer />, { user: {} });
  await button("Dictate").click();
  // Only visible, not enabled, since the microphone has not been granted yet.
  await expect.element(button("Stop dictation")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByText("Not dictating")).toBeVisible();
  // The stream arrives when nobody wants it any more, so its track has to be ended, and no token
  // or transcript may be asked for.
  grant();
  await vi.waitFor(() => expect(stream.getTracks().map(({ readyState }) => readyState)).toEqual(["ended"]));
  expect(service.asked()).toEqual([]);
});

test("what comes after its composer has gone reaches nobody", async () => {
  let answer = (_: Response) => {};
  service.answers[LISTEN] = () =>
    new Promise((resolve) => {
      answer = resolve;
    });
  fakeMicrophone().grant();
  const { rerender } = await openView(<Composer />, { user: {} });
  await button("Dictate").click();
  await button("Send dictation").click();
  await vi.waitFor(() => expect(service.asked()).toContain(LISTEN));
  await rerender(<p>Elsewhere</p>);
  answer(Response.json(transcript("late")));
  // That nothing happens can't be polled for, so the late answer gets a moment to do harm first.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(sent).not.toHaveBeenCalled();
});

test("whoever spoke in vain is told so", async () => {
  // A 400 is not tried again, as the table below shows, so the message comes without a retry.
  service.answers[LISTEN] = () => refuse(400);
  fakeMicrophone().grant();
  await openView(<Composer />, { user: {} });
  await button("Dictate").click();
  await button("Stop dictation").click();
  await expect.element(page.getByText("Transcription failed. Please try again.")).toBeVisible();
});

// Each row holds status, Retry-After, attempt and the bounds of the delay in milliseconds. Two
// seconds after a 429 are kept exactly, while thirty mean giving up. Without a usable header a 503
// waits about 1000 at the first attempt and 3000 at the second, give or take a fifth.
test.each([
  [429, "2", 1, 2000, 2000],
  [429, "30", 1, null, null],
  [400, "2", 1, null, null],
  [503, "", 1, 800, 1200],
  [503, "tomorrow", 2, 2400, 3600],
])(
  "after %i with Retry-After “%s” attempt %i waits as long as it should",
  (status, after, attempt, least, most) => {
    const response = new Response(null, { status, headers: { "retry-after": after } });
    const delay = dictationRetryDelay(new DictationRequestError("", response), attempt);
    if (least === null) expect(delay).toBeNull();
    else expect(delay).toSatisfy((ms: number) => ms >= least && ms <= (most ?? 0));
  },
);

test("a lost network is worth another try, a broken answer isn't", () => {
  // A TypeError is what fetch rejects with when the network fails, so it counts as lost, like a
  // timeout. The plain Error stands for all else.
  const isRetried = [new TypeError("Failed to fetch"), new RequestTimeoutError(), new Error("?")].map(
    (error) => dictationRetryDelay(error, 1) !== null,
  );
  expect(isRetried).toEqual([true, true, false]);
});
