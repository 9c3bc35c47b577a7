import type { McpServer } from "@/api/types";

/** A pattern with one place to fill in: `Bearer {API key}`. */
export interface UrlTemplate {
  readonly prefix: string;
  readonly placeholder: string;
  readonly suffix: string;
}

export interface HeaderTemplate extends UrlTemplate {
  /** The header's name. */
  readonly header: string;
}

function parseTemplate(pattern: string | null | undefined): UrlTemplate | undefined {
  const match = pattern?.match(/^([^{]*)\{([^}]*)\}(.*)$/s);
  if (!match) return undefined;
  const [, prefix = "", placeholder = "", suffix = ""] = match;
  return { prefix, placeholder, suffix };
}

/** The header in which a listed server wants its key. */
export function headerTemplateOf(server: McpServer | undefined): HeaderTemplate | undefined {
  const [first] = Object.entries(server?.custom_headers_template ?? {});
  const template = parseTemplate(first?.[1]);
  return first && template && { ...template, header: first[0] };
}

/** The address of a listed server that is another one for every store. */
export function urlTemplateOf(server: McpServer | undefined): UrlTemplate | undefined {
  return parseTemplate(server?.url_template);
}

/** What somebody typed or pasted of their store's address, as the place in the template takes it. */
export function storeName(typed: string, { suffix }: UrlTemplate): string {
  const host = typed
    .trim()
    .replace(/^[a-z]+:\/\//i, "")
    .replace(/[/\\?#].*$/, "")
    .toLowerCase();
  const domain = suffix.replace(/\/.*$/, "");
  return domain && host.endsWith(domain) ? host.slice(0, -domain.length) : host;
}
