import type { Mark, Node, ResolvedPos } from "@tiptap/pm/model";
import { type EditorState, Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { ReplaceStep } from "@tiptap/pm/transform";
import { isFileName } from "@/client/core/links/file-name";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { link } from "@/shared/document/schema/links";

/** Two sentences without the blank between them: many short words are countries' zones too. */
const END_OF_SENTENCE = /[^A-Z]\.[A-Z][a-z]*$/;

/** The beginnings that the editor puts in front of an address that was typed without one. */
const SCHEMES = ["", "http://", "mailto:"];

/** Signs that end a sentence belong to an address only where more of it follows. */
const ADDRESS = /^(?:[^\s\ufffc,;!"'()[\]{}<>]*[^\s\ufffc,;!"'()[\]{}<>.:?])?/;

/** The last part of a host's name. */
const TOP_DOMAIN = /^(?:\w+:\/\/)?(?:[^@/?#]*@)?[^/?#:]*\.([^./?#:]+)(?:[/?#:]|$)/;

/** Linked text for editors that people write in: typed and pasted addresses link themselves. */
export const typedLink = link.configure({ shouldAutoLink: isLinkedToItself }).extend({
  addProseMirrorPlugins() {
    return [...(this.parent?.() ?? []), automaticLinks()];
  },
});

function isLinkedToItself(text: string): boolean {
  const isRather = isFileName(text) || END_OF_SENTENCE.test(text);
  return link.options.shouldAutoLink(text) && (text.includes("://") || !isRather);
}

interface AutomaticLink {
  readonly from: number;
  readonly to: number;
  readonly text: string;
  readonly scheme: string;
  readonly mark: Mark;
}

/**
 * Lets a link that the editor made of a typed address follow what becomes of the text: "unpack.my" is none any more
 * once the missing blank is there, and a corrected address leads where it says.
 */
function automaticLinks(): Plugin {
  return new Plugin({
    key: new PluginKey("automaticLinks"),
    appendTransaction(transactions, before, after) {
      const step = writtenStep(transactions);
      const link = step && automaticLinkAt(before.doc.resolve(step.from));
      // Who writes over the whole text gives the link a name.
      if (!link || step.to < link.from || (step.from <= link.from && step.to >= link.to)) return null;
      // A long address that is shortened still leads to the same place.
      if (link.scheme === "" && step.to > step.from) return null;
      return followText(link, step, after);
    },
  });
}

/** The step by which somebody typed: typing changes one place only. */
function writtenStep(transactions: readonly Transaction[]): ReplaceStep | undefined {
  if (transactions.some(isFromSharedDocument)) return undefined;
  const [step, ...more] = transactions
    .flatMap(({ steps }) => steps)
    .filter((candidate) => candidate instanceof ReplaceStep);
  return more.length === 0 ? step : undefined;
}

/** The link that a position lies in or at whose end it stands, if its address is its text. */
function automaticLinkAt(position: ResolvedPos): AutomaticLink | undefined {
  const { parent, nodeBefore } = position;
  const mark = nodeBefore && linkOf(nodeBefore);
  if (!mark) return undefined;
  let [from, to, text] = [position.start(), position.start(), ""];
  for (const node of parent.children) {
    const isLinked = mark.isInSet(node.marks);
    if (!isLinked && to >= position.pos) break;
    if (!isLinked) [from, text] = [to + node.nodeSize, ""];
    else text += node.text ?? "\ufffc";
    to += node.nodeSize;
  }
  const scheme = SCHEMES.find((start) => start + text === mark.attrs.href);
  const isAddress = scheme !== undefined && topDomain(text) !== undefined;
  return isAddress ? { from, to, text, scheme, mark } : undefined;
}

function linkOf({ marks }: Node): Mark | undefined {
  return marks.find(({ type }) => type.name === "link");
}

function followText(link: AutomaticLink, step: ReplaceStep, { doc, tr }: EditorState): Transaction | null {
  const map = step.getMap();
  const [from, to] = [map.map(link.from), map.map(link.to)];
  const start = doc.resolve(from);
  const rest = start.parent.textBetween(start.parentOffset, start.parent.content.size, "", "\ufffc");
  const address = ADDRESS.exec(rest)?.[0] ?? "";
  if (address === link.text) return null;
  tr.removeMark(from, to, link.mark);
  if (topDomain(address) === topDomain(link.text)) {
    const { type, attrs } = link.mark;
    tr.addMark(from, from + address.length, type.create({ ...attrs, href: link.scheme + address }));
  }
  return tr;
}

function topDomain(address: string): string | undefined {
  return TOP_DOMAIN.exec(address)?.[1]?.toLowerCase();
}
