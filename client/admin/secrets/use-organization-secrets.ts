import { useQueryClient } from "@tanstack/react-query";
import { DateTime } from "luxon";
import { useApiQuery } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";

/** The organisation's secrets without their values, which nobody is ever told again. */
export function useOrganizationSecrets({ enabled = true } = {}) {
  const query = useApiQuery("get", "/organization/secrets", {}, { enabled });
  return { ...query, secrets: query.data && (query.data.data.secrets ?? []) };
}

/** Has the lists read again after a change; the promise ends when they are. */
export function useInvalidateOrganizationSecrets() {
  const queryClient = useQueryClient();
  return () => queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/organization/secrets") });
}

export function useSecretTimeLabel() {
  const uses24HourClock = useUses24HourClock();
  return (time: string | null | undefined) =>
    time ? formatDateTimeLabel(DateTime.fromISO(time), uses24HourClock) : "Never";
}
