import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { mentionLinkClassName } from "@/client/core/mentions/mention-chip";
import { appPath, canvasIdFromHref, decodeSegment, folderIdFromHref, webAddress } from "./link-address";
import { typeIdPrefix, withMemoPrefix } from "./type-ids";

/** A page of the client that texts link to. */
export type Resource =
  | { readonly kind: "canvas" | "folder" | "automation"; readonly id: string }
  /** Without a key it is the wiki's first page. */
  | { readonly kind: "wiki"; readonly key?: string };

export type ResourceKind = Resource["kind"];
export type ResourceLink = Resource & { readonly href: string };
export type LabelledResourceLink = ResourceLink & { readonly label: string };

/** Icons go by their names in the kit. */
export const resourceKinds = {
  canvas: { icon: "IconNotepad", fallbackLabel: capitalize(entityLabels.canvas) },
  folder: { icon: "IconFolder2", fallbackLabel: capitalize(entityLabels.folder) },
  automation: { icon: "IconPlayCircle", fallbackLabel: capitalize(entityLabels.automation) },
  wiki: { icon: "IconBooks", fallbackLabel: "Wiki" },
} as const satisfies Record<ResourceKind, { icon: string; fallbackLabel: string }>;

const AUTOMATION_PATH = /^\/(?:agents|automations)\/([^/]+)\/?$/;
const WIKI_PATH = /^\/wiki(?:\/([a-z0-9]+(?:-[a-z0-9]+)*))?\/?$/;
const MARKDOWN_LINK = /\[((?:\\[\s\S]|[^\]\\])*)\]\(([^)\s]+)\)/g;

/** The page that an address names as a whole: one with a query or a fragment asks for more than the page. */
export function parseResourceLink(address: string, webBaseUrl: string): ResourceLink | undefined {
  const text = address.trim();
  if (text === "" || !URL.canParse(text, webBaseUrl)) return undefined;
  const url = new URL(text, webBaseUrl);
  if (url.username || url.password || url.search || url.hash) return undefined;
  const resource = resourceAt(url.href, webBaseUrl);
  return resource && { ...resource, href: resourceHref(resource, webBaseUrl) };
}

export function resourcePath(resource: Resource): string {
  switch (resource.kind) {
    case "canvas":
      return `/m/${encodeURIComponent(resource.id)}`;
    case "folder":
      return `/folders/${encodeURIComponent(resource.id)}`;
    case "automation":
      return `/agents/${encodeURIComponent(resource.id)}`;
    case "wiki":
      return resource.key ? `/wiki/${encodeURIComponent(resource.key)}` : "/wiki";
  }
}

export function resourceHref(resource: Resource, webBaseUrl: string): string {
  return webAddress(resourcePath(resource), webBaseUrl);
}

/** The link as people and the assistant read it in a markdown text. */
export function resourceMarkdownLink(
  resource: Resource & { readonly label: string; readonly webBaseUrl: string },
): string {
  const label = resource.label.replaceAll(/\s+/g, " ").trim();
  return `[${label.replaceAll(/[\\[\]]/g, "\\$&")}](${resourceHref(resource, resource.webBaseUrl)})`;
}

/** Cuts a markdown text at its links to pages of the client; all other links stay in the text. */
export function splitResourceLinks(text: string, webBaseUrl: string): (string | LabelledResourceLink)[] {
  const pieces: (string | LabelledResourceLink)[] = [];
  let end = 0;
  for (const match of text.matchAll(MARKDOWN_LINK)) {
    const [source, escapedLabel = "", address = ""] = match;
    const link = parseResourceLink(address, webBaseUrl);
    const label = escapedLabel.replaceAll(/\\([\\[\]])/g, "$1");
    if (!link || !isMeaningfulLinkLabel(label, address, link)) continue;
    if (match.index > end) pieces.push(text.slice(end, match.index));
    pieces.push({ ...link, label });
    end = match.index + source.length;
  }
  if (end < text.length) pieces.push(text.slice(end));
  return pieces;
}

/** Whether somebody named the link, instead of repeating its address. */
export function isMeaningfulLinkLabel(label: string, address: string, link: ResourceLink): boolean {
  const name = label.trim();
  return name !== "" && name !== address && name !== link.href;
}

/** An inline link to a page of the client: like a mention, with its icon on the line of the text. */
export function resourceLinkClassName(...classNames: (string | undefined)[]): string {
  return mentionLinkClassName("[&_svg]:inline [&_svg]:align-[-0.125em]", ...classNames);
}

function resourceAt(href: string, webBaseUrl: string): Resource | undefined {
  const canvasId = retyped(canvasIdFromHref(href, webBaseUrl));
  if (canvasId) return { kind: "canvas", id: canvasId };

  const folderId = folderIdFromHref(href, webBaseUrl);
  if (folderId && typeIdPrefix(folderId) === "folder") return { kind: "folder", id: folderId };

  const path = appPath(href, webBaseUrl) ?? "";
  const automationId = retyped(decodeSegment(path.match(AUTOMATION_PATH)?.[1] ?? ""));
  if (automationId) return { kind: "automation", id: automationId };

  const wiki = path.match(WIKI_PATH);
  if (!wiki) return undefined;
  return wiki[1] ? { kind: "wiki", key: wiki[1] } : { kind: "wiki" };
}

function retyped(id: string | undefined): string | null {
  return id ? withMemoPrefix(id) : null;
}
