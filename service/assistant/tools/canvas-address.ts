import { notFound } from "../../contract/service-error";
import type { CanvasRecord } from "../../records/canvases";
import { canvasFor } from "../../rights/canvases-and-folders";
import type { ToolCall, ToolPlace } from "./tool";

/** The address at which people open a canvas. */
export function canvasAddress({ service }: Pick<ToolPlace, "service">, id: string, chatId?: string): string {
  return `${service.address}/m/${id}${chatId ? `?chatId=${chatId}` : ""}`;
}

/** The canvas behind an address or an id, as it reads at this moment, if the asker may open it. */
export function openCanvas({ service, asker, chat }: ToolPlace, named?: string): CanvasRecord {
  const id = named ? canvasIdIn(named) : chat.canvas_id;
  const canvas = canvasFor(service.store, asker, id, "viewer");
  return service.readCanvas(id) ?? canvas;
}

/** A model names canvases by their addresses or by their ids. */
export function canvasIdIn(text: string): string {
  const [id] = /\bmemo_\w+/.exec(text) ?? [];
  if (!id) throw notFound("Canvas");
  return id;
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
