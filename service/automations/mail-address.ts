import { INGRESS_DOMAIN } from "@/shared/env/record";

/** Where mail for an automation goes. It follows from the id of its canvas. */
export function mailAddressOf(canvasId: string): string {
  return `korvel-agent-${canvasId.slice(canvasId.lastIndexOf("_") + 1)}@${INGRESS_DOMAIN}`;
}
