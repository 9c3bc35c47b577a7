import { linkTargetFor, resolveLinkHref } from "@/client/core/links/link-address";
import {
  type LabelledResourceLink,
  type ResourceLink,
  resourceKinds,
  resourceLinkClassName,
  resourceMarkdownLink,
  resourcePath,
} from "@/client/core/links/resource-links";
import { mentionChipClassName, mentionLinkClassName } from "@/client/core/mentions/mention-chip";
import { createIconElement } from "@/client/kit/icons/icon-element";
import { env } from "@/shared/env/page-env";
import { type MentionToken, parseMentionTokens } from "@/shared/mentions/mention-tokens";

/** The text that a chip stands for in the message. */
const CHIP_TEXT = "data-composer-text";
/** The attribute with the address in the client to which a chip leads. */
const CHIP_PATH = "data-app-path";

/** Before these a text goes on without a space. */
const FOLLOWS_CLOSELY = /^[\s,.;:!?)\]}'"’”]/;

/** Stands for a mention while the message is being written. */
export function createMentionChip(token: string): HTMLElement {
  const [mention] = parseMentionTokens(token);
  const isMention = typeof mention === "object";
  const chip =
    isMention && mention.kind === "user" ? createUserLink(mention) : document.createElement("span");
  if (!(chip instanceof HTMLAnchorElement)) chip.className = mentionChipClassName();
  chip.contentEditable = "false";
  chip.setAttribute(CHIP_TEXT, token);
  chip.textContent = isMention ? `@${mention.fallbackLabel || mention.target}` : token;
  return chip;
}

function createUserLink({ target }: MentionToken): HTMLAnchorElement {
  const chip = createLink(`/users/${encodeURIComponent(target)}`);
  chip.className = mentionLinkClassName();
  return chip;
}

/** Stands for a page of the client that the message links to. */
export function createResourceChip(
  resource: ResourceLink,
  label: string = resourceKinds[resource.kind].fallbackLabel,
): HTMLAnchorElement {
  const chip = createLink(resource.href, resourcePath(resource));
  chip.contentEditable = "false";
  fillResourceChip(chip, { ...resource, label });
  return chip;
}

/** Shows another label, or the resource that a link turned out to lead to. */
export function fillResourceChip(chip: HTMLAnchorElement, resource: LabelledResourceLink): void {
  const icon = createIconElement(resourceKinds[resource.kind].icon);
  icon.setAttribute("class", "mr-[0.2em] size-[1.1em]");
  chip.className = resourceLinkClassName();
  chip.title = resource.href;
  chip.setAttribute(CHIP_PATH, resourcePath(resource));
  chip.setAttribute(CHIP_TEXT, resourceMarkdownLink({ ...resource, webBaseUrl: env.KORVEL_WEB_BASE_URL }));
  chip.replaceChildren(icon, resource.label);
}

function createLink(address: string, path = address): HTMLAnchorElement {
  const webBaseUrl = env.KORVEL_WEB_BASE_URL;
  const href = resolveLinkHref(address, { isDesktopClient: env.DESKTOP_ENV, webBaseUrl });
  const link = document.createElement("a");
  if (href) link.href = href;
  link.target = linkTargetFor(address, webBaseUrl);
  link.rel = "noopener noreferrer";
  link.draggable = false;
  link.setAttribute(CHIP_PATH, path);
  return link;
}

/** The text that a chip puts into the message; nothing for other elements. */
export function chipText(element: Element): string | null {
  return element.getAttribute(CHIP_TEXT);
}

export interface LinkChip {
  readonly element: HTMLElement;
  readonly path: string;
}

/** The chip that a click landed in, if it leads anywhere. */
export function linkChipAt(target: EventTarget): LinkChip | null {
  const element = target instanceof Element ? target.closest<HTMLElement>(`[${CHIP_PATH}]`) : null;
  const path = element?.getAttribute(CHIP_PATH);
  return element && path ? { element, path } : null;
}

/** Puts a chip in place of typed text, with a space on each side where words would touch it. */
export function insertChipAtRange(textNode: Text, start: number, end: number, chip: HTMLElement): void {
  if (!textNode.parentNode) return;
  const before = textNode.data.slice(0, start);
  const after = textNode.data.slice(end);
  const preceding = before || (textNode.previousSibling?.textContent ?? "");
  const rest = document.createTextNode(FOLLOWS_CLOSELY.test(after) ? after : ` ${after}`);
  textNode.data = /\S$/.test(preceding) ? `${before} ` : before;
  textNode.after(chip, rest);
  document.getSelection()?.collapse(rest, /^\s/.test(rest.data) ? 1 : 0);
}
