import type { EffectiveRestrictionPolicy } from "@/api/types";
import { runGrantsAccess, runSystemPolicy } from "../automations/run-restrictions";
import type { ServiceContext } from "../context";
import { recordAuditEvent } from "../records/audit-events";
import type { ChatRecord } from "../records/chats";
import { effectivePolicy } from "../records/effective-restrictions";
import {
  type OrganizationSecretRecord,
  organizationSecrets,
  secretsOf,
} from "../records/organization-secrets";
import { type Person, people } from "../records/people";
import { canRunCommands } from "../rights/chats";
import { decrypt } from "../store/encryption";
import type { Store } from "../store/store";

/** Environment variables by their names. */
export type Variables = Readonly<Record<string, string>>;

interface SecretVariables {
  readonly variables: Variables;
  /** The names of those that the person may have, and somebody else in the chat may not. */
  readonly withheld: readonly string[];
}

/** What secrets are handed to, as the audit log tells it. */
export interface SecretUse {
  readonly toolName: string;
  /** Unknown of a terminal, in which anything may be typed. */
  readonly line?: string | undefined;
}

/** Whole files are written by a command: its beginning tells what it was. */
const MOST_LOGGED_LETTERS = 2000;

/**
 * The secrets that the restrictions open to a person's commands: none while no policy names any. Commands run what lies
 * in the chat's folder, so they have only what everybody may have who could put something there. Each counts as used,
 * and the audit log tells of it.
 */
export function takeSecretVariables(
  service: ServiceContext,
  person: Person,
  chat: ChatRecord,
  { toolName, line }: SecretUse,
): SecretVariables {
  const { store, clock } = service;
  const own = secretsOf(store, person.organization_id).filter(isOpenInRun(store, person, chat.canvas_id));
  const open = own.length > 0 ? openToAll(store, own, chat) : own;
  const withheld = own.filter((secret) => !open.includes(secret)).map(({ name }) => name);
  const now = clock.iso();
  return store.transaction(() => {
    const taken = open.flatMap((secret) => {
      const value = readValue(service, secret);
      return value === undefined ? [] : [{ ...secret, value }];
    });
    const command = line && loggedLine(line, taken);
    for (const { id, name, access_count } of taken) {
      organizationSecrets(store).patch(id, { access_count: access_count + 1, last_accessed_at: now });
      recordAuditEvent(service, "secret_accessed", person, {
        secret_id: id,
        secret_name: name,
        tool_name: toolName,
        ...(command && { arguments: { command } }),
      });
    }
    return { variables: Object.fromEntries(taken.map(({ name, value }) => [name, value])), withheld };
  });
}

/** Whether somebody's own commands beside a canvas would be given the same secrets. */
export function mayHave(store: Store, person: Person, canvasId: string, names: readonly string[]): boolean {
  return secretsOf(store, person.organization_id)
    .filter(({ name }) => names.includes(name))
    .every(isOpenInRun(store, person, canvasId));
}

/** Of some secrets those that all may have who run commands in a chat, or have done so before they left it. */
function openToAll(
  store: Store,
  secrets: readonly OrganizationSecretRecord[],
  chat: ChatRecord,
): readonly OrganizationSecretRecord[] {
  const users = people(store)
    .list()
    .filter(
      (each) =>
        chat.folder_user_ids?.includes(each.id) ||
        // Bots work in the chats of their own runs alone.
        (each.type === "user" && canRunCommands(store, each, chat)),
    );
  return users.reduce(
    (open, user) => (open.length > 0 ? open.filter(isOpenInRun(store, user, chat.canvas_id)) : open),
    secrets,
  );
}

/** What somebody is told who misses secrets that they have elsewhere. */
export function withheldNotice(names: readonly string[]): string {
  return `Not everybody who can run commands in this chat may have these secrets, so they aren't set: ${names.join(", ")}`;
}

/** A model that has seen a value may write it out; the log still names only the secret. */
function loggedLine(
  line: string,
  taken: readonly { readonly name: string; readonly value: string }[],
): string {
  const safe = taken.reduce((text, { name, value }) => text.replaceAll(value.trim(), () => `$${name}`), line);
  return safe.length > MOST_LOGGED_LETTERS ? `${safe.slice(0, MOST_LOGGED_LETTERS)}…` : safe;
}

/** Undefined where the key was lost, as in a copy of the records alone: commands run without the secret then. */
function readValue(service: ServiceContext, { id, encrypted_value }: OrganizationSecretRecord) {
  try {
    return decrypt(service, encrypted_value, id);
  } catch {
    console.error(`${id} can't be decrypted: replace its value`);
    return undefined;
  }
}

/** An automation that says nothing of secrets is given those of the person. */
function isOpenInRun(
  store: Store,
  person: Person,
  canvasId: string,
): (secret: OrganizationSecretRecord) => boolean {
  const isOwn = isOpenTo(effectivePolicy(store, person));
  const policy = runSystemPolicy(store, canvasId, "secrets");
  if (!policy) return isOwn;
  const isNamed = isOpenTo(policy);
  if (runGrantsAccess(store, canvasId, person)) return isNamed;
  return (secret) => isOwn(secret) && isNamed(secret);
}

function isOpenTo(policy: EffectiveRestrictionPolicy | null): (secret: OrganizationSecretRecord) => boolean {
  const system = policy?.system_overrides?.find(({ key }) => key === "secrets");
  return ({ id }) => {
    const own = system?.resource_overrides?.find(({ resource_id }) => resource_id === id);
    return (own ?? system)?.access.value === "full_access";
  };
}
