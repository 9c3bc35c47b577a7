/*
 * Runs the model pickers in a real browser against a fake service. The setup before each test puts
 * a member and a features config into the default store and empties the shared query client, which
 * the wrapper then hands to whatever is rendered. The tests cover the list and its fallback, the
 * chat menu under keyboard and pointer, and the select used by settings.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { getDefaultStore } from "jotai";
import { type ReactNode, useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render, renderHook } from "vitest-browser-react";
import type { CurrentUser, LlmModelOption } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import { DEFAULT_FEATURES_CONFIG } from "@/client/core/features/features-config";
import { featuresConfigAtom } from "@/client/core/features/features-store";
import { sessionAtom } from "@/client/core/session/session";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { LlmModelSelect, type LlmModelSelectProps } from "@/client/things/model/picker/llm-model-select";
import { useLlmModelOptions } from "./use-llm-model-options";
import { UserFacingModelSelect } from "./user-facing-model-select";

/**
 * Each entry stands for one case: the built-in default, the organisation's default, a model that
 * an admin has disabled, and an archived one. No entry has a tier other than capable or light.
 */
const models: LlmModelOption[] = [
  { value: "balanced", label: "Balanced", tier: "capable", default: true },
  { value: "swift", label: "Swift", tier: "light", description: "Answers at once." },
  { value: "scholar", label: "Scholar", tier: "light", enabled: false },
  { value: "first", label: "First", archived: true },
];
const MODELS = "GET /organization/llm-models";
/**
 * Has no default model of their own, so in a chat the organisation's "swift" applies before
 * Balanced, which is merely flagged as default.
 */
const member: CurrentUser = {
  id: "user_ben",
  email: "ben@northwind.example",
  role: "member",
  organization_id: "org_1",
  organization: { id: "org_1", name: "Northwind", default_model: "swift" },
};

beforeEach(() => {
  // The query client is shared by the whole module, so answers cached by one test would otherwise
  // show up in the next.
  appQueryClient.clear();
  const store = getDefaultStore();
  store.set(sessionAtom, { ...store.get(sessionAtom), user: member });
  // The built-in model here is the fallback that the first test expects, and the one mode feeds
  // the mode group of the chat menu.
  const config = {
    ...DEFAULT_FEATURES_CONFIG.config,
    llm_model_options: [{ value: "built-in", label: "Built in" }],
    llm_mode_options: [{ value: "fast", label: "Fast" }],
  };
  store.set(featuresConfigAtom, {
    snapshot: { ...DEFAULT_FEATURES_CONFIG, config },
    userId: member.id,
    verified: true,
  });
});

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={appQueryClient}>{children}</QueryClientProvider>
);

test("models can be chosen while their list can't be had, and views may compare the list by identity", async () => {
  const service = fakeService({ [MODELS]: () => refuse(500) });
  const { result, rerender } = await renderHook(() => useLlmModelOptions(), { wrapper });
  // Waits until no request is running, so that the next line sees the list after the refusal and
  // not merely before an answer.
  await vi.waitFor(() => expect(appQueryClient.isFetching()).toBe(0));
  expect(result.current.models.map(({ value }) => value)).toEqual(["built-in"]);

  // With this kind and a base alias the description names the base model; lacking either, it would
  // be the general sentence.
  const own = { value: "own", label: "Own", kind: "builtin_key", base_alias: "Deep", enabled: true };
  service.answers[MODELS] = { data: { models, org_models: [own] } };
  await appQueryClient.invalidateQueries();
  // One own model and the four built-in ones make 5. The archived one counts too, since it is the
  // menu that leaves it out.
  await vi.waitFor(() => expect(result.current.models).toHaveLength(5));
  expect(result.current.models[0]).toMatchObject({
    value: "own",
    custom: true,
    description: "Runs Deep on your organization's own API key.",
  });
  // `toBe` compares identity: a render without new data has to give back the very same object.
  const before = result.current;
  await rerender();
  expect(result.current).toBe(before);
});

/**
 * Holds the config in state as a chat would, so a choice made in the menu comes back through the
 * props and changes the trigger's label.
 */
function Chat(props: Partial<LlmModelSelectProps>) {
  const [llmConfig, setLlmConfig] = useState<LlmConfig>({ model: null, mode: null });
  return <LlmModelSelect llmConfig={llmConfig} onLLMConfigChange={setLlmConfig} {...props} />;
}

test("a chat's model is found by its tier and chosen by keyboard, and a disabled one can't be", async () => {
  fakeService({ [MODELS]: { data: { models } } });
  const onModelChange = vi.fn();
  await render(<Chat onModelChange={onModelChange} />, { wrapper });
  // Nothing is chosen yet, so the name comes from the organisation's default.
  const trigger = page.getByRole("button", { name: "Model: Swift" });
  await expect.element(trigger).toBeVisible();
  const item = (name: string) => page.getByRole("menuitemradio", { name });

  trigger.element().focus();
  await userEvent.keyboard("{Enter}");
  await expect.element(item("Balanced")).toHaveFocus();
  await expect.element(item("Swift")).toHaveTextContent("Default");
  await expect.element(item("First")).not.toBeInTheDocument();
  // Shift and Tab lead from the rows back to the tier filter, and the arrow picks a tier that
  // Balanced isn't in. The tier stays in force for the steps that follow, which use Swift and
  // Scholar alone.
  await userEvent.keyboard("{Shift>}{Tab}{/Shift}{ArrowRight}");
  await expect.element(item("Balanced")).not.toBeInTheDocument();
  await expect.element(page.getByRole("radio", { name: "Frontier" })).toBeDisabled();

  // `force` skips the wait for an enabled element, without which the click on a disabled row would
  // never be tried.
  await item("Scholar").click({ force: true });
  // Hovering previews the row, which opens the card and names it as the row's description. The
  // text is the label followed by the description, as Swift has no badges, ratings or context
  // window to add.
  await userEvent.hover(item("Swift"));
  await expect.element(item("Swift")).toHaveAccessibleDescription("Swift Answers at once.");
  expect(onModelChange).not.toHaveBeenCalled();
  // What applies anyway is kept from now on once it is chosen.
  await item("Swift").click();
  expect(onModelChange.mock.calls).toEqual([[expect.objectContaining({ value: "swift" })]]);

  await trigger.click();
  await item("Fast").click();
  await expect.element(page.getByRole("button", { name: "Model: Swift, Fast" })).toBeVisible();
});

test("a setting that follows the default goes on doing so, and only admins are led to the models", async () => {
  // Settings get `value` from outside and `onChange` is a bare mock, so a choice changes nothing
  // on screen until the rerender below.
  fakeService({ [MODELS]: { data: { models } } });
  const onChange = vi.fn();
  const setting = (value: string | null) => (
    <UserFacingModelSelect analyticsPrefix="test" value={value} onChange={onChange} />
  );
  const screen = await render(setting("swift"), { wrapper });
  await page.getByRole("combobox").click();
  await expect
    .element(page.getByRole("option", { name: "Scholar" }))
    .toHaveAttribute("aria-disabled", "true");
  expect(page.getByText("Manage models").query()).toBeNull();
  await page.getByRole("option", { name: "Balanced" }).click();
  // Balanced is the default here, so choosing it is stored as null and not as "balanced"; the
  // setting would otherwise stay with Balanced when the default moves on.
  expect(onChange.mock.calls).toEqual([[null]]);
  await screen.rerender(setting(null));
  await expect.element(page.getByRole("combobox")).toHaveTextContent(/Balanced/);
});
