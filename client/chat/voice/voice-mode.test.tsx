/*
 * Plays whole voice talks in a browser page with a fake peer connection, a fake microphone and a
 * faked service. `startTalking` opens the composer, presses the button and returns the peer,
 * through which a test then tells events. Results are looked for in three places: the page, `post`
 * for what reached the chat, and `peer.sent` for what went back to the voice service. The peer
 * class and `post` are shared by all tests, so `beforeEach` resets them before a composer is
 * opened.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { VOICE_TOOLS } from "@/shared/voice/voice-tools";
import { RealtimeVoiceTranscript } from "./realtime-voice-transcript";
import { VoiceModeButton } from "./voice-mode-button";
import { useVoiceMode } from "./voice-mode-context";
import { VoiceModeProvider } from "./voice-mode-provider";

const CALL = "POST /ai_resources/openai/realtime/calls";
/**
 * Takes the place of the chat: it accepts messages unless a test makes it resolve to false.
 */
const post = vi.fn<(message: string) => Promise<boolean>>();
const button = (name: string) => page.getByRole("button", { name, exact: true });
/**
 * A locator searches the page anew on each use, so it can be defined before any transcript exists.
 */
const said = page.getByRole("log", { name: "Voice transcript" }).getByRole("paragraph");

/** The voice service's end of the call. */
class FakePeer extends EventTarget {
  /**
   * The session creates the peer itself, so the constructor leaves it here for the tests to find.
   */
  static last: FakePeer | undefined;
  readonly sent: Record<string, unknown>[] = [];
  readonly channel = {
    readyState: "connecting",
    // The session must put its own handlers over these two; the fake calls them directly and sends
    // out no events for the channel.
    onopen: () => {},
    onmessage: (_: { data: string }) => {},
    send: (data: string) => void this.sent.push(JSON.parse(data)),
    close() {},
  };
  /**
   * Complete from the start, so code that waits for candidates has nothing to wait for.
   */
  readonly iceGatheringState = "complete";
  readonly localDescription = { sdp: "offer" };
  connectionState = "new";
  onconnectionstatechange = () => {};
  addTrack() {}
  /**
   * The same object each time, so the test and the session share one channel.
   */
  createDataChannel = () => this.channel;
  async createOffer() {}
  async setLocalDescription() {}
  /**
   * This is the moment the call opens. The answer has to be the one the faked service gave, and
   * `readyState` changes before `onopen` runs, so that a handler which sends at once finds the
   * channel open.
   */
  async setRemoteDescription({ sdp }: { sdp: string }) {
    expect(sdp).toBe("answer");
    this.channel.readyState = "open";
    this.channel.onopen();
  }
  /**
   * Only the state changes, and no handler is told. A test that wants a lost connection noticed
   * calls `onconnectionstatechange` itself.
   */
  close() {
    this.connectionState = "closed";
  }

  constructor() {
    super();
    FakePeer.last = this;
  }

  /**
   * Delivers the events synchronously and in the order given, each as JSON text, the form in which
   * a data channel carries them.
   */
  tell(...events: object[]) {
    for (const event of events) this.channel.onmessage({ data: JSON.stringify(event) });
  }
}

/**
 * Lets a test choose when permission is given. The tracks come from an audio context and are real,
 * so their `readyState` turns to `ended` once somebody stops them.
 */
function fakeMicrophone() {
  const audio = new AudioContext();
  onTestFinished(() => void audio.close());
  const { stream } = audio.createMediaStreamDestination();
  // A promise runs its executor at once, so this is already replaced when the function returns.
  // Granting before anybody asks works too, because a resolved promise keeps its value.
  let grant = () => {};
  vi.spyOn(navigator.mediaDevices, "getUserMedia").mockReturnValue(
    new Promise((resolve) => {
      grant = () => resolve(stream);
    }),
  );
  return { grant: () => grant(), states: () => stream.getTracks().map(({ readyState }) => readyState) };
}

/**
 * `hasText` and `isLoading` are the two conditions that bring up the send button outside a talk.
 */
function Composer({ chatId = "chat_1", hasText = false, isLoading = false }) {
  return (
    <VoiceModeProvider
      enabled
      chatId={chatId}
      readChat={() => undefined}
      canvasId="memo_1"
      isLoading={isLoading}
      showSendButton={hasText}
      onSendChatMessage={post}
    >
      <Transcript />
      <VoiceModeButton canChat fallback={<button type="button">Send</button>} />
    </VoiceModeProvider>
  );
}

/**
 * A component of its own, because the context can only be read beneath the provider that
 * `Composer` renders.
 */
function Transcript() {
  const { shouldShowRealtimeTranscript, transcriptEntries } = useVoiceMode();
  return shouldShowRealtimeTranscript && <RealtimeVoiceTranscript entries={transcriptEntries} />;
}

let service: ReturnType<typeof fakeService>;
beforeEach(() => {
  FakePeer.last = undefined;
  // The reset drops the calls and answers of the test before, so the default has to be set again
  // after it.
  post.mockReset().mockResolvedValue(true);
  vi.stubGlobal("RTCPeerConnection", FakePeer);
  // The text must equal what `setRemoteDescription` expects, or no call gets through.
  service = fakeService({ [CALL]: { data: { sdp: "answer" } } });
});

/**
 * Permission is given before the button is pressed, so the start runs through without a stop. The
 * peer is read only after the end button has appeared, since it doesn't exist until the session
 * has made it.
 */
async function startTalking() {
  const microphone = fakeMicrophone();
  microphone.grant();
  const view = await openView(<Composer />, { user: {} });
  await button("Talk to Korvel").click();
  await expect.element(button("End voice mode")).toBeVisible();
  const peer = FakePeer.last;
  if (!peer) throw new Error("Nobody was called");
  return { ...view, microphone, peer };
}

test("what is said stands in the order of the talk, until it ends", async () => {
  const { peer, microphone } = await startTalking();
  // These events carry no ids, so `response.created` alone parts one answer from the next. The two
  // deltas join to "Hello!", and the second call begins a new entry instead of adding to the
  // first.
  const answer = (text: string) => [
    { type: "response.created" },
    { type: "response.output_audio_transcript.delta", delta: text },
    { type: "response.output_audio_transcript.delta", delta: "!" },
  ];
  const heard = (item_id: string, delta: string) => ({
    type: "conversation.item.input_audio_transcription.delta",
    item_id,
    delta,
  });
  peer.tell(...answer("Hello"), ...answer("Who is there"));
  peer.tell({ type: "input_audio_buffer.committed", item_id: "a" }, heard("a", "It"), heard("a", " is me"));
  // This answer arrives before turn "b" is committed. As "b" names "a" as the item before it, it
  // must be put between "a" and "c", not at the end.
  peer.tell({ type: "response.output_audio_transcript.done", item_id: "c", transcript: "Good" });
  peer.tell({ type: "input_audio_buffer.committed", item_id: "b", previous_item_id: "a" }, heard("b", "Ana"));
  await vi.waitFor(() =>
    expect(said.elements().map(({ textContent }) => textContent)).toEqual([
      "Korvel: Hello!",
      "Korvel: Who is there!",
      "You: It is me",
      "You: Ana",
      "Korvel: Good",
    ]),
  );
  await button("End voice mode").click();
  await expect.element(button("Talk to Korvel")).toBeVisible();
  expect(said.elements()).toEqual([]);
  // Ending a talk has to release both: the connection is closed and the microphone's track is
  // stopped.
  expect([peer.connectionState, ...microphone.states()]).toEqual(["closed", "ended"]);
});

test("a message that is announced twice goes out once, and an empty one not at all", async () => {
  const { peer } = await startTalking();
  const { name } = VOICE_TOOLS.sendMessage;
  // Tells one call in three steps: the item with empty arguments, the finished arguments, then the
  // whole item. The middle event has no name, so only `call_id` links it to its tool, and the
  // arguments come twice.
  const call = (call_id: string, message: string) => {
    const input = JSON.stringify({ message });
    const item = { type: "function_call", call_id, name };
    peer.tell(
      { type: "response.output_item.added", item: { ...item, arguments: "" } },
      { type: "response.function_call_arguments.done", call_id, arguments: input },
      { type: "response.output_item.done", item: { ...item, arguments: input } },
    );
  };
  // Picks the results of tool calls out of all that was sent. Messages such as `response.create`
  // have no item, and each output is itself JSON text inside the message.
  const outputs = () =>
    peer.sent.flatMap(({ item }) => (item ? [JSON.parse((item as { output: string }).output)] : []));
  call("1", " Add a line ");
  await vi.waitFor(() => expect(outputs()).toMatchObject([{ status: "sent" }]));
  // The result has to go out before the request for a new response, so that the response can take
  // it into account.
  expect(peer.sent.map(({ type }) => type)).toEqual(["conversation.item.create", "response.create"]);
  post.mockResolvedValue(false);
  call("2", "And another");
  await vi.waitFor(() => expect(outputs()[1]).toMatchObject({ status: "rejected" }));
  call("3", "   ");
  await vi.waitFor(() => expect(outputs()[2]).toEqual({ status: "error", message: "Missing message" }));
  // Two calls for three announcements: the first message arrives trimmed and once, the refused one
  // was still offered, and the blank one never reached the chat.
  expect(post.mock.calls).toEqual([["Add a line"], ["And another"]]);
});

test("a message whose tool is named only at its end goes out too", async () => {
  const { peer } = await startTalking();
  const input = JSON.stringify({ message: "Add a line" });
  peer.tell({ type: "response.function_call_arguments.done", call_id: "1", arguments: input });
  // Lets the event loop turn once, so the arguments without a tool name are dealt with before the
  // item that names the tool arrives.
  await new Promise((resolve) => setTimeout(resolve));
  const item = { type: "function_call", call_id: "1", name: VOICE_TOOLS.sendMessage.name, arguments: input };
  peer.tell({ type: "response.output_item.done", item });
  await vi.waitFor(() => expect(post.mock.calls).toEqual([["Add a line"]]));
});

test("what the voice service tells wrongly changes nothing, and its errors are shown", async () => {
  const { peer } = await startTalking();
  // Broken JSON comes first, then a delta that is a number, an event of another type and a tool
  // nobody offers. None of them may add a line, get a reply or end the talk.
  peer.channel.onmessage({ data: "{" });
  const item = { type: "function_call", call_id: "1", name: "delete_everything", arguments: "{}" };
  peer.tell({ type: "response.output_audio_transcript.delta", delta: 1 }, { type: "rate_limits.updated" });
  peer.tell({ type: "response.output_item.done", item }, { type: "error", error: { message: "Too loud" } });
  await expect.element(page.getByText("Too loud")).toBeVisible();
  await expect.element(button("End voice mode")).toBeVisible();
  expect([...said.elements(), ...peer.sent]).toEqual([]);
});

test("a microphone that is granted after the composer has gone doesn't stay open", async () => {
  const { grant, states } = fakeMicrophone();
  const { rerender } = await openView(<Composer />, { user: {} });
  await button("Talk to Korvel").click();
  await rerender(<p>Elsewhere</p>);
  // Permission comes only now, after the composer has left the page. The session must stop the
  // track that it receives late, and must not go on to call the voice service.
  grant();
  await vi.waitFor(() => expect(states()).toEqual(["ended"]));
  expect(service.asked()).toEqual([]);
});

test("a talk ends with its chat, and when the connection is lost", async () => {
  const { peer, rerender } = await startTalking();
  await rerender(<Composer chatId="chat_2" />);
  // Pressing again makes a second peer, while `peer` is still the first. The fake microphone hands
  // out the same granted promise for both talks.
  await button("Talk to Korvel").click();
  await expect.element(button("End voice mode")).toBeVisible();
  expect(peer.connectionState).toBe("closed");
  if (!FakePeer.last) throw new Error("Nobody was called");
  // The handler gets no event, so the state has to be set on the peer before it is called.
  FakePeer.last.connectionState = "failed";
  FakePeer.last.onconnectionstatechange();
  await expect.element(button("Talk to Korvel")).toBeVisible();
});

test("who can't be connected is told so", async () => {
  // The microphone is granted, so the call to the voice service is the only step that fails.
  service.answers[CALL] = () => refuse(503);
  fakeMicrophone().grant();
  await openView(<Composer />, { user: {} });
  await button("Talk to Korvel").click();
  await expect.element(page.getByText("Failed to start Realtime voice chat")).toBeVisible();
  await expect.element(button("Talk to Korvel")).toBeEnabled();
});

test("there is a send button while there is something to send or to wait for, but not during a talk", async () => {
  const { rerender } = await openView(<Composer hasText />, { user: {} });
  await expect.element(button("Send")).toBeVisible();
  await rerender(<Composer isLoading />);
  await expect.element(button("Send")).toBeVisible();
  await rerender(<Composer />);
  // The talk has to begin while the composer is empty and idle, as the voice button is offered
  // only then. Afterwards both conditions for the send button are set at once, and the running
  // talk must outweigh them.
  fakeMicrophone().grant();
  await button("Talk to Korvel").click();
  await rerender(<Composer hasText isLoading />);
  await expect.element(button("End voice mode")).toBeVisible();
});
