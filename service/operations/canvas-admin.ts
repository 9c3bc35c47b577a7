/*
 * Lets an admin turn off a canvas's automations or install a skill for the whole organization. One
 * operation serves both and picks by whether force_installed is sent; being an admin and the
 * canvas's organization are checked before either.
 */
import { turnOffFor } from "../automations/turn-off";
import { notFound, ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import { automationsOfCanvas } from "../records/automations";
import { type CanvasRecord, canvases } from "../records/canvases";
import { checkIsAdmin } from "../rights/admins";
import { type OperationRequest, operations } from "./operations";

export const canvasAdmin = operations({
  // Admins may do this without a right to the canvas itself.
  adminUpdateCanvas(request) {
    const { user, path, body, store } = request;
    checkIsAdmin(user, "change this for everybody");
    const canvas = canvases(store).get(path.canvas_id);
    // A canvas that doesn't exist gives undefined here and fails the comparison as well.
    if (canvas?.organization_id !== user.organization_id) throw notFound("Canvas");
    // Only a missing field leads to turning off: false is a real choice and takes back an
    // installation.
    if (body.force_installed === undefined) turnOff(request, canvas);
    else installForAll(request, canvas, body.force_installed);
    return { data: null };
  },
});

function turnOff(
  { user, body, store, service }: OperationRequest<"adminUpdateCanvas">,
  canvas: CanvasRecord,
): void {
  // A missing value is refused just like true.
  if (body.enabled !== false) throw new ServiceError(422, "Admins can only turn automations off");
  if (automationsOfCanvas(store, canvas.id).length === 0) throw notFound("Automation");
  // A reason of blanks trims to an empty string and is passed on as null.
  turnOffFor(service, user, canvas, body.reason?.trim() || null);
}

function installForAll(
  { user, store, service }: OperationRequest<"adminUpdateCanvas">,
  canvas: CanvasRecord,
  force_installed: boolean,
): void {
  if (canvas.canvas_type !== "skill") throw notFound("Skill");
  // The change and its audit event are written together, so neither is kept without the other.
  store.transaction(() => {
    canvases(store).patch(canvas.id, { force_installed });
    recordAuditEvent(service, "skill_installed_for_all", user, { canvas_id: canvas.id, force_installed });
  });
}
