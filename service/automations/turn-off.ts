/*
 * Turns off all automations of a canvas, records it and has the notice sent, within one store
 * transaction, so that the three steps belong together.
 */
import type { ServiceContext } from "../context";
import { recordAuditEvent } from "../records/audit-events";
import { automations, automationsOfCanvas } from "../records/automations";
import { tellTurnedOff } from "../records/canvas-notices";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";

/** An admin stops somebody's automation. Its creator learns of it, and why. */
export function turnOffFor(
  service: ServiceContext,
  admin: Person,
  canvas: CanvasRecord,
  reason: string | null,
): void {
  const { store } = service;
  store.transaction(() => {
    for (const { id } of automationsOfCanvas(store, canvas.id)) {
      automations(store).patch(id, { enabled: false });
    }
    // Recorded once for the canvas, however many automations it has, and even when there are none.
    recordAuditEvent(service, "automation_changed", admin, { canvas_id: canvas.id, enabled: false, reason });
    tellTurnedOff(service, admin, canvas, reason);
  });
}
