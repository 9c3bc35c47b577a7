import type { LlmModelOption, LlmModelOptions, OrgLlmModel } from "@/api/types";
import type { ServiceContext } from "../context";
import { collection, type Store, type StoredRecord } from "../store/store";
import { people, userAnswer } from "./people";

/** A built-in model that an admin switched off for everybody. */
export interface DisabledModelRecord extends StoredRecord {
  readonly organization_id: string;
  readonly model: string;
  readonly user_id: string;
}

export const disabledModels = collection<DisabledModelRecord>("disabled-models");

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
  const disabled = disabledModels(store)
    .list()
    .filter((each) => each.organization_id === organizationId);
  const models = builtInModels(service).map((option) => {
    const record = disabled.find(({ model }) => model === option.value);
    const person = record && people(store).get(record.user_id);
    return {
      ...option,
      enabled: !record,
      ...(person && { disabled_by_user: userAnswer(service, person) }),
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
  const isOff = disabledModels(store)
    .list()
    .some(({ organization_id, model }) => organization_id === organizationId && model === value);
  return !isOff && LLM_MODELS.some((model) => model.value === value);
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
