import { createElement, Fragment, type ReactNode } from "react";
import { detectLinks } from "@/client/core/links/link-detector";
import { DescriptionLink } from "./description-link";

export type DescriptionFormat = "html" | "text";

export interface ParsedDescription {
  readonly content: ReactNode;
  /** Whether spaces and line breaks of the text are its layout. */
  readonly keepsWhiteSpace: boolean;
}

/** Every other element becomes a `span`. Attributes stay behind, but for the address of a link. */
const ALLOWED_TAGS: Readonly<Record<string, { readonly tag: string; readonly className?: string }>> = {
  i: { tag: "em", className: "italic" },
  em: { tag: "em", className: "italic" },
  b: { tag: "strong", className: "font-semibold" },
  strong: { tag: "strong", className: "font-semibold" },
  u: { tag: "span", className: "underline" },
  div: { tag: "div" },
  p: { tag: "p", className: "my-1" },
  br: { tag: "br" },
  hr: { tag: "hr", className: "my-2 border-border" },
  ul: { tag: "ul", className: "list-inside list-disc" },
  ol: { tag: "ol", className: "list-inside list-decimal" },
  li: { tag: "li" },
};

/** Mail programs put addresses between angle brackets, where they would be read as tags. */
const BRACKETED_ADDRESS = /<((?:https?:\/\/|mailto:)[^\s<>]+|[^\s<>@/]+@[^\s<>@/]+)>/g;

/** Turns what a calendar provider says about an event into elements of ours. No markup of theirs reaches the page. */
export function parseEventDescription(description: string, format: DescriptionFormat): ParsedDescription {
  if (format === "text") return { content: textWithLinks(description), keepsWhiteSpace: true };
  const template = document.createElement("template");
  template.innerHTML = description.replaceAll(BRACKETED_ADDRESS, "&lt;$1&gt;");
  const { content } = template;
  if (![...content.querySelectorAll("*")].some(isKnown)) {
    return { content: textWithLinks(content.textContent ?? ""), keepsWhiteSpace: true };
  }
  const nodes = [...content.childNodes].map((node, index) => htmlNodeToElement(node, index));
  return { content: nodes, keepsWhiteSpace: false };
}

export function htmlNodeToElement(node: Node, index: number, convertText = true): ReactNode {
  if (node instanceof Text) {
    return convertText ? <Fragment key={index}>{textWithLinks(node.data)}</Fragment> : node.data;
  }
  if (!(node instanceof Element)) return null;
  const isLink = node.localName === "a";
  const children = [...node.childNodes].map((child, position) =>
    htmlNodeToElement(child, position, convertText && !isLink),
  );
  if (isLink) {
    return (
      <DescriptionLink key={index} href={node.getAttribute("href") ?? undefined}>
        {children}
      </DescriptionLink>
    );
  }
  const { tag, className } = ALLOWED_TAGS[node.localName] ?? { tag: "span" };
  const isEmpty = tag === "br" || tag === "hr";
  return createElement(tag, { key: index, className }, ...(isEmpty ? [] : children));
}

/** An element with a hyphen is somebody's own, of which a browser knows nothing either. */
function isKnown(element: Element): boolean {
  return (
    element instanceof HTMLElement &&
    !(element instanceof HTMLUnknownElement) &&
    !element.localName.includes("-")
  );
}

/** A text whose addresses are links. */
export function textWithLinks(text: string): ReactNode {
  const parts: ReactNode[] = [];
  let end = 0;
  for (const link of detectLinks(text)) {
    parts.push(text.slice(end, link.index));
    parts.push(
      <DescriptionLink key={link.index} href={link.url}>
        {link.text}
      </DescriptionLink>,
    );
    end = link.lastIndex;
  }
  parts.push(text.slice(end));
  return parts;
}
