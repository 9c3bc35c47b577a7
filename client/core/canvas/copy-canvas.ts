import type { Canvas } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { resourceHref } from "@/client/core/links/resource-links";
import { canvasTextQueryOptions } from "@/client/core/queries/canvases";
import { env } from "@/shared/env/page-env";
import { isAutomationCanvasType } from "./canvas-type";

/** Puts the address of the canvas's page on the web on the clipboard. */
export async function copyCanvasShareLink(canvas: Pick<Canvas, "id" | "canvas_type">): Promise<void> {
  const kind = isAutomationCanvasType(canvas) ? "automation" : "canvas";
  await navigator.clipboard.writeText(resourceHref({ kind, id: canvas.id }, env.KORVEL_WEB_BASE_URL));
}

/** Puts the document as markdown on the clipboard, as it stands now: lists carry no text, and views an older one. */
export async function copyCanvasText(canvas: Pick<Canvas, "id">): Promise<void> {
  const { data } = await appQueryClient.fetchQuery(canvasTextQueryOptions(canvas.id));
  await navigator.clipboard.writeText(data.content ?? "");
}
