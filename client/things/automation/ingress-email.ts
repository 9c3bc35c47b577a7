import type { EventTrigger } from "@/api/types";
import { env } from "@/shared/env/page-env";

/** The address whose mail starts an automation: the one its trigger was given, or the one that follows from its id. */
export function getAutomationIngressEmail(
  automationId: string | undefined,
  trigger?: Pick<EventTrigger, "event_type" | "data">,
): string | null {
  const address = trigger?.event_type === "ingress_email.received" ? trigger.data?.email_address : undefined;
  if (typeof address === "string") return address;
  if (!automationId) return null;
  const handle = automationId.slice(automationId.lastIndexOf("_") + 1);
  return `korvel-agent-${handle}@${env.INGRESS_EMAIL_DOMAIN}`;
}
