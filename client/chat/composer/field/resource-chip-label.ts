/*
 * Gives a link to a folder, canvas or automation its label by reading the page through the query
 * client. A wiki link gives null without any request. A failed read rejects the promise, so the
 * caller must be ready to catch it.
 */
import type { QueryClient } from "@tanstack/react-query";
import {
  type LabelledResourceLink,
  type ResourceLink,
  resourceHref,
  resourceKinds,
} from "@/client/core/links/resource-links";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { MINUTE_MS } from "@/shared/durations";
import { env } from "@/shared/env/page-env";

/**
 * A page read less than this long ago is answered from the query cache, so pasting the same link
 * twice in a row costs one request.
 */
const STALE_MS = MINUTE_MS;

/** The title of a linked page. A canvas that turns out to be an agent's becomes a link to the agent. */
export async function resolveResourceChipLabel(
  queryClient: QueryClient,
  resource: ResourceLink,
): Promise<LabelledResourceLink | null> {
  if (resource.kind === "wiki") return null;
  if (resource.kind === "folder") {
    const query = { ...folderQueryOptions(resource.id), staleTime: STALE_MS };
    const { data: folder } = await queryClient.fetchQuery(query);
    return { ...resource, label: folder.name || "Untitled folder" };
  }
  const query = { ...canvasQueryOptions(resource.id), staleTime: STALE_MS };
  const { data: canvas } = await queryClient.fetchQuery(query);
  if (resource.kind === "automation") {
    return { ...resource, label: canvas.title || resourceKinds.automation.fallbackLabel };
  }
  if (canvas.canvas_type !== "agent") return { ...resource, label: canvas.title || "Untitled canvas" };
  // Kind and href are made anew together, since the given href still points to a canvas: canvas
  // "c1" of type "agent" comes back as automation "c1" with an automation's address.
  const automation = { kind: "automation", id: resource.id } as const;
  const href = resourceHref(automation, env.KORVEL_WEB_BASE_URL);
  return { ...automation, href, label: canvas.title || "Untitled automation" };
}
