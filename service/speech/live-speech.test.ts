/*
 * Tries live listening over real WebSockets, against one service that all tests here share.
 * Connecting takes a fresh grant, opens a socket and gathers each message it gets; words are sent
 * as tones, and the answers are shortened to lines that are easy to compare. Because the service
 * is shared, an outage that one test switches on has to be switched off before the next one
 * connects.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import { startTestService, type TestService } from "../testing";
import { sayWords } from "./spoken-words";

const RATE = 16_000;
const PARAMETERS =
  "encoding=linear16&channels=1&interim_results=true&endpointing=500&utterance_end_ms=1000&language=en";

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

interface Message {
  type: string;
  is_final?: boolean;
  speech_final?: boolean;
  channel?: { alternatives?: { transcript: string; words: { start: number; end: number }[] }[] };
  last_word_end?: number;
}

async function connect({ query = `${PARAMETERS}&sample_rate=${RATE}`, token = "" } = {}) {
  const { data } = await service.as("user_ben").POST("/ai_resources/deepgram/temporary_tokens");
  const { access_token, base_url } = data?.data ?? { access_token: "", base_url: "" };
  const socket = new WebSocket(`${base_url.replace("http", "ws")}/v1/listen?${query}`, {
    headers: { authorization: `Bearer ${token || access_token}` },
  });
  const messages: Message[] = [];
  socket.on("message", (message) => messages.push(JSON.parse(String(message))));
  const closed = new Promise<number>((resolve) => socket.on("close", resolve));
  // A refused connection resolves with its error message instead of rejecting, so that tests can
  // look at the reason.
  const opened = new Promise<string>((resolve) => {
    socket.on("open", () => resolve("open"));
    socket.on("error", ({ message }) => resolve(message));
  });
  return { socket, messages, closed, opened: await opened };
}

/** In messages that end anywhere, even within a sample. */
function speak(socket: WebSocket, words: readonly string[]) {
  const samples = Int16Array.from(sayWords(words, RATE), (sample) => sample * 32_767);
  const bytes = new Uint8Array(samples.buffer);
  // 4001 is odd: the first message holds 2000 samples and half of the next one.
  for (let from = 0; from < bytes.length; from += 4001) socket.send(bytes.subarray(from, from + 4001));
}

/**
 * One bar marks words that won't change, two bars mark that the phrase is over as well.
 */
const told = ({ type, is_final, speech_final, channel, last_word_end }: Message) =>
  type === "Results"
    ? `${channel?.alternatives?.[0]?.transcript}${is_final ? " |" : ""}${speech_final ? "|" : ""}`
    : `${type} ${last_word_end?.toFixed(1) ?? ""}`.trim();

test("each word is told as soon as it is spoken, and a pause ends the phrase", async () => {
  const { socket, messages, closed } = await connect();
  speak(socket, ["we", "meet", "on", "", "", "", "monday"]);
  // The three empty words are 1.2 seconds of silence, enough for both the 500 ms and the 1000 ms
  // limit. The last frames of "monday" still wait for later ones to be compared with, so that word
  // comes only after Finalize.
  await vi.waitFor(() => expect(messages.map(told)).toHaveLength(5));
  socket.send(JSON.stringify({ type: "Finalize" }));
  socket.send(JSON.stringify({ type: "CloseStream" }));
  expect(await closed).toBe(1000);
  expect(messages.map(told)).toEqual([
    "We",
    "We meet",
    "We meet on",
    "We meet on. ||",
    "UtteranceEnd 1.2",
    "Monday. ||",
    "Metadata",
  ]);
});

test("who speaks without a pause sees the first words settled, each of them once", async () => {
  const { socket, messages, closed } = await connect();
  const words = Array.from({ length: 30 }, (_, index) => (index % 2 ? "yes" : "no"));
  speak(socket, words);
  socket.send(JSON.stringify({ type: "CloseStream" }));
  await closed;
  const settled = messages.filter(({ is_final }) => is_final).map(told);
  // Five seconds of a phrase stay open and each word takes 0.4, so thirteen words are settled,
  // then thirteen more, and the last four at the close.
  expect(settled.length).toBeGreaterThan(2);
  expect(settled.join(" ").replaceAll(/ \|+/g, "")).toBe(`No ${words.slice(1).join(" ")}.`);
});

test("the trial desk cuts off what listens, until it lets it again", async () => {
  const { closed } = await connect();
  service.trialDesk.change({ speech_outage: true });
  // 1006 is what a client reports when the connection drops without a closing frame.
  expect(await closed).toBe(1006);
  expect((await connect()).opened).toContain("socket hang up");
  service.trialDesk.change({ speech_outage: false });
  const { socket, opened } = await connect();
  expect(opened).toBe("open");
  socket.close();
});

test("nobody is listened to without a grant, or without saying how the sound is made", async () => {
  // The refusal is an HTTP answer to the upgrade, so its status shows up in the socket's error
  // message.
  expect((await connect({ token: "user_ben.9999999999999.x" })).opened).toContain("401");
  expect((await connect({ query: PARAMETERS })).opened).toContain("400");
});
