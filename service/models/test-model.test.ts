/*
 * Sends real requests with `testModel` to one model server started for the whole file, and checks
 * the address functions on their own without it. The first test reads the server's requests from
 * the start of the list, so no test that sends any may come before it.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { ModelApi } from "@/api/types";
import type { ModelConnection } from "./model-connection";
import { type ModelReply, type ModelServer, startModelServer } from "./model-server";
import { agentPlatformBase, agentPlatformPlace, requestBase } from "./request-address";
import { testModel } from "./test-model";

let server: ModelServer;
beforeAll(async () => {
  server = await startModelServer();
});
afterAll(() => server.stop());

const KEY = "sk-very-secret";
/**
 * A function, because `server` has an address only once `beforeAll` has run.
 */
const connection = (api: ModelApi, baseUrl = `${server.address}/v1`): ModelConnection => ({
  api,
  baseUrl,
  modelId: "trial",
  credentials: { kind: "api_key", apiKey: KEY },
  maxOutputTokens: null,
});

test("a model that answers passes, in each interface at its own address and with its own kind of key", async () => {
  await testModel(connection("openai_chat_completions", `${server.address}/v1?api-version=3`));
  // Typed without a version: `requestBase` adds "/v1" and the package "/messages".
  await testModel(connection("anthropic_messages", server.address));
  const [openAi, anthropic] = server.requests;
  expect([openAi?.path, openAi?.headers.authorization]).toEqual([
    "/v1/chat/completions?api-version=3",
    `Bearer ${KEY}`,
  ]);
  expect([anthropic?.path, anthropic?.headers["x-api-key"]]).toEqual(["/v1/messages", KEY]);
});

// The first pattern ends in "…$": the key is replaced by that sign, and no full stop follows it.
// The redirect must be reported, not followed.
test.each<[string, ModelReply | string, RegExp]>([
  ["a refused key", { status: 401, message: `Wrong key ${KEY}` }, /refused the key \(401\): Wrong key …$/],
  ["an unknown model", { status: 404, message: "No model trial" }, /doesn't know this model.*No model trial/],
  ["a redirect", { status: 307, headers: { location: "http://elsewhere.example" } }, /leads on to another/],
  ["a broken answer", { parts: [{ cut: true }] }, /broke off/],
])("the reason for %s is told, without the key", async (_, reply, words) => {
  // Taken by the one request that `testModel` sends, so nothing is left over for the next row.
  server.queue(reply);
  await expect(testModel(connection("openai_chat_completions"))).rejects.toThrow(words);
});

test("an address at which nobody answers is told as such", async () => {
  // Counts on nothing listening on port 1, so that the connection is refused.
  const nobody = testModel(connection("anthropic_messages", "http://127.0.0.1:1"));
  await expect(nobody).rejects.toThrow("Nobody answers at the model's address.");
});

// Only the Anthropic and Google rows without a version gain one; "/team" stays as it is, since
// `VERSIONS` has none for OpenAI's interfaces.
test.each<[ModelApi, string, string]>([
  ["openai_responses", "https://ai.example/v1/responses/", "https://ai.example/v1"],
  ["openai_chat_completions", "https://ai.example/team/chat/completions", "https://ai.example/team"],
  ["openai_chat_completions", "http://localhost:11434/v1", "http://localhost:11434/v1"],
  ["anthropic_messages", "https://ai.example", "https://ai.example/v1"],
  ["anthropic_messages", "https://ai.example/v1/messages", "https://ai.example/v1"],
  ["google_genai", "https://ai.example/gemini/", "https://ai.example/gemini/v1beta"],
])("%s at %s is asked at %s", (api, typed, base) => {
  expect(requestBase(api, typed)).toBe(base);
});

test("an Agent Platform address leads to the part of the project that speaks the interface", () => {
  const root = "https://aiplatform.googleapis.com/v1/projects/acme/locations/global";
  const baseOf = (api: ModelApi, typed: string) => {
    const place = agentPlatformPlace(typed);
    return place && agentPlatformBase(api, place);
  };
  expect(agentPlatformPlace(root)).toMatchObject({ projectId: "acme", location: "global" });
  expect(baseOf("google_genai", `${root}/`)).toBe(`${root}/publishers/google`);
  // With nothing below the location the default endpoint is taken; a named one, as in the next
  // case, is kept without its route.
  expect(baseOf("openai_chat_completions", root)).toBe(`${root}/endpoints/openapi`);
  expect(baseOf("openai_chat_completions", `${root}/endpoints/12/chat/completions`)).toBe(
    `${root}/endpoints/12`,
  );
  expect(agentPlatformPlace("https://ai.example/v1")).toBeUndefined();
});
