/*
 * Checks spoken conversations at three depths: whole calls over WebRTC against a started test
 * service, a Talk fed with sound directly, and relayCall against a small HTTP server that plays
 * the provider. For a call, callAs negotiates the connection and say sends synthetic words as PCMU
 * packets; what comes back is gathered as events from the data channel and as words from the
 * sound. One service serves the whole run, while each peer is closed with its own test.
 */
import { createServer } from "node:http";
import { text } from "node:stream/consumers";
import { setTimeout as wait } from "node:timers/promises";
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from "vitest";
import { MediaStreamTrack, RTCPeerConnection, RTCRtpCodecParameters, RtpHeader, RtpPacket } from "werift";
import { VOICE_TOOLS } from "@/shared/voice/voice-tools";
import { close, listen } from "../gateway/listen";
import { LAUNCH_PLAN } from "../seeds/library";
import { createListener } from "../speech/listener";
import { sayWords } from "../speech/spoken-words";
import { startTestService, type TestService } from "../testing";
import { relayCall } from "./relay-call";
import { Talk } from "./talk";
import { readTelephoneSound, TELEPHONE_RATE, writeTelephoneSound } from "./telephone-sound";

/**
 * 8000 / 50 = 160 samples, which is 20 ms of sound and, at one byte a sample, 160 bytes of
 * payload.
 */
const PACKET_SAMPLES = TELEPHONE_RATE / 50;

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/** A page that calls, with what it is told. */
async function callAs(personId: string, chatId: string) {
  const peer = new RTCPeerConnection({
    iceServers: [],
    codecs: {
      audio: [
        new RTCRtpCodecParameters({ mimeType: "audio/PCMU", clockRate: TELEPHONE_RATE, payloadType: 0 }),
      ],
    },
  });
  // Registered before anything can fail, so that a call that never comes about is closed too.
  onTestFinished(() => peer.close());
  const microphone = new MediaStreamTrack({ kind: "audio" });
  peer.addTransceiver(microphone, { direction: "sendrecv" });
  const events: Record<string, unknown>[] = [];
  // The channel has to exist before the offer is made, or the offer wouldn't mention it.
  const channel = peer.createDataChannel("oai-events");
  channel.onMessage.subscribe((data) => events.push(JSON.parse(String(data))));
  // One listener takes the packets of the whole call, as a word spreads over several of them.
  const heard = createListener(TELEPHONE_RATE);
  const words: string[] = [];
  peer.onTrack.subscribe((track) => {
    track.onReceiveRtp.subscribe(({ payload }) => {
      words.push(...heard.hear(readTelephoneSound(payload)).map(({ word }) => word));
    });
  });
  // The SDP can be read only once the offer is set as the local description. The channel opens
  // only after the answer is set as the remote one.
  await peer.setLocalDescription(await peer.createOffer());
  const sdp = peer.localDescription?.sdp ?? "";
  const { data } = await service.as(personId).POST("/ai_resources/openai/realtime/calls", {
    body: { chat_id: chatId, sdp },
  });
  const answer = data?.data.sdp ?? "";
  // The service's machine may stand in a café.
  expect(new Set(answer.match(/(?<= )\S+(?= \d+ typ host)/g))).toEqual(new Set(["127.0.0.1"]));
  await peer.setRemoteDescription({ type: "answer", sdp: answer });
  await vi.waitFor(() => expect(channel.readyState).toBe("open"));
  return { peer, microphone, channel, events, words };
}

/** Faster than anybody speaks, but not all at once: packets would get lost. */
async function say(microphone: MediaStreamTrack, text: string) {
  const sound = sayWords(text.split(" "), TELEPHONE_RATE);
  // RTP counts packets in the sequence number but samples in the timestamp: the third packet has
  // number 2 and timestamp 320. The last one may be shorter than the others.
  for (let from = 0, packet = 0; from < sound.length; from += PACKET_SAMPLES, packet++) {
    const header = new RtpHeader({ sequenceNumber: packet, timestamp: from, payloadType: 0 });
    const payload = writeTelephoneSound(sound.subarray(from, from + PACKET_SAMPLES));
    microphone.writeRtp(new RtpPacket(header, payload));
    // Ten packets hold 200 ms of sound, so a pause of 5 ms after them sends up to forty times
    // faster than speech.
    if (packet % 10 === 0) await wait(5);
  }
}

/**
 * The output is JSON within JSON: the item carries it as a string, so it is encoded twice.
 */
const answerTo = (call_id: unknown, output: object) =>
  JSON.stringify({
    type: "conversation.item.create",
    item: { type: "function_call_output", call_id, output: JSON.stringify(output) },
  });
const GO_ON = JSON.stringify({ type: "response.create" });

/**
 * Doesn't throw when no chat was made: the id is then empty, and the failure shows where the id is
 * used.
 */
async function newChat(personId: string, is_shared = false) {
  const body = { canvas_id: LAUNCH_PLAN, is_shared };
  return (await service.as(personId).POST("/chats", { body })).data?.data.id ?? "";
}

test("whoever asks what it is doing hears how the chat stands", async () => {
  const { microphone, channel, events, words } = await callAs("user_ana", await newChat("user_ana"));
  // The underscores are no words: the transcript expected below has no trace of them.
  await say(microphone, "_ what is it doing _ _ _ _");
  // Events arrive some time after the sound, so the test waits until this one is the last.
  await vi.waitFor(() => expect(events.at(-1)?.type).toBe("response.output_item.done"));
  expect(events).toContainEqual(expect.objectContaining({ transcript: "What is it doing." }));
  expect(events.at(-1)).toMatchObject({ item: { name: VOICE_TOOLS.chatStatus.name } });
  // The answer must bear the id of this call; one with another id changes nothing, as a test below
  // shows.
  const call = events.find(({ type }) => type === "response.function_call_arguments.done");
  channel.send(answerTo(call?.call_id, { spoken_summary: "Korvel is doing it." }));
  channel.send(GO_ON);
  // The listener gives single words in small letters, while the transcript keeps the sentence as
  // it was sent.
  await vi.waitFor(() => expect(words).toEqual(["korvel", "is", "doing", "it"]));
  expect(events.at(-1)).toMatchObject({ transcript: "Korvel is doing it." });
});

test("only who may write in a chat talks about it, and only with an offer", async () => {
  const call = async (personId: string, chat_id: string, sdp: string) =>
    (await service.as(personId).POST("/ai_resources/openai/realtime/calls", { body: { chat_id, sdp } }))
      .response.status;
  const own = await newChat("user_ana");
  // This offer is unfit too, yet the answer is 403: who may call is decided before the offer is
  // looked at. The same holds for the 404 below.
  expect(await call("user_ben", own, "v=0")).toBe(403);
  expect(await call("user_ana", "chat_none", "v=0")).toBe(404);
  // One character more than 100 × 1,024 = 102,400.
  expect(await call("user_ana", own, "a".repeat(102_401))).toBe(413);
  expect(await call("user_ana", own, "v=0")).toBe(422);
  // It has lines for media and a candidate, but broken ones: they must end in a refusal as well,
  // not in a failure of the service.
  expect(await call("user_ana", own, "Hello\r\nm=audio 9 x\r\na=candidate:1")).toBe(422);
});

/** A talk without a call. */
function startTalk() {
  const events: Record<string, unknown>[] = [];
  const talk = new Talk((event) => events.push({ ...event }));
  const hear = (text: string) => talk.hear(sayWords(`${text} _ _ _`.split(" "), TELEPHONE_RATE));
  const lastCall = () => events.findLast(({ type }) => type === "response.function_call_arguments.done");
  // Takes the next 160 samples from the talk, so asking also uses them up. Silence means that each
  // of them is zero.
  return { talk, events, hear, lastCall, isSilent: () => talk.speak(PACKET_SAMPLES).every((each) => !each) };
}

test("what is no question goes into the chat as it was said", () => {
  const { hear, events, lastCall } = startTalk();
  hear("please add a line");
  expect(events.at(-1)).toMatchObject({ item: { name: VOICE_TOOLS.sendMessage.name } });
  // Compared as a string: the sentence gets its capital and full stop, and the arguments hold
  // nothing but the message.
  expect(lastCall()?.arguments).toBe(JSON.stringify({ message: "Please add a line." }));
});

test("an event that doesn't fit changes nothing, and who is interrupted falls silent", () => {
  const { talk, hear, events, lastCall, isSilent } = startTalk();
  hear("what is it doing");
  const told = events.length;
  const id = lastCall()?.call_id;
  // In turn: no JSON, JSON that is no event, an id that no call had, and the right id with a
  // summary that is no text.
  const unfit = [
    "{",
    "[]",
    answerTo("call_other", { spoken_summary: "Yes" }),
    answerTo(id, { spoken_summary: 1 }),
  ];
  // The request to go on comes last: had one of the outputs been taken, the talk would speak now.
  for (const data of [...unfit, GO_ON]) talk.handle(data);
  expect(isSilent()).toBe(true);
  expect(events).toHaveLength(told);

  hear("what is it doing");
  // The second question made a call of its own, and lastCall searches from the end, so this is the
  // new id.
  talk.handle(answerTo(lastCall()?.call_id, { spoken_summary: "We meet on Monday at noon" }));
  talk.handle(GO_ON);
  expect(isSilent()).toBe(false);
  // The reply has been played for one packet only, so the silence below comes from the
  // interruption and not from its end.
  hear("stop");
  expect(isSilent()).toBe(true);
});

test("the provider gets the offer with the tools, and the page never its key", async () => {
  // Used up in this order, one for each request; a request too many gets a 500.
  const answers = [
    () => new Response("v=0 answer", { status: 201 }),
    () => new Response("Slow down", { status: 429, headers: { "retry-after": "2" } }),
    () => new Response("The key sk-secret is wrong", { status: 401 }),
  ];
  const asked: { key?: string | undefined; body: string }[] = [];
  const provider = createServer(async (request, response) => {
    asked.push({ key: request.headers.authorization, body: await text(request) });
    const answer = answers.shift()?.() ?? new Response(null, { status: 500 });
    response.writeHead(answer.status, Object.fromEntries(answer.headers)).end(await answer.text());
  });
  // With port 0 the system picks a free one.
  const address = `http://127.0.0.1:${await listen(provider, 0)}`;
  onTestFinished(() => close(provider));
  const relay = () => relayCall({ key: "sk-secret", offer: "v=0 offer", address });
  expect(await relay()).toBe("v=0 answer");
  expect(asked[0]?.key).toBe("Bearer sk-secret");
  for (const part of ["v=0 offer", ...Object.values(VOICE_TOOLS).map(({ name }) => name)]) {
    expect(asked[0]?.body).toContain(part);
  }
  // The provider's wait is handed on, so that the caller knows when to try again.
  await expect(relay()).rejects.toMatchObject({ status: 429, extras: { retryAfter: "2" } });
  // A refused key is no fault of the caller's, hence 502 and not 401. The provider's own words
  // repeat the key, so they mustn't show up in the message.
  await expect(relay()).rejects.toMatchObject({
    status: 502,
    message: expect.not.stringContaining("secret"),
  });
});
