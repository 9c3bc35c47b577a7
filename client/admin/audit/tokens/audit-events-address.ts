import { env } from "@/shared/env/page-env";

/** Where outside log systems read the audit log. */
export const auditEventsAddress = `${env.KORVEL_API_BASE_URL}/audit/events`;
