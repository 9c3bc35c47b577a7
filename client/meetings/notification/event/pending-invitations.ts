import type { CanvasPermission } from "@/api/types";
import { DAY_MS } from "@/shared/durations";

const RESEND_AFTER_MS = DAY_MS;

/** The addresses whose invitation nobody answered for a day. Those that others look after are left out. */
export function invitationsToResend(
  permissions: readonly CanvasPermission[] | undefined,
  now: number,
): string[] {
  return (permissions ?? []).flatMap(({ grantee_type, email, invitation_sent_at: sentAt, mutable }) => {
    if (grantee_type !== "pending_invitation" || !email || mutable === false) return [];
    return sentAt && now - Date.parse(sentAt) <= RESEND_AFTER_MS ? [] : email;
  });
}

interface InvitedNames {
  /** One or two addresses, or the first one with `others`. */
  readonly text: string;
  /** Those that stand behind a number. */
  readonly others?: { readonly label: string; readonly list: string };
}

export function invitedNames(emails: readonly string[]): InvitedNames {
  const [first = "", ...others] = emails;
  if (others.length < 2) return { text: emails.join(" and ") };
  const list = `${others.slice(0, -1).join(", ")} and ${others.at(-1)}`;
  return { text: `${first} and `, others: { label: `${others.length} others`, list } };
}
