/*
 * Turns the link mark of an editor into one that knows citations and claims. An address is read
 * from markup as it was written, classified by meaningOf, and drawn with the attributes that fit
 * its kind. The mark view builds its element from that same rendering and hands claim links to the
 * editor's ClaimLinks, whose plugin later refreshes their labels. Hovering and clicking are left
 * to the linkHover plugin.
 */
import "./links.css";
import { type Editor, mergeAttributes } from "@tiptap/core";
import { isAllowedUri } from "@tiptap/extension-link";
import { DOMSerializer } from "@tiptap/pm/model";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { typedLink } from "./automatic-links";
import { ClaimLinks } from "./claim-links";
import { linkAttributes, withoutOwnLook } from "./link-attributes";
import { linkHover } from "./link-hover";
import { type LinkMeaning, linkMeaning, writtenAddress } from "./link-meaning";

/**
 * The links of a canvas. Those to the passage that a text rests on, and to claims that the page records about itself,
 * are drawn as what they are.
 */
export const canvasLink = typedLink.extend({
  // The extension is one shared constant, so the map of elements is made here for each editor and
  // not beside it.
  addStorage: () => ({ claimLinks: new ClaimLinks() }),

  addAttributes() {
    return {
      ...this.parent?.(),
      href: { default: null, parseHTML: writtenAddress },
      class: { default: null, parseHTML: (element) => withoutOwnLook(element.getAttribute("class")) },
    };
  },

  parseHTML() {
    const { isAllowedUri: isAllowed, protocols, defaultProtocol } = this.options;
    const defaultValidate = (address: string) => Boolean(isAllowedUri(address, protocols));
    return [
      {
        tag: "a",
        // Null accepts the element and leaves its attributes to addAttributes; false refuses the
        // rule, so the words stay without this mark. An empty address is refused too.
        getAttrs: (element) => {
          const address = writtenAddress(element);
          return address && isAllowed(address, { defaultValidate, protocols, defaultProtocol })
            ? null
            : false;
        },
      },
    ];
  },

  renderHTML(props) {
    const { href } = props.mark.attrs;
    const meaning = meaningOf(href, this.editor);
    if (meaning.kind === "ordinary") return this.parent?.(props) ?? ["a", 0];
    const { isDesktopClient = false, webBaseUrl = "" } = getConfig(this.editor) ?? {};
    const attributes = linkAttributes(href, meaning, { isDesktopClient, webBaseUrl });
    // The written href is taken out so that the followable address comes from linkAttributes
    // alone, even where that finds none.
    const { href: _, ...own } = props.HTMLAttributes;
    return ["a", mergeAttributes(own, attributes), 0];
  },

  addMarkView() {
    const { claimLinks } = this.storage;
    return ({ mark, view, editor, inline }) => {
      const element = DOMSerializer.renderSpec(document, mark.type.spec.toDOM?.(mark, inline) ?? ["a", 0]);
      const meaning = meaningOf(mark.attrs.href, editor);
      // For other kinds false is spread, which adds nothing. For a claim, follow labels the
      // element at once and adds the hooks that ignore attribute changes and forget the element.
      return {
        ...element,
        ...(meaning.kind === "claim" && claimLinks.follow(element.dom, meaning.slug, view.state.doc)),
      };
    };
  },

  addProseMirrorPlugins() {
    return [...(this.parent?.() ?? []), this.storage.claimLinks.plugin(), linkHover(this.editor)];
  },
});

/**
 * A mark without an address has href null and counts as ordinary. Without an editor the canvas id
 * is unknown: "wiki-claim:uptime" is still a claim, but "#/m/memo_1#wiki-claim:uptime" counts as
 * elsewhere.
 */
function meaningOf(href: unknown, editor: Editor | undefined): LinkMeaning {
  if (typeof href !== "string") return { kind: "ordinary" };
  return linkMeaning(href, editor && getEditorCanvasApi(editor)?.canvas?.id);
}

function getConfig(editor: Editor | undefined) {
  return editor && getEditorCanvasApi(editor)?.config;
}
