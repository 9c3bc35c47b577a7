import type { QueuedMessage, QueuedMessageAction } from "@/api/types";
import type { ServiceContext } from "../context";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";
import { contentAnswer, keyAnswer, type StoredBlock } from "./chat-log";
import { type Person, userOf } from "./people";

/** A message on its way into a chat. Most pass through at once; the others wait until the assistant is free. */
export interface QueuedMessageRecord extends StoredRecord {
  readonly chat_id: string;
  readonly user_id: string;
  /** Who else has a say in it: the assistant opens for it only what they may open, too. */
  readonly said_by?: readonly string[];
  /** Nothing asks for the last answer anew. */
  readonly content: readonly StoredBlock[];
  readonly run_policy: QueuedMessage["run_policy"];
  /** The message is meant for the assistant. */
  readonly is_for_assistant: boolean;
  readonly response_skipped: boolean;
  /** Somebody sent it from a client of theirs. */
  readonly is_in_person?: boolean;
  /** With which model, and how thoroughly, its sender wants it answered. */
  readonly model?: string | null | undefined;
  readonly mode?: string | null | undefined;
  readonly idempotency_key?: string | undefined;
  readonly created_at: string;
  readonly updated_at: string;
}

export const queuedMessages = collection<QueuedMessageRecord>("queued-messages", "content");

export const queueOf = lookup(queuedMessages, ({ chat_id }) => chat_id);

export function willRunAssistant(message: QueuedMessageRecord): boolean {
  return message.is_for_assistant && !message.response_skipped;
}

export type AllowedAction = "edit" | "delete" | Exclude<QueuedMessageAction, "skip_responses_through">;

/** What somebody may do with a waiting message. It is its sender's, and much depends on whether the assistant works. */
export function allowedActions(
  message: QueuedMessageRecord,
  person: Person,
  isWorking: boolean,
): ReadonlySet<AllowedAction> {
  const runs = willRunAssistant(message);
  const isSteering = message.run_policy === "steer";
  const conditions: Record<AllowedAction, boolean> = {
    edit: message.content.length > 0,
    delete: true,
    force_send: !isWorking || !runs,
    interrupt: isWorking && runs,
    steer: isWorking && runs && !isSteering,
    unsteer: isSteering,
    skip_response: runs && !isSteering,
    restore_response: message.response_skipped,
  };
  const isOwn = message.user_id === person.id;
  const allowed = Object.entries(conditions).filter(([, isAllowed]) => isOwn && isAllowed);
  return new Set(allowed.map(([action]) => action as AllowedAction));
}

export function queuedMessageAnswer(
  service: ServiceContext,
  message: QueuedMessageRecord,
  status: "pending" | "processing",
  allowed: ReadonlySet<AllowedAction>,
): QueuedMessage {
  const user = userOf(service, message.user_id);
  return {
    id: message.id,
    transport_type: "korvel",
    status,
    run_policy: message.run_policy,
    priority: 0,
    will_run_agent: willRunAssistant(message),
    response_skipped: message.response_skipped,
    created_at: message.created_at,
    updated_at: message.updated_at,
    user,
    invoked_by_user: null,
    message: {
      id: message.id,
      role: "user",
      created_at: message.created_at,
      content: contentAnswer(service, message.content),
      user,
      queued_message_id: message.id,
      ...keyAnswer(message),
    },
    can_edit: allowed.has("edit"),
    can_delete: allowed.has("delete"),
    can_force_send: allowed.has("force_send"),
    can_interrupt: allowed.has("interrupt"),
    can_skip_response: allowed.has("skip_response"),
    can_restore_response: allowed.has("restore_response"),
    can_steer: allowed.has("steer"),
    can_unsteer: allowed.has("unsteer"),
  };
}
