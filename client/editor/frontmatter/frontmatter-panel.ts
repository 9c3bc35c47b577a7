import { DOMSerializer, type Node } from "@tiptap/pm/model";
import type { NodeView, ViewMutationRecord } from "@tiptap/pm/view";
import { pluralize } from "@/client/core/format/words";
import { parseWikiClaims } from "@/client/editor/links/wiki-claims";
import { frontmatterRecord, writeFrontmatter } from "@/client/editor/markdown/frontmatter-yaml";
import type { FrontmatterForm } from "./frontmatter-form";

type Markup = Parameters<typeof DOMSerializer.renderSpec>[1];

/** A key or a list's dash at the beginning of a line, then the rest. */
const YAML_LINE = /^(\s*(?:- )?)(?:([^\s:#"'][^:]*)(:))?(.*)$/;

/** What a document says about itself, behind a line that opens. Only to read. */
export class FrontmatterPanel implements NodeView {
  readonly dom: HTMLElement;
  readonly #node: Node;

  constructor(node: Node, form: FrontmatterForm, storage: { isPanelOpen: boolean }) {
    this.#node = node;
    this.dom = draw(panelMarkup(node, form));
    this.dom.hidden = Object.keys(frontmatterRecord(node, false)).length === 0;
    const details = this.dom.querySelector("details");
    if (!details) return;
    details.open = storage.isPanelOpen;
    details.addEventListener("toggle", () => {
      storage.isPanelOpen = details.open;
    });
    // The caret stays in the text.
    this.dom.querySelector("summary")?.addEventListener("mousedown", (event) => event.preventDefault());
  }

  update(node: Node): boolean {
    return node === this.#node;
  }

  stopEvent(): boolean {
    return true;
  }

  ignoreMutation(_mutation: ViewMutationRecord): boolean {
    return true;
  }
}

function draw(markup: Markup): HTMLElement {
  return DOMSerializer.renderSpec(document, markup).dom as HTMLElement;
}

function panelMarkup(node: Node, form: FrontmatterForm): Markup {
  const attributes = { class: "frontmatter-panel posthog-sensitive", contenteditable: "false" };
  const yaml = writeFrontmatter(node).split("\n").slice(1, -1);
  return [
    "div",
    { ...attributes, "data-frontmatter": "", "data-shape": node.attrs.shape },
    ["details", summaryMarkup(node, form), ["div", { class: "frontmatter-yaml" }, ...yaml.map(lineMarkup)]],
  ];
}

function summaryMarkup({ attrs }: Node, form: FrontmatterForm): Markup {
  if (form !== "wiki") return ["summary", {}, "Metadata"];
  const { kind, claims } = attrs.hiddenFields;
  const count = parseWikiClaims(claims).length;
  return [
    "summary",
    {},
    "Wiki",
    ...(typeof kind === "string" && kind ? [["span", { "data-wiki-kind": "" }, kind]] : []),
    ...(count > 0
      ? [
          ["span", { "aria-hidden": "true" }, "·"],
          ["span", { "data-wiki-claim-count": "" }, `${count} ${pluralize("claim", count)}`],
        ]
      : []),
  ];
}

function lineMarkup(line: string): Markup {
  const [, dash = "", key = "", colon = "", rest = ""] = YAML_LINE.exec(line) ?? [];
  const muted = (text: string): Markup => ["span", { class: "frontmatter-sign" }, text];
  // An empty line keeps its height.
  return [
    "div",
    {},
    muted(dash),
    ["span", { class: "frontmatter-key" }, key],
    muted(colon),
    rest || "\u200b",
  ];
}
