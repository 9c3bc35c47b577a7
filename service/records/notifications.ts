import type { InboxNotification, NotificationTextPart } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { recordGroups } from "../store/record-groups";
import type { StoredRecord } from "../store/store";
import { isWantedInInbox } from "./notification-choices";
import { fullName, type Person } from "./people";

export type NotificationRecord = StoredRecord & InboxNotification & { readonly user_id: string };

/** What somebody is told, with the people and addresses in it as what they are. */
export interface NewNotification {
  readonly type: string;
  readonly parts: readonly NotificationTextPart[];
  /** In-app path, or an outside address. */
  readonly link?: string;
}

export const notifications = recordGroups<NotificationRecord>("notifications", "user_id");

/** Puts an entry into somebody's inbox, and tells their clients. Nothing happens if they don't want to hear of such. */
export function notify(
  { store, clock, userEvents }: Pick<ServiceContext, "store" | "clock" | "userEvents">,
  userId: string,
  { type, parts, link }: NewNotification,
): void {
  if (!isWantedInInbox(store, userId, type)) return;
  const text = { parts: [...parts] };
  notifications(store).put({
    id: createId("notification"),
    user_id: userId,
    type,
    created_at: clock.iso(),
    read_at: null,
    message: parts.map(({ plain_text }) => plain_text).join(""),
    content: { message: text },
    link: link ?? null,
  });
  userEvents.publish(userId, { event: "inbox_changed" });
}

export function textPart(text: string): NotificationTextPart {
  return { type: "text", plain_text: text, text };
}

export function personPart(person: Person): NotificationTextPart {
  const name = fullName(person) ?? person.email ?? "Somebody";
  return { type: "user_reference", plain_text: name, user_id: person.id, fallback_label: name };
}
