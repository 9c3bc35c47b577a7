/*
 * Shows which calendars of a connected account are chosen, and replaces that choice. Both
 * operations first fetch the account through one check of its owner, and both answer in the same
 * shape.
 */
import { notFound, ServiceError } from "../contract/service-error";
import {
  type CalendarRecord,
  type ConnectionAccount,
  connectionAccounts,
} from "../records/connection-accounts";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { operations } from "./operations";

export const calendars = operations({
  listConfiguredCalendars: ({ user, query, store }) => ({
    data: calendarAccount(store, user, query.account_id).calendars.map(calendarAnswer),
  }),

  replaceConfiguredCalendars({ user, query, body, store }) {
    const account = calendarAccount(store, user, query.account_id);
    const wanted = new Set(body.calendar_ids);
    const known = new Set(account.calendars.map(({ id }) => id));
    // Checked before anything is written, so one unknown id leaves the old choice as it was. An
    // empty list passes and deselects everything.
    if ([...wanted].some((id) => !known.has(id))) {
      throw new ServiceError(422, "One of these calendars isn't in this account any more");
    }
    // With calendars A and B and only B wanted, A becomes false and B true, whatever they were
    // before.
    const changed = account.calendars.map((calendar) => ({ ...calendar, selected: wanted.has(calendar.id) }));
    connectionAccounts(store).patch(account.id, { calendars: changed });
    return { data: changed.map(calendarAnswer) };
  },
});

type CalendarAccount = ConnectionAccount & { readonly calendars: readonly CalendarRecord[] };

function calendarAccount(store: Store, user: Person, id: string): CalendarAccount {
  const account = connectionAccounts(store).get(id);
  // A missing account, somebody else's and one without calendars all end in the same 404.
  if (account?.user_id !== user.id || !account.calendars) throw notFound("Calendar account");
  return { ...account, calendars: account.calendars };
}

function calendarAnswer({ selected, ...calendar }: CalendarRecord) {
  return { calendar, selected };
}
