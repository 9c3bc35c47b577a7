/*
 * Draws frontmatter as a details element that ProseMirror leaves alone. The constructor fills it
 * with the React claims panel if the form is "wiki" and the canvas API offers one, else with the
 * YAML as coloured lines. Later nodes come through update, which either passes them on to React or
 * has the whole panel built again. Whether it is open lives in the storage that is handed in,
 * which outlasts a single panel.
 */
import type { Editor } from "@tiptap/core";
import { DOMSerializer, type Node } from "@tiptap/pm/model";
import type { NodeView, ViewMutationRecord } from "@tiptap/pm/view";
import { ReactRenderer } from "@tiptap/react";
import { countOf } from "@/client/core/format/words";
import { getEditorCanvasApi, type WikiClaimsPanelProps } from "@/client/editor/canvas-editor/canvas-api";
import { indexWikiClaims } from "@/client/editor/links/wiki-claims";
import { frontmatterRecord, writeFrontmatter } from "@/shared/document/markdown/frontmatter-yaml";
import type { FrontmatterForm } from "./frontmatter-form";

type Markup = Parameters<typeof DOMSerializer.renderSpec>[1];

/** A key or a list's dash at the beginning of a line, then the rest. */
const YAML_LINE = /^(\s*(?:- )?)(?:([^\s:#"'][^:]*)(:))?(.*)$/;

/** A document's frontmatter behind a line that opens: a wiki page's claims, else only to read. */
export class FrontmatterPanel implements NodeView {
  readonly dom: HTMLElement;
  readonly #form: FrontmatterForm;
  readonly #summary: HTMLElement;
  readonly #claims: ReactRenderer<unknown, WikiClaimsPanelProps> | undefined;
  #node: Node;

  constructor(editor: Editor, node: Node, form: FrontmatterForm, storage: { isPanelOpen: boolean }) {
    this.#node = node;
    this.#form = form;
    this.dom = document.createElement("div");
    this.dom.className = "frontmatter-panel not-prose posthog-sensitive";
    this.dom.contentEditable = "false";
    this.dom.dataset.frontmatter = "";
    this.dom.dataset.shape = node.attrs.shape;
    const details = this.dom.appendChild(document.createElement("details"));
    this.#summary = details.appendChild(document.createElement("summary"));
    this.#drawHead();

    const content = form === "wiki" ? getEditorCanvasApi(editor)?.api.wikiClaimsPanel : undefined;
    if (content) {
      const props = { editor, node, isOpen: storage.isPanelOpen };
      this.#claims = new ReactRenderer(content, { editor, props });
    }
    details.append(this.#claims?.element ?? DOMSerializer.renderSpec(document, yamlMarkup(node)).dom);

    details.open = storage.isPanelOpen;
    details.addEventListener("toggle", () => {
      storage.isPanelOpen = details.open;
      this.#claims?.updateProps({ isOpen: details.open });
    });
    // The caret stays in the text.
    this.#summary.addEventListener("mousedown", (event) => event.preventDefault());
  }

  /**
   * Only the React panel can take a new node. For the YAML lines the answer is false, so
   * ProseMirror builds a new panel, and its constructor opens it again from the storage.
   */
  update(node: Node): boolean {
    if (node === this.#node) return true;
    if (!this.#claims || node.type !== this.#node.type) return false;
    this.#node = node;
    this.#drawHead();
    this.#claims.updateProps({ node });
    return true;
  }

  /**
   * ProseMirror handles no event from inside the panel, so clicks and keys there belong to the
   * details element and the claims.
   */
  stopEvent(): boolean {
    return true;
  }

  /**
   * The panel changes its own DOM, for instance when it opens or React renders. ProseMirror would
   * otherwise read such changes as edits or draw the node anew.
   */
  ignoreMutation(_mutation: ViewMutationRecord): boolean {
    return true;
  }

  destroy(): void {
    // A note that is being written is saved when its field goes, which changes the document once more.
    setTimeout(() => this.#claims?.destroy());
  }

  #drawHead(): void {
    // A frontmatter without any entry stays in the document, but its panel isn't shown. As update
    // comes here too, the panel appears or goes with the entries.
    this.dom.hidden = Object.keys(frontmatterRecord(this.#node, false)).length === 0;
    this.#summary.replaceChildren(...headOf(this.#node, this.#form));
  }
}

/** The content of the line that opens the panel. */
function headOf({ attrs }: Node, form: FrontmatterForm): (HTMLElement | string)[] {
  if (form !== "wiki") return ["Metadata"];
  const { kind, claims } = attrs.hiddenFields;
  const count = indexWikiClaims(claims).size;
  return [
    "Wiki",
    ...(typeof kind === "string" && kind ? [span("data-wiki-kind", kind)] : []),
    ...(count > 0 ? [span("aria-hidden", "·"), span("data-wiki-claim-count", countOf(count, "claim"))] : []),
  ];
}

function span(mark: string, text: string): HTMLElement {
  const element = document.createElement("span");
  element.setAttribute(mark, "true");
  element.textContent = text;
  return element;
}

function yamlMarkup(node: Node): Markup {
  // The first and last lines are the fences, which aren't shown.
  const lines = writeFrontmatter(node).split("\n").slice(1, -1);
  return ["div", { class: "frontmatter-yaml" }, ...lines.map(lineMarkup)];
}

function lineMarkup(line: string): Markup {
  // From "  - slug: a" come the dash "  - ", the key "slug", the colon and the rest " a". A line
  // without a key, such as "- a", leaves key and colon empty and has "a" as its rest.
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
