import type { OrgLlmModelUpdate } from "@/api/types";
import type { AuditEventType } from "@/shared/audit/audit-event-types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { describeConnection } from "../models/model-connection";
import { ModelFailure } from "../models/model-failure";
import { agentPlatformPlace } from "../models/request-address";
import { testModel } from "../models/test-model";
import { recordAuditEvent } from "../records/audit-events";
import { featureFlags } from "../records/feature-flags";
import {
  builtInModels,
  forgetModel,
  isModelRequired,
  type OrgModelRecord,
  organizationModels,
  orgModelAnswer,
  orgModels,
  switchModel,
} from "../records/models";
import type { Person } from "../records/people";
import { decrypt, encrypt } from "../store/encryption";
import type { Store } from "../store/store";
import { operations } from "./operations";

const REQUIRED = "This model powers an organization model setting and cannot be disabled.";

/** No provider's key comes near it. */
const MAX_CREDENTIALS_BYTES = 16 * 1024;

export const models = operations({
  listLlmModels: ({ user, service }) => ({ data: organizationModels(service, user.organization_id) }),

  updateLlmModel({ user, path: { model_id: model }, body: { enabled }, store, service }) {
    refuseOthersThanAdmins(user);
    const { id: user_id, organization_id } = user;
    if (!builtInModels(service).some(({ value }) => value === model)) throw notFound("Model");
    if (!enabled && isModelRequired(store, organization_id, model)) throw new ServiceError(409, REQUIRED);
    store.transaction(() => {
      switchModel(store, { organization_id, model, enabled, user_id });
      recordAuditEvent(service, "model_switched", user, { model_id: model, enabled });
    });
    return { data: null };
  },

  async createOrgLlmModel({ user, body, store, service }) {
    refuseOthersThanAdmins(user);
    if (!featureFlags(service.trialDesk.read().flags).organization_custom_models) {
      throw forbidden("Custom models are not available for your organization yet.");
    }
    const { display_name, ...fields } = withoutCredentials(body);
    const secret = "api_key" in body ? body.api_key : body.service_account_json;
    const model = withWhatFollows(service, { ...fields, label: display_name.trim() });
    checkFields(model, secret);
    await tryOut(model, secret);

    const id = createId("org_model");
    const record: OrgModelRecord = {
      ...model,
      id,
      organization_id: user.organization_id,
      enabled: true,
      encrypted_credentials: encrypt(service, secret, id),
    };
    store.transaction(() => {
      orgModels(store).put(record);
      tell(service, "custom_model_added", user, record);
    });
    return { data: orgModelAnswer(record) };
  },

  async updateOrgLlmModel({ user, path, body, store, service }) {
    const stored = modelFor(store, user, path.model_id);
    refuseForeignFields(stored, body);
    if (body.enabled === false && isModelRequired(store, user.organization_id, stored.id)) {
      throw new ServiceError(409, REQUIRED);
    }
    const { display_name, ...fields } = withoutCredentials(body);
    const changes = { ...fields, ...(display_name !== undefined && { label: display_name.trim() }) };
    const typed = body.api_key ?? body.service_account_json;
    const changed = withWhatFollows(service, { ...stored, ...changes });
    checkFields(changed, typed);
    if (VERIFIED_FIELDS.some((field) => body[field] !== undefined)) {
      await tryOut(changed, typed ?? storedCredentials(service, stored));
    }

    // Somebody may have removed it, or changed something else, while the provider thought about it.
    const current = modelFor(store, user, stored.id);
    const record = withWhatFollows(service, {
      ...current,
      ...changes,
      ...(typed !== undefined && { encrypted_credentials: encrypt(service, typed, stored.id) }),
    });
    store.transaction(() => {
      orgModels(store).put(record);
      tell(service, "custom_model_changed", user, record, { changed_fields: Object.keys(body) });
    });
    return { data: orgModelAnswer(record) };
  },

  deleteOrgLlmModel({ user, path, store, service }) {
    const model = modelFor(store, user, path.model_id);
    store.transaction(() => {
      orgModels(store).patch(model.id, { archived: true, enabled: false, encrypted_credentials: null });
      forgetModel(store, user.organization_id, model.id);
      tell(service, "custom_model_removed", user, model);
    });
    return { data: null };
  },
});

const CREDENTIALS = ["api_key", "service_account_json"] as const;

/** A change of one of these is tried out first. */
const VERIFIED_FIELDS = [...CREDENTIALS, "model_api", "base_url", "provider_model_id"] as const;

const ENDPOINT_FIELDS: readonly (keyof OrgLlmModelUpdate)[] = [
  "model_api",
  "base_url",
  "provider_model_id",
  "context_limit",
  "max_output_tokens",
];

type ModelFields = Omit<OrgModelRecord, "id" | "organization_id" | "enabled" | "encrypted_credentials">;

function refuseOthersThanAdmins(user: Person): void {
  if (user.role !== "admin") throw forbidden("Only admins can manage organization models.");
}

function modelFor(store: Store, user: Person, id: string): OrgModelRecord {
  refuseOthersThanAdmins(user);
  const model = orgModels(store).get(id);
  if (model?.organization_id !== user.organization_id || model.archived) throw notFound("Model");
  return model;
}

function withoutCredentials<Body extends object>(body: Body): Omit<Body, (typeof CREDENTIALS)[number]> {
  const { api_key: _, service_account_json: __, ...rest } = body as Body & OrgLlmModelUpdate;
  return rest as Omit<Body, (typeof CREDENTIALS)[number]>;
}

/** How much it reads at once and the project that its address names. */
function withWhatFollows<Fields extends ModelFields>(service: ServiceContext, model: Fields): Fields {
  if (model.kind === "builtin_key") {
    const base = builtInModels(service).find(({ value }) => value === model.base_alias);
    return { ...model, context_window: base?.context_window ?? null };
  }
  const place = model.kind === "agent_platform" && agentPlatformPlace(model.base_url ?? "");
  return {
    ...model,
    context_window: model.context_limit ?? null,
    ...(place && { agent_platform_project_id: place.projectId }),
  };
}

function refuseForeignFields({ kind }: OrgModelRecord, body: OrgLlmModelUpdate): void {
  const foreign = [
    kind === "agent_platform" ? "api_key" : "service_account_json",
    ...(kind === "builtin_key" ? ENDPOINT_FIELDS : []),
  ] as const;
  const field = foreign.find((name) => body[name] !== undefined);
  if (field) throw invalid(field, "A model of this kind has no such field.");
}

/** The refusal never repeats what was typed. */
function checkFields(model: ModelFields, secret: string | undefined): void {
  if (model.label === "") throw invalid("display_name", "A model needs a name.");
  if (secret !== undefined && (secret.trim() === "" || Buffer.byteLength(secret) > MAX_CREDENTIALS_BYTES)) {
    throw invalid("api_key", "These credentials are empty or too long.");
  }
  for (const field of ["context_limit", "max_output_tokens"] as const) {
    if ((model[field] ?? 1) <= 0) throw invalid(field, "A number of tokens is greater than 0.");
  }
}

function invalid(field: keyof OrgLlmModelUpdate, msg: string): ServiceError {
  return new ServiceError(422, [{ msg, loc: ["body", field] }]);
}

async function tryOut(model: ModelFields, secret: string): Promise<void> {
  const connection = describeConnection(model, secret);
  if (!connection) throw new ServiceError(422, "Korvel can't run this model on your own key.");
  try {
    await testModel(connection);
  } catch (error) {
    if (error instanceof ModelFailure) throw new ServiceError(422, error.message);
    throw error;
  }
}

function storedCredentials(service: ServiceContext, { id, encrypted_credentials }: OrgModelRecord): string {
  try {
    return decrypt(service, encrypted_credentials ?? "", id);
  } catch {
    // The file with the service's own key was lost.
    throw new ServiceError(422, "The stored credentials can't be read any more. Enter them again.");
  }
}

function tell(
  service: ServiceContext,
  type: AuditEventType,
  user: Person,
  { id, label }: OrgModelRecord,
  details: object = {},
): void {
  recordAuditEvent(service, type, user, { model_id: id, model_name: label, ...details });
}
