import type { ShareGrantee } from "@/api/types";
import { countOf } from "@/client/core/format/words";

/** One of those to whom a listing is offered: everybody, the admins, a group or a person. */
export type ListingAudienceEntry = ShareGrantee;

/** As many as the service takes beside everybody. */
const MOST_ENTRIES = 100;

/** An audience while somebody chooses it. */
export interface AudienceDraft {
  /** Everybody in the organisation: whoever was picked beside that is kept in case it is switched off again. */
  readonly isWholeOrganization: boolean;
  readonly entries: readonly ListingAudienceEntry[];
  /** Why the last pick wasn't added. */
  readonly error: string | null;
}

const EVERYBODY: readonly ListingAudienceEntry[] = [{ grantee_type: "organization" }];

/** Begins with those a listing is for already, and a new one with everybody. */
export function toAudienceDraft(audience: readonly ListingAudienceEntry[] = EVERYBODY): AudienceDraft {
  const entries = audience.filter(({ grantee_type }) => grantee_type !== "organization");
  return { isWholeOrganization: entries.length < audience.length, entries, error: null };
}

/** Whoever was added stays beside everybody, so that the next version can be for them alone again. */
export function submittedAudience(draft: AudienceDraft): readonly ListingAudienceEntry[] {
  return draft.isWholeOrganization ? [...EVERYBODY, ...draft.entries] : draft.entries;
}

/** @param picked `__organization__`, `__admins__`, or an id after `user:` or `group:`. */
export function addAudienceEntry(draft: AudienceDraft, picked: string): AudienceDraft {
  if (picked === "__organization__") return { ...draft, isWholeOrganization: true };
  const { entries } = draft;
  if (entries.length >= MOST_ENTRIES) {
    return { ...draft, error: `Audience can contain at most ${MOST_ENTRIES} entries.` };
  }
  const entry = pickedEntry(picked);
  if (!entry || entries.some((each) => audienceEntryKey(each) === audienceEntryKey(entry))) return draft;
  return { ...draft, entries: [...entries, entry], error: null };
}

function pickedEntry(picked: string): ListingAudienceEntry | undefined {
  if (picked === "__admins__") return { grantee_type: "admins" };
  const [, kind, id] = /^(user|group):(.+)$/.exec(picked) ?? [];
  if (!id) return undefined;
  return kind === "user"
    ? { grantee_type: "user", grantee_user_id: id }
    : { grantee_type: "group", grantee_group_id: id };
}

/** The same for entries that name the same people. */
export function audienceEntryKey({
  grantee_type,
  grantee_user_id,
  grantee_group_id,
}: ListingAudienceEntry): string {
  return `${grantee_type}:${grantee_user_id ?? grantee_group_id ?? ""}`;
}

/** "Organization, 2 people, 1 group" */
export function summarizeAudience(audience: readonly ListingAudienceEntry[]): string {
  const count = (type: ListingAudienceEntry["grantee_type"]) =>
    audience.filter(({ grantee_type }) => grantee_type === type).length;
  const people = count("user");
  const groups = count("group");
  const parts = [
    count("organization") > 0 && "Organization",
    count("admins") > 0 && "Admins",
    people > 0 && `${people} ${people === 1 ? "person" : "people"}`,
    groups > 0 && countOf(groups, "group"),
  ];
  return parts.filter(Boolean).join(", ") || "Creator only";
}
