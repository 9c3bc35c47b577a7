/*
 * Reads the audit log's filters from an address. Its dates may be a day alone, as dateTimeText
 * asks for no time.
 */
import { auditEventTypes } from "@/shared/audit/audit-event-types";
import { checked, dateTimeText, knownValues, type RawSearch } from "./search-rules";

export function validateAuditLogSearch(search: RawSearch) {
  return checked({
    event_type: knownValues(search.event_type, auditEventTypes),
    user_id: texts(search.user_id),
    sent_at_from: dateTimeText(search.sent_at_from),
    sent_at_to: dateTimeText(search.sent_at_to),
  });
}

function texts(value: unknown): string[] | undefined {
  // Wrapping and flattening lets one id and a list take the same path: ["user_ana", 3] becomes
  // ["user_ana"].
  const found = [value].flat().filter((member): member is string => typeof member === "string");
  return found.length > 0 ? found : undefined;
}
