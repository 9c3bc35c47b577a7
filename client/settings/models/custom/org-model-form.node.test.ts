/*
 * Checks the pure functions behind the model dialogs: reading token counts, switching kinds,
 * judging completeness, and building the bodies for creating and updating. Two fixtures carry most
 * cases, a typed form with padded text and a stored model; the table rows lay a few fields over
 * them, so a row shows just what matters to it.
 */
import { expect, test } from "vitest";
import type { OrgLlmModel } from "@/api/types";
import {
  changesOfOrgModel,
  formOfOrgModel,
  isOrgModelComplete,
  newOrgModel,
  ORG_MODEL_FORM_DEFAULTS,
  type OrgModelForm,
  parseOptionalTokenCount,
  verifiesOrgModel,
  withKind,
} from "./org-model-form";

// Null and undefined are different answers: blank text means no limit, while zero, negative,
// fractional and non-numeric text is wrong.
test.each<[string, number | null | undefined]>([
  ["", null],
  ["  ", null],
  [" 8192 ", 8192],
  ["0", undefined],
  ["-5", undefined],
  ["1.5", undefined],
  ["abc", undefined],
])("the token count %j reads as %j", (text, count) => {
  // toBe keeps null and undefined apart, which the callers rely on.
  expect(parseOptionalTokenCount(text)).toBe(count);
});

/**
 * The spaces around the values are deliberate: they show where text is trimmed and where it is
 * left as typed.
 */
const custom: OrgModelForm = {
  ...ORG_MODEL_FORM_DEFAULTS,
  kind: "custom",
  display_name: " Own ",
  api_key: " key ",
  base_url: " http://localhost:8080/v1 ",
  provider_model_id: " small ",
  context_limit: "8000",
};

test("another kind takes back what it can't have and keeps the rest", () => {
  const chosen = { ...custom, base_alias: "korvel-deep", model_api: "openai_responses" } as const;
  const moved = withKind(chosen, "agent_platform");
  // The alias is cleared because the kind changed, and the API is replaced because agent_platform
  // doesn't offer the responses one. The key stays, spaces included.
  expect(moved).toMatchObject({ base_alias: "", model_api: "openai_chat_completions", api_key: " key " });
  // Moving back doesn't restore the earlier API; the replacement is an ordinary value by then.
  expect(withKind(moved, "custom").model_api).toBe("openai_chat_completions");
  // Choosing the kind that is already set must lose nothing, not even the alias.
  expect(withKind(chosen, "custom")).toEqual(chosen);
});

// The last row fails although the fixture has an API key: the agent_platform kind asks for the
// service account, which is still blank. The built-in row passes without an address because that
// kind isn't asked for one.
test.each<[string, Partial<OrgModelForm>, boolean]>([
  ["a whole one", {}, true],
  ["one without a key", { api_key: " " }, false],
  ["one without an address", { base_url: " " }, false],
  ["one with a wrong limit", { max_output_tokens: "many" }, false],
  ["a built-in one that names no model", { kind: "builtin_key" }, false],
  ["a built-in one", { kind: "builtin_key", base_alias: "korvel-deep", base_url: "" }, true],
  ["one on a service account that isn't given", { kind: "agent_platform" }, false],
])("of the models, %s can be added: %j", (_what, form, isComplete) => {
  expect(isOrgModelComplete({ ...custom, ...form })).toBe(isComplete);
});

// toEqual also shows that base_alias and service_account_json aren't sent with a value for a
// custom model.
test("a new model is sent trimmed, with no limit where none was typed", () => {
  expect(newOrgModel(custom)).toEqual({
    kind: "custom",
    display_name: "Own",
    api_key: "key",
    model_api: "openai_chat_completions",
    base_url: "http://localhost:8080/v1",
    provider_model_id: "small",
    context_limit: 8000,
    max_output_tokens: null,
  });
});

/**
 * Has an address with an explicit port, so that the cases below can vary path, port and scheme
 * separately.
 */
const stored: OrgLlmModel = {
  value: "org_model_1",
  label: "Own",
  kind: "custom",
  enabled: true,
  model_api: "anthropic_messages",
  base_url: "http://localhost:8080",
  provider_model_id: "small",
  context_limit: 8000,
  max_output_tokens: null,
};

// The first row types the same name with spaces, which must not count as a change. Clearing the
// limit sends an explicit null, since leaving the field out would mean that it is unchanged. The
// final column tells whether the change has to be verified.
test.each<[string, Partial<OrgModelForm>, object, boolean]>([
  ["nothing", { display_name: " Own " }, {}, false],
  ["its name", { display_name: "Ours" }, { display_name: "Ours" }, false],
  ["no limit any more", { context_limit: "" }, { context_limit: null }, false],
  ["its key", { api_key: " new " }, { api_key: "new" }, true],
  ["its interface", { model_api: "google_genai" }, { model_api: "google_genai" }, true],
])("a change of a stored model sends %s", (_what, typed, changes, isVerified) => {
  const body = changesOfOrgModel(stored, { ...formOfOrgModel(stored), ...typed });
  expect(body).toEqual(changes);
  expect(verifiesOrgModel(body)).toBe(isVerified);
});

test("a stored model can't lose its name, address or model id", () => {
  const form = formOfOrgModel(stored);
  expect(isOrgModelComplete(form, stored)).toBe(true);
  // The key is blank throughout, as in a freshly opened edit form.
  for (const field of ["display_name", "base_url", "provider_model_id"]) {
    expect(isOrgModelComplete({ ...form, [field]: " " }, stored)).toBe(false);
  }
});

// Another path on the same server keeps the key. Another port or another scheme counts as another
// server, and the form is then incomplete until a key is typed.
test.each([
  ["http://localhost:8080/v2", true],
  ["http://localhost:8081", false],
  ["https://localhost:8080", false],
])("a stored model that moves to %s keeps its key: %s", (base_url, isKept) => {
  const form = { ...formOfOrgModel(stored), base_url };
  expect(isOrgModelComplete(form, stored)).toBe(isKept);
  expect(isOrgModelComplete({ ...form, api_key: "new" }, stored)).toBe(true);
});
