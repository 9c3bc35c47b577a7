import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import type { MarkView } from "@tiptap/pm/view";
import { claimAttributes } from "./link-attributes";
import { type WikiClaimsIndex, wikiClaimsOf } from "./wiki-claims";

/** The links on show that lead to claims of their own page. What they tell follows the page's list of claims. */
export class ClaimLinks {
  readonly #slugs = new Map<Element, string>();

  /** Adds an element that the editor made for such a link. */
  follow(link: Element, slug: string, document: Node): Omit<MarkView, "dom"> {
    this.#slugs.set(link, slug);
    describe(link, slug, wikiClaimsOf(document));
    return {
      // The list of claims marks links as well. None of it belongs to the text.
      ignoreMutation: ({ type }) => type === "attributes",
      destroy: () => void this.#slugs.delete(link),
    };
  }

  plugin(): Plugin {
    return new Plugin({
      key: new PluginKey("claimLinks"),
      view: () => ({
        update: ({ state }, previous) => {
          const claims = wikiClaimsOf(state.doc);
          if (claims === wikiClaimsOf(previous.doc)) return;
          for (const [link, slug] of this.#slugs) describe(link, slug, claims);
        },
      }),
    });
  }
}

function describe(link: Element, slug: string, claims: WikiClaimsIndex | undefined): void {
  for (const [name, value] of Object.entries(claimAttributes(slug, claims))) {
    if (value === null) link.removeAttribute(name);
    else link.setAttribute(name, value);
  }
}
