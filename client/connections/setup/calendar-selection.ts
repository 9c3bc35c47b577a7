import type { QueryClient } from "@tanstack/react-query";
import type { ConfiguredCalendar } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { apiQueryOptions } from "@/client/core/api/queries";
import { saveShownAtOnce } from "@/client/core/api/shown-changes";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** The last save of each account. Every save carries the whole selection, so they must arrive in their order. */
const lastSaves = new Map<string, Promise<void>>();

/** The calendars of a connected account, in the order in which they are shown. */
export function configuredCalendarsQuery(accountId: string) {
  return apiQueryOptions("get", "/calendar/configured_calendars", {
    params: { query: { account_id: accountId } },
  });
}

/** Starts or ends the syncing of one calendar. It shows at once, and is taken back with a message when it fails. */
export function selectCalendar(
  queryClient: QueryClient,
  accountId: string,
  calendarId: string,
  selected: boolean,
): Promise<void> {
  const { queryKey } = configuredCalendarsQuery(accountId);
  const change = {
    answers: { queryKey },
    update: (answer: unknown) => withSelection(answer as CalendarList, calendarId, selected),
  };
  const earlier = lastSaves.get(accountId);
  const save = saveShownAtOnce(
    queryClient,
    () => [change],
    async () => {
      await earlier;
      const calendars = queryClient.getQueryData(queryKey)?.data;
      // Signed out meanwhile: an empty selection would end all syncing.
      if (!calendars) return;
      const { error } = await apiClient.PUT("/calendar/configured_calendars", {
        params: { query: { account_id: accountId } },
        body: {
          calendar_ids: calendars.filter((entry) => entry.selected).map(({ calendar }) => calendar.id),
        },
      });
      if (error) throw error;
    },
  ).catch((error) => {
    showErrorToast(error);
    void queryClient.invalidateQueries({ queryKey });
  });
  lastSaves.set(accountId, save);
  return save;
}

interface CalendarList {
  readonly data: readonly ConfiguredCalendar[];
}

function withSelection(list: CalendarList, calendarId: string, selected: boolean): CalendarList {
  return {
    ...list,
    data: list.data.map((entry) => (entry.calendar.id === calendarId ? { ...entry, selected } : entry)),
  };
}
