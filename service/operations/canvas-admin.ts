import { notFound, ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import { automations, automationsOfCanvas } from "../records/automations";
import { tellTurnedOff } from "../records/canvas-notices";
import { type CanvasRecord, canvases } from "../records/canvases";
import { checkIsAdmin } from "../rights/admins";
import { type OperationRequest, operations } from "./operations";

export const canvasAdmin = operations({
  // Admins may do this without a right to the canvas itself.
  adminUpdateCanvas(request) {
    const { user, path, body, store } = request;
    checkIsAdmin(user, "change this for everybody");
    const canvas = canvases(store).get(path.canvas_id);
    if (canvas?.organization_id !== user.organization_id) throw notFound("Canvas");
    if (body.force_installed === undefined) turnOff(request, canvas);
    else installForAll(request, canvas, body.force_installed);
    return { data: null };
  },
});

/** Its creator learns of it, and why. */
function turnOff(
  { user, body, store, service }: OperationRequest<"adminUpdateCanvas">,
  canvas: CanvasRecord,
): void {
  if (body.enabled !== false) throw new ServiceError(422, "Admins can only turn automations off");
  const found = automationsOfCanvas(store, canvas.id);
  if (found.length === 0) throw notFound("Automation");
  const reason = body.reason?.trim() || null;
  store.transaction(() => {
    for (const { id } of found) automations(store).patch(id, { enabled: false });
    recordAuditEvent(service, "automation_changed", user, { canvas_id: canvas.id, enabled: false, reason });
    tellTurnedOff(service, user, canvas, reason);
  });
}

function installForAll(
  { user, store, service }: OperationRequest<"adminUpdateCanvas">,
  canvas: CanvasRecord,
  force_installed: boolean,
): void {
  if (canvas.canvas_type !== "skill") throw notFound("Skill");
  store.transaction(() => {
    canvases(store).patch(canvas.id, { force_installed });
    recordAuditEvent(service, "skill_installed_for_all", user, { canvas_id: canvas.id, force_installed });
  });
}
