import { auditEventTypes } from "@/shared/audit/audit-event-types";
import { checked, dateTimeText, knownValues, type RawSearch } from "./search-rules";

export function validateAuditLogSearch(search: RawSearch) {
  return checked({
    event_type: knownValues(search.event_type, auditEventTypes),
    user_id: [search.user_id].flat().filter((id): id is string => typeof id === "string" && id !== ""),
    sent_at_from: dateTimeText(search.sent_at_from),
    sent_at_to: dateTimeText(search.sent_at_to),
  });
}
