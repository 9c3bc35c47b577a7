/*
 * Lists an organization's models, switches the built-in ones, and lets admins add, change and
 * remove models that run on their own credentials. Adding and changing take the same path: known
 * fields are picked from the body, dependent values are derived, the result is checked, and the
 * provider is asked where needed. Only then is the record written, in one transaction with its
 * audit event. Credentials are encrypted with the record's id before they are stored, and
 * decrypted again only when a change has to be tried out without new ones.
 */
import type { OrgLlmModelCreate, OrgLlmModelUpdate } from "@/api/types";
import { isSameServer } from "@/shared/address/is-same-server";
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
import { pick } from "../records/pick";
import { checkIsAdmin } from "../rights/admins";
import { decrypt, encrypt } from "../store/encryption";
import type { Store } from "../store/store";
import { operations } from "./operations";

const REQUIRED = "This model powers an organization model setting and cannot be disabled.";

const KEY_FIRST = "The address leads to another server. Enter the credentials for it again.";
const CHANGED_MEANWHILE = "Somebody has changed this model's address meanwhile. Look at it and try again.";

/** No provider's key comes near it. */
const MAX_CREDENTIALS_BYTES = 16 * 1024;

export const models = operations({
  listLlmModels: ({ user, service }) => ({ data: organizationModels(service, user.organization_id) }),

  updateLlmModel({ user, path: { model_id: model }, body: { enabled }, store, service }) {
    checkIsAdmin(user, "manage organization models.");
    const { id: user_id, organization_id } = user;
    if (!builtInModels(service).some(({ value }) => value === model)) throw notFound("Model");
    // Only switching off can hurt a setting, so switching on skips this check.
    if (!enabled && isModelRequired(store, organization_id, model)) throw new ServiceError(409, REQUIRED);
    store.transaction(() => {
      switchModel(store, { organization_id, model, enabled, user_id });
      recordAuditEvent(service, "model_switched", user, { model_id: model, enabled });
    });
    return { data: null };
  },

  async createOrgLlmModel({ user, body, store, service }) {
    checkIsAdmin(user, "manage organization models.");
    // The flag is asked for only here. Models that exist already can be changed and removed
    // without it.
    if (!featureFlags(service.trialDesk.read().flags).organization_custom_models) {
      throw forbidden("Custom models are not available for your organization yet.");
    }
    const model = withWhatFollows(service, fieldsOf(body));
    const secret = body.kind === "agent_platform" ? body.service_account_json : body.api_key;
    // The local checks come first, so that a missing name or an empty key costs no request to the
    // provider.
    checkFields(model, secret);
    await tryOut(model, secret);

    // The id has to exist before the credentials are encrypted, because decrypting them later
    // takes the same id.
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
    // Compared with false on purpose: a body without this field leaves the switch as it is and
    // must not be refused.
    if (body.enabled === false && isModelRequired(store, user.organization_id, stored.id)) {
      throw new ServiceError(409, REQUIRED);
    }
    const { display_name } = body;
    // Holds only what the body names, so that spreading it over a record leaves the other fields
    // alone. A null counts as a value: a context_limit of null removes the limit. The name is
    // called label in the record and needs its own line.
    const changes = {
      ...pick(body, "enabled", ...ENDPOINT_FIELDS),
      ...(display_name !== undefined && { label: display_name.trim() }),
    };
    // At most one of the two is there, since refuseForeignFields has already refused the one that
    // doesn't fit the kind.
    const typed = body.api_key ?? body.service_account_json;
    const changed = withWhatFollows(service, { ...stored, ...changes });
    checkFields(changed, typed);
    // Has to come before the trial, which would otherwise send the stored key to the new address.
    // With credentials typed in the same request the move is allowed.
    if (typed === undefined && leadsElsewhere(stored, changed))
      throw invalid(credentialsOf(stored), KEY_FIRST);
    // A body with only a new name, a switch or a token limit doesn't reach the provider.
    if (VERIFIED_FIELDS.some((field) => body[field] !== undefined)) {
      await tryOut(changed, typed ?? storedCredentials(service, stored));
    }

    // Somebody may have removed it, or changed something else, while the provider thought about it.
    const current = modelFor(store, user, stored.id);
    // If the address moved to another server during the trial, the result and the typed key belong
    // to the old one, so nothing is written.
    if (leadsElsewhere(stored, current)) throw new ServiceError(409, CHANGED_MEANWHILE);
    // The changes are laid over the current record and not over the one read at the start. If
    // somebody renamed the model during the trial and this request only changes the base URL, the
    // new name stays. The derived values are worked out again from the merged fields.
    const record = withWhatFollows(service, {
      ...current,
      ...changes,
      ...(typed !== undefined && { encrypted_credentials: encrypt(service, typed, stored.id) }),
    });
    store.transaction(() => {
      orgModels(store).put(record);
      // The event gets the names of the changed fields and not their values, so a new key appears
      // as "api_key" and no more. Names that stand in both lists come out once, as keys of one
      // object.
      tell(service, "custom_model_changed", user, record, {
        changed_fields: Object.keys(
          pick(body, "enabled", "display_name", ...VERIFIED_FIELDS, ...ENDPOINT_FIELDS),
        ),
      });
    });
    return { data: orgModelAnswer(record) };
  },

  deleteOrgLlmModel({ user, path, store, service }) {
    const model = modelFor(store, user, path.model_id);
    store.transaction(() => {
      // The record stays, but without credentials. As modelFor treats an archived model as
      // missing, a second removal ends in a 404.
      orgModels(store).patch(model.id, { archived: true, enabled: false, encrypted_credentials: null });
      // Switching off is refused while a setting needs the model, but removing isn't, so the
      // settings that name it have to be cleared in the same transaction.
      forgetModel(store, user.organization_id, model.id);
      tell(service, "custom_model_removed", user, model);
    });
    return { data: null };
  },
});

const CREDENTIALS = ["api_key", "service_account_json"] as const;

/** A change of one of these is tried out first. */
const VERIFIED_FIELDS = [...CREDENTIALS, "model_api", "base_url", "provider_model_id"] as const;

/**
 * The satisfies clause lets the compiler refuse a name that an update doesn't have, while as const
 * keeps the exact names for pick.
 */
const ENDPOINT_FIELDS = [
  "model_api",
  "base_url",
  "provider_model_id",
  "context_limit",
  "max_output_tokens",
] as const satisfies readonly (keyof OrgLlmModelUpdate)[];

/**
 * What a model is before it has an id, an owner, a switch and stored credentials. Checks and
 * trials work on this, so they also serve a model that isn't stored yet.
 */
type ModelFields = Omit<OrgModelRecord, "id" | "organization_id" | "enabled" | "encrypted_credentials">;

/**
 * Each change of an organization's own model begins here, so the check for admin rights can't be
 * left out. A model of another organization gives the same 404 as an unknown id, which doesn't
 * reveal that it exists.
 */
function modelFor(store: Store, user: Person, id: string): OrgModelRecord {
  checkIsAdmin(user, "manage organization models.");
  const model = orgModels(store).get(id);
  if (model?.organization_id !== user.organization_id || model.archived) throw notFound("Model");
  return model;
}

/** Requests may hold other fields as well: a key under a wrong name would lie here in the clear. */
function fieldsOf(body: OrgLlmModelCreate): ModelFields {
  const { kind, display_name } = body;
  const label = display_name.trim();
  return kind === "builtin_key"
    ? { kind, label, base_alias: body.base_alias }
    : { kind, label, ...pick(body, ...ENDPOINT_FIELDS) };
}

function credentialsOf({ kind }: ModelFields): (typeof CREDENTIALS)[number] {
  return kind === "agent_platform" ? "service_account_json" : "api_key";
}

/** A key goes to the server for which somebody has typed it, and to no other one. */
function leadsElsewhere(stored: ModelFields, changed: ModelFields): boolean {
  // Only the server counts: adding /v1 to the same address keeps the stored key usable, while
  // another host asks for it again.
  return !isSameServer(stored.base_url ?? "", changed.base_url ?? "");
}

/** How much it reads at once and the project that its address names. */
function withWhatFollows<Fields extends ModelFields>(service: ServiceContext, model: Fields): Fields {
  // A model on a built-in base has no limit of its own and takes the window of that base, or null
  // if the alias is unknown.
  if (model.kind === "builtin_key") {
    const base = builtInModels(service).find(({ value }) => value === model.base_alias);
    return { ...model, context_window: base?.context_window ?? null };
  }
  const place = model.kind === "agent_platform" && agentPlatformPlace(model.base_url ?? "");
  // Has to run again after each merge, or the window would still show the old limit: 8000 gives
  // 8000, and a missing limit gives null. For other kinds place is false, and spreading false adds
  // nothing.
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
  // A null counts as sent and is refused too; only undefined means that the field is absent. The
  // error names the first such field.
  const field = foreign.find((name) => body[name] !== undefined);
  if (field) throw invalid(field, "A model of this kind has no such field.");
}

/** The refusal never repeats what was typed. */
function checkFields(model: ModelFields, secret: string | undefined): void {
  if (model.label === "") throw invalid("display_name", "A model needs a name.");
  // An undefined secret passes, as it means that the stored one stays. The length is counted in
  // bytes, so a character outside ASCII takes more than one of the 16,384.
  if (secret !== undefined && (secret.trim() === "" || Buffer.byteLength(secret) > MAX_CREDENTIALS_BYTES)) {
    throw invalid("api_key", "These credentials are empty or too long.");
  }
  for (const field of ["context_limit", "max_output_tokens"] as const) {
    // A limit that is null or missing is read as 1 and passes, since it means no limit. 0 and
    // negative numbers are refused.
    if ((model[field] ?? 1) <= 0) throw invalid(field, "A number of tokens is greater than 0.");
  }
}

function invalid(field: keyof OrgLlmModelUpdate, msg: string): ServiceError {
  // The detail is a list with the place of the field, so that the caller can tell which input is
  // meant, as in ["body", "api_key"].
  return new ServiceError(422, [{ msg, loc: ["body", field] }]);
}

async function tryOut(model: ModelFields, secret: string): Promise<void> {
  const connection = describeConnection(model, secret);
  if (!connection) throw new ServiceError(422, "Korvel can't run this model on your own key.");
  try {
    await testModel(connection);
  } catch (error) {
    // A failure that the provider reported is something the admin can act on, so its message is
    // passed on as a 422. Other errors are thrown on unchanged.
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
  // The event keeps the label beside the id, so it still tells which model was meant after a
  // rename or a removal.
  recordAuditEvent(service, type, user, { model_id: id, model_name: label, ...details });
}
