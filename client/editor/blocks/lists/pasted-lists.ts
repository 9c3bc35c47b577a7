import { Extension } from "@tiptap/core";
import { Plugin, PluginKey } from "@tiptap/pm/state";

/** Word processors write the items of their lists as paragraphs, with the level in their style. */
const LEVEL = /mso-list:[^;]*\blevel(\d+)/i;
/** The part of such a paragraph that shows its dot or number. */
const MARKER = /mso-list:\s*ignore/i;
const NUMBER = /^\s*(?:\d+|[a-z]+)[.)]/i;

/** Makes lists of the lists that are pasted from word processors. */
export const pastedLists = Extension.create({
  name: "pastedLists",
  addProseMirrorPlugins: () => [
    new Plugin({ key: new PluginKey("pastedLists"), props: { transformPastedHTML: withLists } }),
  ],
});

function withLists(markup: string): string {
  if (!LEVEL.test(markup)) return markup;
  const page = new DOMParser().parseFromString(markup, "text/html");
  /** The list that grows, and on each level below it the last one. */
  let lists: HTMLElement[] = [];
  for (const line of page.querySelectorAll("p, h1, h2, h3, h4, h5, h6")) {
    const level = Number(LEVEL.exec(line.getAttribute("style") ?? "")?.[1]);
    if (!level) continue;
    const kind = NUMBER.test(takeMarker(line)) ? "ol" : "ul";
    if (line.previousElementSibling !== lists[0]) lists = [];
    const isOtherKind = (lists[level - 1]?.localName ?? kind) !== kind;
    lists.length = Math.min(lists.length, isOtherKind ? level - 1 : level);
    while (lists.length < level) {
      const list = page.createElement(kind);
      const parent = lists.at(-1);
      if (parent) (parent.lastElementChild ?? parent.appendChild(page.createElement("li"))).append(list);
      else line.before(list);
      lists.push(list);
    }
    const item = page.createElement("li");
    item.append(...line.childNodes);
    lists.at(-1)?.append(item);
    line.remove();
  }
  return page.body.innerHTML;
}

function takeMarker(line: Element): string {
  const marker = [...line.querySelectorAll("span")].find((part) =>
    MARKER.test(part.getAttribute("style") ?? ""),
  );
  marker?.remove();
  return marker?.textContent ?? "";
}
