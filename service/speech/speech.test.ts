/*
 * Tries whole recordings over HTTP, the word listener by itself, and the request for a provider's
 * grant against a small local server. The HTTP tests share one service, whose clock reads a
 * variable here, so that a grant can run out without waiting. Moving that clock also affects the
 * tests after it, which is why each request takes a fresh grant unless it is given another token.
 */
import { readFileSync } from "node:fs";
import { createServer } from "node:http";
import { afterAll, beforeAll, expect, onTestFinished, test } from "vitest";
import { createClock } from "@/shared/clock";
import { close, listen } from "../gateway/listen";
import { startTestService, type TestService } from "../testing";
import { createListener } from "./listener";
import { askProviderForGrant } from "./provider-grant";
import { sayWords } from "./spoken-words";

/** Recorded by a browser, as people dictate. */
const RECORDING = readFileSync(new URL("what-is-it-doing.webm", import.meta.url));
const RATE = 16_000;

let now = Date.parse("2027-01-01T12:00:00Z");
let service: TestService;
beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => now) });
});
afterAll(() => service.stop());

async function grant() {
  const { data } = await service.as("user_ben").POST("/ai_resources/deepgram/temporary_tokens");
  if (!data) throw new Error("No grant");
  return data.data;
}

/**
 * A refused recording has no results, so its text is undefined; a transcript has no err_msg.
 */
async function transcribe(body: Uint8Array, { token = "", query = "" } = {}) {
  const { access_token, base_url } = await grant();
  const answer = await fetch(`${base_url}/v1/listen?${query}`, {
    method: "POST",
    headers: { authorization: `Bearer ${token || access_token}`, "content-type": "audio/webm" },
    body: new Uint8Array(body),
  });
  const { results, err_msg } = await answer.json();
  return { status: answer.status, text: results?.channels[0].alternatives[0].transcript, err_msg };
}

test("a dictation is written down word by word", async () => {
  expect(await transcribe(RECORDING)).toMatchObject({ status: 200, text: "What is it doing." });
});

test("plain samples are understood at any rate, and silence is no word", async () => {
  const samples = Int16Array.from(sayWords(["yes", "yes", "no"], 44_100), (sample) => sample * 32_767);
  const query = "encoding=linear16&sample_rate=44100&channels=1";
  expect((await transcribe(new Uint8Array(samples.buffer), { query })).text).toBe("Yes yes no.");
  // 80,000 zero bytes are 40,000 samples, about 0.9 seconds of silence.
  expect((await transcribe(new Uint8Array(80_000), { query })).text).toBe("");
});

test("the language is told by the pitch", async () => {
  const speak = (pitch: number, seconds: number) =>
    Array.from(
      { length: RATE * seconds },
      (_, index) => Math.sin((2 * Math.PI * pitch * index) / RATE) * 9000,
    );
  const languageOf = async (...sound: number[]) => {
    const { access_token, base_url } = await grant();
    const answer = await fetch(`${base_url}/v1/listen?encoding=linear16&sample_rate=${RATE}`, {
      method: "POST",
      headers: { authorization: `Bearer ${access_token}` },
      body: new Uint8Array(Int16Array.from(sound).buffer),
    });
    const { detected_language, language_confidence } = (await answer.json()).results.channels[0];
    return [detected_language, language_confidence];
  };
  // 225 Hz lies between two of the German pitches, 200 and 250. Neither holds 0.6 of the sound
  // alone, but the shares are added up, and together they do. A share of 1 is told as 0.99.
  expect(await languageOf(...speak(225, 1))).toEqual(["de", 0.99]);
  expect(await languageOf(...speak(500, 1))).toEqual(["en", 0.99]);
  // Three seconds are 150 frames and two are 100, so German has 150 / 250 = 0.6.
  expect(await languageOf(...speak(310, 3), ...speak(700, 2))).toEqual(["de", 0.6]);
  // A pitch of 0 gives nothing but zeros; silent frames count for no language.
  expect(await languageOf(...speak(0, 1))).toEqual([undefined, undefined]);
});

test("what isn't a recording or comes without a grant is refused", async () => {
  // Without an encoding in the query the bytes are read as a browser's recording, and no Opus
  // track is found in them.
  expect(await transcribe(Buffer.from("no sound"))).toMatchObject({ status: 400 });
  // The rate is below the lowest one allowed, 8000, so this is refused before any sample is read.
  expect(await transcribe(RECORDING, { query: "encoding=linear16&sample_rate=1" })).toMatchObject({
    status: 400,
  });
  expect(await transcribe(RECORDING, { token: "user_ben.9999999999999.x" })).toMatchObject({ status: 401 });
  const { access_token: token } = await grant();
  // A grant lasts one minute, so one second more ends it.
  now += 61_000;
  expect(await transcribe(RECORDING, { token })).toMatchObject({ status: 401 });
  expect((await service.client().POST("/ai_resources/deepgram/temporary_tokens")).response.status).toBe(401);
});

test("words are the same however the sound is cut, and other sound reads as a text", () => {
  // Loud enough to be no silence, but without a pitch that stands out, so it counts as talk. Two
  // seconds at 0.4 each give the five words after "stop please".
  const noise = Float32Array.from({ length: RATE * 2 }, (_, index) => Math.sin(index * index) / 3);
  const sound = new Float32Array([...sayWords(["stop", "please"], RATE), ...noise]);
  const listenIn = (length: number) => {
    const listener = createListener(RATE);
    const words = [];
    for (let from = 0; from < sound.length; from += length) {
      words.push(...listener.hear(sound.subarray(from, from + length)));
    }
    return [...words, ...listener.finish()].map(({ word }) => word).join(" ");
  };
  expect(listenIn(sound.length)).toBe("stop please the importer is ready for");
  // A frame has 320 samples here. Pieces of 333 are out of step with it, so a frame begun in one
  // piece has to be completed by the next.
  expect(listenIn(333)).toBe(listenIn(sound.length));
});

test("the provider's grant is passed on without the key, and so is when to try again", async () => {
  // Each request takes the next answer, so the order of the three calls below matters.
  const answers = [
    () => Response.json({ access_token: "short", expires_in: 30 }),
    () => new Response("Slow down", { status: 429, headers: { "retry-after": "2" } }),
    () => new Response("Who are you?", { status: 401 }),
  ];
  const keys: unknown[] = [];
  const provider = createServer(async (request, response) => {
    keys.push(request.headers.authorization);
    const answer = answers.shift()?.() ?? new Response(null, { status: 500 });
    response.writeHead(answer.status, Object.fromEntries(answer.headers)).end(await answer.text());
  });
  const address = `http://127.0.0.1:${await listen(provider, 0)}`;
  onTestFinished(() => close(provider));
  // Only the second address leads to the server above, which shows that the wish for the EU is
  // followed.
  const addresses = { base_url: "http://127.0.0.1:1", eu_base_url: address };
  const ask = () => askProviderForGrant({ key: "secret", isInEu: true, addresses });
  // The provider's expires_in is dropped, and the addresses that were asked come back with the
  // token.
  expect(await ask()).toEqual({ access_token: "short", ...addresses });
  expect(keys).toEqual(["Token secret"]);
  await expect(ask()).rejects.toMatchObject({ status: 429, extras: { retryAfter: "2" } });
  // 401 isn't among the answers worth another try, so it becomes 403, while the 429 before it kept
  // its status.
  await expect(ask()).rejects.toMatchObject({ status: 403 });
});
