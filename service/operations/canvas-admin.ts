import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import { automations, automationsOfCanvas } from "../records/automations";
import { tellTurnedOff } from "../records/canvas-notices";
import { canvases } from "../records/canvases";
import { operations } from "./operations";

export const canvasAdmin = operations({
  // Admins may do this without a right to the canvas itself. Its creator learns of it, and why.
  adminUpdateCanvas({ user, path, body, store, service }) {
    if (user.role !== "admin") throw forbidden("Only admins can turn off automations");
    const canvas = canvases(store).get(path.canvas_id);
    if (canvas?.organization_id !== user.organization_id) throw notFound("Automation");
    if (body.enabled !== false) throw new ServiceError(422, "Admins can only turn automations off");
    const found = automationsOfCanvas(store, canvas.id);
    if (found.length === 0) throw notFound("Automation");
    const reason = body.reason?.trim() || null;
    store.transaction(() => {
      for (const { id } of found) automations(store).patch(id, { enabled: false });
      recordAuditEvent(service, "automation_changed", user, { canvas_id: canvas.id, enabled: false, reason });
      tellTurnedOff(service, user, canvas, reason);
    });
    return { data: null };
  },
});
