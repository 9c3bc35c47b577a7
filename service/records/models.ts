import type { LlmModelOption, LlmModelOptions, OrgLlmModel } from "@/api/types";
import type { ServiceContext } from "../context";
import { collection, type Store, type StoredRecord } from "../store/store";
import { type OrganizationRecord, organizations } from "./organizations";
import { people, userAnswer } from "./people";

/** What an admin decided for everybody about a built-in model. */
export interface ModelSwitchRecord extends StoredRecord {
  readonly organization_id: string;
  readonly model: string;
  readonly enabled: boolean;
  readonly user_id: string;
}

export const modelSwitches = collection<ModelSwitchRecord>("model-switches");

export function switchModel(store: Store, decision: Omit<ModelSwitchRecord, "id">): void {
  modelSwitches(store).put({ id: `${decision.organization_id}/${decision.model}`, ...decision });
}

/** A model that an organisation runs on its own credentials; its id is its value. */
export interface OrgModelRecord extends StoredRecord, Readonly<Omit<OrgLlmModel, "value">> {
  readonly organization_id: string;
  /** The key, as `encrypt` made it for the record's id. Null once the model is removed. */
  readonly encrypted_credentials: string | null;
}

export const orgModels = collection<OrgModelRecord>("org-models");

/** Models that are gone, and those that took their place. */
export const llmModelReplacements: Readonly<Record<string, string>> = { "korvel-classic": "korvel-balanced" };

const LLM_MODELS: readonly LlmModelOption[] = [
  {
    value: "korvel-balanced",
    label: "Balanced",
    description: "Thinks before it writes. For everyday work.",
    tier: "capable",
    default: true,
    ratings: { intelligence: 4, speed: 4, cost: 2 },
    context_window: 200_000,
  },
  {
    value: "korvel-swift",
    label: "Swift",
    description: "Answers at once. For short questions and small edits.",
    tier: "light",
    subagent_default: true,
    ratings: { intelligence: 3, speed: 5, cost: 1 },
    context_window: 128_000,
  },
  {
    value: "korvel-deep",
    // On an organisation's own key it is one of this maker's.
    label: "Deep (Anthropic)",
    description: "Takes its time. For long documents and hard questions.",
    tier: "frontier",
    high_capacity_subagent_default: true,
    byok_api_key_supported: true,
    ratings: { intelligence: 5, speed: 2, cost: 4 },
    context_window: 400_000,
  },
  {
    value: "korvel-deep-next",
    label: "Deep Next",
    description: "The coming version of Deep. It may change from week to week.",
    tier: "frontier",
    beta: true,
    ratings: { intelligence: 5, speed: 3, cost: 5 },
    context_window: 1_048_576,
  },
  {
    value: "fjord-brief",
    label: "Fjord Brief",
    description: "Short answers at the lowest price. For lists, labels and summaries.",
    tier: "light",
    ratings: { intelligence: 2, speed: 5, cost: 0 },
    context_window: 32_000,
  },
  {
    value: "fjord-scholar",
    label: "Fjord Scholar",
    description: "Reads widely and names its sources. For research.",
    tier: "capable",
    ratings: { intelligence: 4, speed: 2, cost: 3 },
    context_window: 256_000,
  },
  {
    value: "fjord-first",
    label: "Fjord First",
    description: "Where it all began. Still answers where it was chosen.",
    tier: "capable",
    archived: true,
    ratings: { intelligence: 2, speed: 3, cost: 2 },
    context_window: 16_000,
  },
];

const IMAGE_MODELS: readonly LlmModelOption[] = [
  { value: "korvel-sketch", label: "Sketch", description: "Quick drawings and diagrams.", default: true },
  { value: "korvel-studio", label: "Studio", description: "Pictures for slides and covers." },
];

/** The built-in models, whoever asks. */
export function builtInModels({ address }: ServiceContext): LlmModelOption[] {
  return LLM_MODELS.map((model) => ({ ...model, ...logoOf(model, address) }));
}

/** The models of an organisation, with what its admins decided about them. */
export function organizationModels(service: ServiceContext, organizationId: string): LlmModelOptions {
  const { store, address } = service;
  const models = builtInModels(service).map((option) => {
    const enabled = isBuiltInEnabled(store, organizationId, option.value);
    const decision = switchOf(store, organizationId, option.value);
    const person = !enabled && decision && people(store).get(decision.user_id);
    return {
      ...option,
      enabled,
      ...(isModelRequired(store, organizationId, option.value) && { availability_required: true }),
      ...(person && !decision.enabled && { disabled_by_user: userAnswer(service, person) }),
    };
  });
  return {
    models,
    model_replacements: llmModelReplacements,
    image_models: IMAGE_MODELS.map((model) => ({ ...model, ...logoOf(model, address) })),
    org_models: ownModels(store, organizationId).map(orgModelAnswer),
  };
}

/** Without what nobody may read: the model's key. */
export function orgModelAnswer(record: OrgModelRecord): OrgLlmModel {
  const { id, organization_id: _, encrypted_credentials: __, ...model } = record;
  return { value: id, ...model };
}

/** Whether chats of the organisation may be answered by the model. */
export function isModelEnabled(store: Store, organizationId: string, value: string): boolean {
  const own = ownModels(store, organizationId).find(({ id }) => id === value);
  if (own) return own.enabled && !own.archived;
  return LLM_MODELS.some((model) => model.value === value) && isBuiltInEnabled(store, organizationId, value);
}

function isBuiltInEnabled(store: Store, organizationId: string, value: string): boolean {
  if (isModelRequired(store, organizationId, value)) return true;
  const byDefault = organizations(store).get(organizationId)?.llm_models_default_enabled ?? true;
  return switchOf(store, organizationId, value)?.enabled ?? byDefault;
}

function switchOf(store: Store, organizationId: string, model: string): ModelSwitchRecord | undefined {
  return modelSwitches(store).get(`${organizationId}/${model}`);
}

/** The settings that name a model for everybody, and the mark of the model that serves while they are empty. */
const MODEL_SETTINGS = {
  default_model: "default",
  default_subagent_model: "subagent_default",
  high_capacity_subagent_model: "high_capacity_subagent_default",
} as const satisfies Partial<Record<keyof OrganizationRecord, keyof LlmModelOption>>;

/** Whether a setting of the organisation rests on the model, which can't be switched off then. */
export function isModelRequired(store: Store, organizationId: string, value: string): boolean {
  const organization = organizations(store).get(organizationId);
  return Object.entries(MODEL_SETTINGS).some(([setting, mark]) => {
    const chosen = organization?.[setting as keyof typeof MODEL_SETTINGS];
    if (chosen) return (llmModelReplacements[chosen] ?? chosen) === value;
    return LLM_MODELS.some((model) => model.value === value && model[mark]);
  });
}

/** Empties the settings that name a model which is gone: those of the organisation and of its people. */
export function forgetModel(store: Store, organizationId: string, value: string): void {
  const organization = organizations(store).get(organizationId);
  for (const setting of Object.keys(MODEL_SETTINGS) as (keyof typeof MODEL_SETTINGS)[]) {
    if (organization?.[setting] === value) organizations(store).patch(organizationId, { [setting]: null });
  }
  for (const person of people(store).list()) {
    if (person.organization_id === organizationId && person.default_model === value) {
      people(store).patch(person.id, { default_model: null });
    }
  }
}

function ownModels(store: Store, organizationId: string): OrgModelRecord[] {
  return orgModels(store)
    .list()
    .filter((model) => model.organization_id === organizationId);
}

function logoOf({ value }: LlmModelOption, address: string): Partial<LlmModelOption> {
  if (value.startsWith("korvel-")) return { logo_url: `${address}/korvel-mark.svg` };
  const logos = `${address}/assets/logos`;
  return { logo_url: `${logos}/fjord-logo.svg`, logo_url_dark: `${logos}/fjord-logo-dark.svg` };
}
