import { notFound } from "../../contract/service-error";
import type { CanvasRecord } from "../../records/canvases";
import { canvasFor } from "../../rights/canvases-and-folders";
import type { ToolCall, ToolPlace } from "./tool";

/** Where people open a canvas. */
export function canvasAddress({ service }: ToolPlace, id: string, chatId?: string): string {
  return `${service.address}/m/${id}${chatId ? `?chatId=${chatId}` : ""}`;
}

/** The canvas behind an address or an id, as it reads at this moment, if the asker may open it. */
export function openCanvas({ service, asker, chat }: ToolPlace, named?: string): CanvasRecord {
  const id = named ? /\bmemo_\w+/.exec(named)?.[0] : chat.canvas_id;
  if (!id) throw notFound("Canvas");
  const canvas = canvasFor(service.store, asker, id, "viewer");
  return service.readCanvas(id) ?? canvas;
}

/** Lets people see under the call what it has found. */
export function showFound(call: ToolCall, type: string, name: string, url: string): void {
  const source = type === "page" ? "web" : "korvel";
  call.turn.report({
    type: "resource_query_result",
    tool_use_id: call.id,
    resource_source: source,
    resource_type: type,
    resource_name: name,
    url,
  });
}
