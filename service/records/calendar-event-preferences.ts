/*
 * Keeps what was chosen for a calendar event under its iCal uid, split over two collections: one
 * record per person and one per organisation. `storeEventPreferences` divides an update between
 * the two, and `eventPreferencesAnswer` merges them again for one person. `notesWishes` reads the
 * organisation's half alone, starting from a canvas. A missing record means the defaults, which
 * `preferencesOf` fills in.
 */
import type { CalendarEventPreferences, CalendarEventPreferencesUpdate } from "@/api/types";
import { collection, type Store, type StoredRecord } from "../store/store";
import { calendarEvents } from "./calendar-events";
import type { CanvasRecord } from "./canvases";
import { folders } from "./folders";
import type { Person } from "./people";

/** What a person has chosen for themselves, for every occurrence of an event. */
interface OwnPreferences extends StoredRecord {
  readonly user_id: string;
  readonly mute_notifications: boolean;
  readonly auto_record: boolean;
}

/** What holds for everybody of the organisation who takes notes there. */
interface SharedPreferences extends StoredRecord {
  readonly organization_id: string;
  readonly transcription_language: string | null;
  readonly custom_prompt: string | null;
  /** Who wrote that. */
  readonly prompted_by?: string | undefined;
  readonly folder_id: string | null;
}

/** How the people of a meeting want its notes. */
export interface NotesWishes {
  readonly text: string;
  readonly authorId: string | undefined;
}

export const ownPreferences = collection<OwnPreferences>("calendar-event-own-preferences");
export const sharedPreferences = collection<SharedPreferences>("calendar-event-shared-preferences");

/** Null when nothing was chosen. */
export function eventPreferencesAnswer(
  store: Store,
  person: Person,
  icalUid: string,
): CalendarEventPreferences | null {
  const own = ownPreferences(store).get(keyOf(person.id, icalUid));
  const shared = sharedPreferences(store).get(keyOf(person.organization_id, icalUid));
  // The person's own record lends its id if there is one, otherwise the organisation's does. For
  // person u1 of organisation o1 and event e that is "u1/e", or "o1/e" while only shared choices
  // exist, so the id can change between two answers.
  const stored = own ?? shared;
  return stored ? { preference_id: stored.id, ...preferencesOf(store, own, shared) } : null;
}

/** Those for the meeting whose notes stand in a canvas. */
export function notesWishes(
  store: Store,
  { organization_id, calendar_event_id }: Pick<CanvasRecord, "organization_id" | "calendar_event_id">,
): NotesWishes | undefined {
  // A canvas without an event, an event that isn't found and an event without an iCal uid all end
  // as undefined here, not as an error.
  const { ical_uid } = calendarEvents(store).get(calendar_event_id ?? "") ?? {};
  const shared = ical_uid ? sharedPreferences(store).get(keyOf(organization_id, ical_uid)) : undefined;
  return shared?.custom_prompt ? { text: shared.custom_prompt, authorId: shared.prompted_by } : undefined;
}

/** What is as it was from the start isn't kept. */
export function storeEventPreferences(
  store: Store,
  person: Person,
  { ical_uid, mute_notifications, auto_record, ...shared }: CalendarEventPreferencesUpdate,
): CalendarEventPreferences {
  const { id: user_id, organization_id } = person;
  const ownId = keyOf(user_id, ical_uid);
  const sharedId = keyOf(organization_id, ical_uid);
  // Both halves belong to one update, so they are written in one transaction and change together.
  store.transaction(() => {
    if (mute_notifications || auto_record) {
      ownPreferences(store).put({ id: ownId, user_id, mute_notifications, auto_record });
    } else ownPreferences(store).remove(ownId);
    const { transcription_language, folder_id } = shared;
    // A prompt of nothing but spaces counts as none, but any other is kept untrimmed: "  " becomes
    // null, " Be brief " keeps its spaces.
    const custom_prompt = shared.custom_prompt?.trim() ? shared.custom_prompt : null;
    if (transcription_language || folder_id || custom_prompt) {
      const before = sharedPreferences(store).get(sharedId);
      // The author changes only with the text: if B sets another language under A's prompt, A
      // stays its author. Beside a null prompt the field can name somebody too, which does no harm
      // because `notesWishes` looks at it only when there is a text.
      const prompted_by = custom_prompt === before?.custom_prompt ? before?.prompted_by : user_id;
      const choice = { transcription_language, folder_id, custom_prompt, prompted_by };
      sharedPreferences(store).put({ id: sharedId, organization_id, ...choice });
    } else sharedPreferences(store).remove(sharedId);
  });
  // Reads back what was stored, so the caller gets the merged view. If both records were removed
  // there is no id to give, only the defaults.
  return eventPreferencesAnswer(store, person, ical_uid) ?? { preference_id: null, ...preferencesOf(store) };
}

function preferencesOf(store: Store, own?: OwnPreferences, shared?: SharedPreferences) {
  const folder = shared?.folder_id ? folders(store).get(shared.folder_id) : undefined;
  return {
    mute_notifications: own?.mute_notifications ?? false,
    auto_record: own?.auto_record ?? false,
    transcription_language: shared?.transcription_language ?? null,
    custom_prompt: shared?.custom_prompt ?? null,
    // Nothing can be put into one that was deleted.
    folder_id: folder?.id ?? null,
  };
}

/** Begins with whose it is. */
function keyOf(ownerId: string, icalUid: string): string {
  // Stored records are found by this form alone, so changing it would cut off those already
  // written.
  return `${ownerId}/${icalUid}`;
}
