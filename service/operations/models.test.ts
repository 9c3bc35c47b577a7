/*
 * Checks how models are listed, switched, added, changed and removed, with a local model server in
 * the provider's place. Its queue decides how it answers a coming request, and its requests show
 * what was sent to it. The tests share both servers and build on one another's state: the first
 * two expect the settings the service starts with, and the third expects an organization that has
 * no model of its own yet.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { connectionOf } from "../models/model-connection";
import { type ModelServer, startModelServer } from "../models/model-server";
import { orgModels } from "../records/models";
import { startTestService, type TestService } from "../testing";

const KEY = "sk-of-northwind";
const MODELS = "/organization/llm-models";
const OWN_MODELS = "/organization/org-llm-models";
const OWN_MODEL = "/organization/org-llm-models/{model_id}";

let service: TestService;
let provider: ModelServer;
beforeAll(async () => {
  [service, provider] = await Promise.all([startTestService(), startModelServer()]);
});
afterAll(() => Promise.all([service.stop(), provider.stop()]));

const admin = () => service.as("user_ingrid");
const member = () => service.as("user_ben");

/**
 * The list as one person sees it, by default a member without admin rights. A failed request gives
 * empty lists, so that an expectation fails rather than the destructuring.
 */
async function listed(userId = "user_ben") {
  const { data } = await service.as(userId).GET(MODELS);
  const { models = [], org_models = [] } = data?.data ?? {};
  return { models, org_models, find: (value: string) => models.find((model) => model.value === value) };
}

/**
 * Hands back the error next to the model, so that a test can look at a refusal too. The name is
 * sent as given, spaces included, and the service has to trim it.
 */
async function addModel(name: string) {
  const { data, error } = await admin().POST(OWN_MODELS, {
    body: {
      kind: "custom",
      display_name: name,
      api_key: KEY,
      model_api: "openai_chat_completions",
      base_url: `${provider.address}/v1`,
      provider_model_id: "trial",
      context_limit: 8000,
      max_output_tokens: null,
    },
  });
  return { model: data?.data, error };
}

const params = (model_id = "") => ({ params: { path: { model_id } } });

test("what one organisation's admins decided about models changes nothing for another", async () => {
  const modelsOf = async (userId: string) => {
    const { find, org_models } = await listed(userId);
    const scholar = find("fjord-scholar");
    return [scholar?.enabled, scholar?.disabled_by_user?.id, org_models.length];
  };
  // The two people belong to different organizations. In the first an admin has switched this
  // model off, and the answer names that admin. In the second it is on and nobody is named.
  expect(await modelsOf("user_ben")).toEqual([false, "user_ingrid", 0]);
  expect(await modelsOf("user_ana_halden")).toEqual([true, undefined, 0]);
});

test("admins switch built-in models, but not one on which a setting rests", async () => {
  const turn = async (model: string, enabled: boolean, who = admin()) =>
    (await who.PATCH("/organization/llm-models/{model_id}", { ...params(model), body: { enabled } })).response
      .status;
  expect(await turn("fjord-brief", false, member())).toBe(403);
  expect(await turn("fjord-brief", false)).toBe(200);
  expect((await listed()).find("fjord-brief")).toMatchObject({ enabled: false });
  // The admin may switch models, so this is not a 403: a setting of the organization needs this
  // very model, which makes it a conflict.
  expect(await turn("korvel-balanced", false)).toBe(409);

  // Off by default: what was switched on stays, and so does what the settings need.
  expect(await turn("fjord-brief", true)).toBe(200);
  const setOrganization = (body: object) => admin().PATCH("/organization", { body });
  await setOrganization({ llm_models_default_enabled: false, default_model: "fjord-scholar" });
  const { models } = await listed();
  // fjord-scholar was off for this organization in the first test. It is on here because
  // default_model names it now, while fjord-brief is on because it was switched on just before.
  expect(models.flatMap(({ value, enabled }) => (enabled ? [value] : []))).toEqual([
    "korvel-swift",
    "korvel-deep",
    "fjord-brief",
    "fjord-scholar",
  ]);
  // Puts the shared organization back, since the later tests work with it too.
  await setOrganization({ llm_models_default_enabled: true, default_model: null });
});

test("a model is added once its provider has answered, and its key is never told again", async () => {
  // The queued answer meets the request with which the service tries the new model out. The
  // refusal becomes a 422 that carries the provider's own words, and no model is stored. The
  // second attempt finds nothing queued and succeeds.
  provider.queue({ status: 401, message: "Unknown key" });
  const refused = await addModel("Ours");
  expect(refused.error).toMatchObject({
    status_code: 422,
    detail: expect.stringMatching(/refused the key.*Unknown key/),
  });
  expect((await listed()).org_models).toEqual([]);

  const { model } = await addModel(" Ours ");
  expect(model).toMatchObject({ label: "Ours", enabled: true, context_window: 8000 });
  const record = orgModels(service.store).get(model?.value ?? "");
  // Shows that the key was kept and can be read back for a connection, while the next line shows
  // that the record doesn't hold it in the clear.
  expect(record && connectionOf(service, record)?.credentials).toEqual({ kind: "api_key", apiKey: KEY });
  expect(JSON.stringify([record, await listed(), model])).not.toContain(KEY);
  const { data } = await admin().GET("/audit/events");
  const added = data?.data.find(({ payload }) => payload.payload_type === "custom_model_added");
  expect(added?.payload).toMatchObject({ model_id: model?.value, model_name: "Ours" });
  expect(JSON.stringify(data)).not.toContain(KEY);
});

test("a changed model is tried out with the key it has; a failed try changes nothing", async () => {
  const { model } = await addModel("Changing");
  const change = (body: object, who = admin()) => who.PATCH(OWN_MODEL, { ...params(model?.value), body });
  // A new name or context limit doesn't concern the provider, so the number of requests has to
  // stay the same. A limit of null takes the limit away, and the context window follows it.
  const before = provider.requests.length;
  expect((await change({ display_name: "Changed", context_limit: null })).data?.data).toMatchObject({
    label: "Changed",
    context_window: null,
  });
  expect(provider.requests.length).toBe(before);

  provider.queue({ status: 404 });
  expect((await change({ provider_model_id: "wrong" })).response.status).toBe(422);
  expect((await change({ provider_model_id: "trial-2" })).data?.data.provider_model_id).toBe("trial-2");
  // The change named no key, so the service must have decrypted the stored one for this request.
  expect(provider.requests.at(-1)).toMatchObject({
    headers: { authorization: `Bearer ${KEY}` },
    body: { model: "trial-2" },
  });

  // In order: no admin, an admin of another organization, who gets the same 404 as for an unknown
  // model, a name that is empty once trimmed, a limit of 0, and a credential that belongs to
  // another kind of model.
  for (const [body, who, status] of [
    [{ enabled: false }, member(), 403],
    [{ enabled: false }, service.as("user_halden_1"), 404],
    [{ display_name: " " }, admin(), 422],
    [{ max_output_tokens: 0 }, admin(), 422],
    [{ service_account_json: "{}" }, admin(), 422],
  ] as const) {
    expect((await change(body, who)).response.status).toBe(status);
  }
});

test("a stored key never goes to another server, and what the contract doesn't know is not kept", async () => {
  // The misspelt apikey gets past the type check because the object is built first and passed on
  // by name: TypeScript refuses surplus fields only in a literal that is passed directly.
  const body = {
    kind: "custom" as const,
    display_name: "Gateway",
    api_key: KEY,
    apikey: "sk-misspelt",
    model_api: "openai_chat_completions" as const,
    base_url: provider.address,
    provider_model_id: "trial",
  };
  const { data } = await admin().POST(OWN_MODELS, { body });
  const value = data?.data.value ?? "";
  const change = (changes: object) => admin().PATCH(OWN_MODEL, { ...params(value), body: changes });
  const other = await startModelServer();
  try {
    // Without a new key the move is refused, and the error points at the field to fill in. The
    // other server must not have had any request, not even a trial.
    const { error } = await change({ base_url: other.address });
    expect(error).toMatchObject({ status_code: 422, detail: [{ loc: ["body", "api_key"] }] });
    expect(other.requests).toEqual([]);
    // Only the path changes here and the server stays the same, so the stored key may be used
    // again.
    expect((await change({ base_url: `${provider.address}/v1`, token: "sk-misspelt" })).response.status).toBe(
      200,
    );
    expect((await change({ base_url: other.address, api_key: "sk-other" })).response.status).toBe(200);
    expect(other.requests.at(-1)?.headers.authorization).toBe("Bearer sk-other");
  } finally {
    await other.stop();
  }
  expect(JSON.stringify(orgModels(service.store).get(value))).not.toContain("sk-misspelt");
});

test("a removed model loses its key and the settings that name it", async () => {
  const { model } = await addModel("Going");
  const value = model?.value ?? "";
  await admin().PATCH("/organization", { body: { default_model: value } });
  await member().PATCH("/users/me", { body: { default_model: value } });
  // The organization's default rests on this model, so it can't be switched off. Removing it does
  // work, because that clears the settings which name it, the member's own one included.
  const disabled = await admin().PATCH(OWN_MODEL, { ...params(value), body: { enabled: false } });
  expect(disabled.response.status).toBe(409);

  expect((await admin().DELETE(OWN_MODEL, params(value))).response.status).toBe(200);
  expect(orgModels(service.store).get(value)).toMatchObject({ archived: true, encrypted_credentials: null });
  const { data } = await member().GET("/users/me");
  expect([data?.data.default_model, data?.data.organization?.default_model]).toEqual([null, null]);
  // The record still exists but is archived, and for an admin that is the same as not being there,
  // even for a change without fields.
  expect((await admin().PATCH(OWN_MODEL, { ...params(value), body: {} })).response.status).toBe(404);
});
