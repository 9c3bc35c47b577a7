import { IANAZone } from "luxon";
import type { CurrentUser, OrganizationRole, User } from "@/api/types";
import { DAY_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { repeatedParts } from "../contract/repeated-parts";
import { fileAnswer, files, pictureAddress } from "../files/files";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import { hasDirectory, isPersonalEmail } from "./identity";
import { organizationAnswer, organizations } from "./organizations";
import { hasWords, plainText } from "./search";

/** A member or bot of one organisation. Somebody who belongs to two has a record, and an account, in each. */
export interface Person extends StoredRecord {
  readonly organization_id: string;
  readonly type: "user" | "bot";
  readonly email: string | null;
  readonly first_name: string | null;
  readonly last_name: string | null;
  readonly title: string | null;
  readonly description: string | null;
  readonly role: OrganizationRole;
  readonly status: "active" | "disabled";
  readonly timezone: string | null;
  readonly avatar_file_id: string | null;
  readonly onboarding_completed_at: string | null;
  /** The organisation's directory provides this person. */
  readonly directory_managed: boolean;
  readonly has_desktop_client: boolean;
  readonly support_access_granted_at: string | null;
  readonly default_transcription_language: string | null;
  readonly default_model: string | null;
  readonly default_coding_agent: string | null;
  readonly instructions: string | null;
  readonly navigation_rail_pins: readonly string[] | null;
  readonly use_24h_clock: boolean;
}

export const people = collection<Person>("people");

/** Who has an e-mail address, which is in small letters: one person for each organisation. */
export const peopleAt = lookup(people, ({ email }) => email);

const SUPPORT_ACCESS_MS = 30 * DAY_MS;

/** A member who has yet to be onboarded; whatever else is known is put over it. */
export function newPerson(id: string, organizationId: string): Person {
  return {
    id,
    organization_id: organizationId,
    type: "user",
    email: null,
    first_name: null,
    last_name: null,
    title: null,
    description: null,
    role: "member",
    status: "active",
    timezone: null,
    avatar_file_id: null,
    onboarding_completed_at: null,
    directory_managed: false,
    has_desktop_client: false,
    support_access_granted_at: null,
    default_transcription_language: null,
    default_model: null,
    default_coding_agent: null,
    instructions: null,
    navigation_rail_pins: null,
    use_24h_clock: true,
  };
}

export function fullName(person: Pick<Person, "first_name" | "last_name">): string | null {
  // Blanks alone are no name: nobody could see or press it.
  const names = [person.first_name, person.last_name].map((name) => name?.trim());
  return names.filter(Boolean).join(" ") || null;
}

/** In which time zone days and hours are told to somebody: their own, or else the organisation's. */
export function timeZoneFor(store: Store, person: Person | undefined): string {
  const organization = person && organizations(store).get(person.organization_id);
  const zones = [person?.timezone, organization?.default_timezone];
  return zones.find((zone) => zone && IANAZone.isValidZone(zone)) ?? "utc";
}

const users = repeatedParts<User>();

/** A person as others see them. */
export function userAnswer(service: ServiceContext, person: Person): User {
  return users(person, {
    id: person.id,
    email: person.email,
    full_name: fullName(person),
    first_name: person.first_name,
    last_name: person.last_name,
    type: person.type,
    title: person.title,
    description: person.description,
    profile_picture_url: pictureAddress(service, person.avatar_file_id),
    support_access_granted: hasSupportAccess(service, person),
    status: person.status,
    role: person.role,
    directory_managed: isSynced(service.store, person),
  });
}

/** The same by an id; null for nobody, and for who is there no more. */
export function userOf(service: ServiceContext, id: string | null | undefined): User | null {
  const person = id ? people(service.store).get(id) : undefined;
  return person ? userAnswer(service, person) : null;
}

/** Whether the organisation's directory keeps this person in step. */
export function isSynced(store: Store, person: Person): boolean {
  return person.directory_managed && hasDirectory(store, person.organization_id);
}

export function currentUserAnswer(service: ServiceContext, person: Person): CurrentUser {
  const organization = organizations(service.store).get(person.organization_id);
  if (!organization) throw new Error(`${person.id} belongs to no organisation`);
  const avatar = person.avatar_file_id && files(service.store).get(person.avatar_file_id);
  return {
    id: person.id,
    email: person.email ?? "",
    full_name: fullName(person),
    first_name: person.first_name,
    last_name: person.last_name,
    profile_picture_url: pictureAddress(service, person.avatar_file_id),
    role: person.role,
    timezone: person.timezone,
    organization_id: person.organization_id,
    organization: organizationAnswer(service, organization),
    onboarding_completed_at: person.onboarding_completed_at,
    effective_transcription_language:
      person.default_transcription_language ?? organization.default_transcription_language ?? null,
    support_access_granted: hasSupportAccess(service, person),
    has_desktop_client: person.has_desktop_client,
    instructions: person.instructions,
    navigation_rail_pins: person.navigation_rail_pins && [...person.navigation_rail_pins],
    title: person.title,
    description: person.description,
    avatar_file: avatar ? fileAnswer(service, avatar) : null,
    use_24h_clock: person.use_24h_clock,
    default_transcription_language: person.default_transcription_language,
    directory_managed: isSynced(service.store, person),
    has_personal_email: isPersonalEmail(person.email ?? ""),
    default_model: person.default_model,
    default_coding_agent: person.default_coding_agent,
  };
}

/** The support team may look into somebody's data for as long as they allow it. */
export function hasSupportAccess(
  { clock }: ServiceContext,
  { support_access_granted_at: granted }: Person,
): boolean {
  return granted !== null && clock.now() - Date.parse(granted) < SUPPORT_ACCESS_MS;
}

/** Each word begins a name or the address, so that "ana r" finds Ana Ruiz. */
export function matchesPerson(person: Person, words: readonly string[]): boolean {
  const email = plainText(person.email ?? "");
  return words.every((word) => hasWords(fullName(person) ?? "", [word]) || email.startsWith(word));
}
