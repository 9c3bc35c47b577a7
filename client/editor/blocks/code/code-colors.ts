/*
 * Colours code blocks in two stages. A plugin view waits for a pause, finds tokens for blocks it
 * does not know yet, stores them by node and dispatches a transaction that names those blocks. The
 * plugin state then turns the tokens into decorations, and on edits moves the existing ones along
 * until new tokens are found. Since the nodes are the keys, undisturbed blocks are not highlighted
 * again.
 */
import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { type EditorState, Plugin, PluginKey } from "@tiptap/pm/state";
import { Mapping, StepMap } from "@tiptap/pm/transform";
import { Decoration, DecorationSet, type EditorView } from "@tiptap/pm/view";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { changedRange } from "@/client/editor/extensions/changed-range";
import { type CodeToken, codeHighlighter } from "@/client/kit/code/code-highlighter";
import { DIAGRAM_LANGUAGE } from "./diagram-language";

/** Long code takes longer than a key press may: it is coloured anew when the writer pauses. */
const PAUSE_MS = 100;
/** Longer code stays plain: to colour it would hold the window up for seconds. */
const LONGEST_COLORED = 200_000;

interface PlacedCode {
  readonly node: Node;
  readonly position: number;
}

const colors = new PluginKey<DecorationSet>("codeColors");

/** Nodes never change, so each is looked through once. */
const knownTokens = new WeakMap<Node, readonly CodeToken[]>();

/** Colours the code of code blocks by their language. */
export const codeColors = Extension.create({
  name: "codeColors",
  addProseMirrorPlugins: () => [
    new Plugin<DecorationSet>({
      key: colors,
      state: {
        init: (_, { doc }) => paint(DecorationSet.empty, doc, codeBlocks(doc)),
        apply(transaction, painted, { doc: before }, { doc }) {
          // Set by the highlighter's own transaction, which changes no text, so the positions it
          // brings still fit this document.
          const found: readonly PlacedCode[] | undefined = transaction.getMeta(colors);
          if (found) return paint(painted, doc, found);
          const change = transaction.docChanged && changedRange(before, doc);
          if (!change) return painted;
          const { from, oldTo, to } = change;
          // Mapping through the transaction's own steps would lose the colours when a remote edit
          // replaces the whole document. One step for the differing range keeps the rest: with
          // from 10, oldTo 11 and to 14, a colour at 20 moves to 23.
          const moved = painted.map(new Mapping([new StepMap([from, oldTo - from, to - from])]), doc);
          return paint(moved, doc, codeBlocks(doc, from, to));
        },
      },
      props: { decorations: (state) => colors.getState(state) },
      view: (view) => new PausedHighlighting(view),
    }),
  ],
});

/** Colours the blocks whose tokens are known; the others keep what they have until theirs are found. */
function paint(painted: DecorationSet, doc: Node, blocks: readonly PlacedCode[]): DecorationSet {
  return blocks.reduce((set, { node, position }) => {
    const tokens = knownTokens.get(node);
    if (!tokens) return set;
    // Skips the block's opening: a token from 0 to 5 in a block at 0 covers positions 1 to 6.
    const start = position + 1;
    const fresh = tokens.map(({ from, to, className }) =>
      Decoration.inline(start + from, start + to, { class: className }),
    );
    return set.remove(set.find(start, start + node.content.size)).add(doc, fresh);
  }, painted);
}

function codeBlocks(doc: Node, from = 0, to = doc.content.size): PlacedCode[] {
  const blocks: PlacedCode[] = [];
  doc.nodesBetween(from, to, (node, position) => {
    if (node.type.name === "codeBlock") blocks.push({ node, position });
    // Text blocks hold no code blocks, so the walk need not enter them.
    return !node.isTextblock;
  });
  return blocks;
}

class PausedHighlighting {
  private readonly view: EditorView;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(view: EditorView) {
    this.view = view;
    this.schedule(0);
  }

  update(view: EditorView, before: EditorState): void {
    // Moving the cursor leaves the document the same object and starts no work.
    if (view.state.doc !== before.doc) this.schedule(PAUSE_MS);
  }

  destroy(): void {
    clearTimeout(this.timer);
  }

  private schedule(delay: number): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.highlight(), delay);
  }

  private highlight(): void {
    const unknown = codeBlocks(this.view.state.doc).filter(({ node }) => !knownTokens.has(node));
    // Blocks without a language and diagrams do not make the highlighter load.
    const isNeeded = unknown.some(
      ({ node: { attrs } }) => attrs.language && attrs.language !== DIAGRAM_LANGUAGE,
    );
    const highlighter = codeHighlighter.loaded();
    if (isNeeded && !highlighter) {
      this.load();
      return;
    }
    // A change of the page around it would end what an input method is composing.
    if (this.view.composing) {
      this.schedule(PAUSE_MS);
      return;
    }
    for (const { node } of unknown) {
      const isLong = node.content.size > LONGEST_COLORED;
      // An empty list is stored too, which marks the block as done and keeps it from being tried
      // again.
      const tokens = isLong ? [] : highlighter?.highlightCode(node.textContent, node.attrs.language);
      knownTokens.set(node, tokens ?? []);
    }
    const { state } = this.view;
    // Where nothing was ever coloured and no tokens were found, no transaction is needed.
    // Otherwise an empty list must be painted as well, to take old colours away.
    const isPlain = colors.getState(state) === DecorationSet.empty;
    const needsPaint = unknown.some(({ node }) => !isPlain || knownTokens.get(node)?.length);
    if (needsPaint) this.view.dispatch(state.tr.setMeta(colors, unknown));
  }

  private load(): void {
    codeHighlighter.load().then(
      () => {
        // The editor may have closed during the load.
        if (!this.view.isDestroyed) this.schedule(0);
      },
      (error) => appBridge.logger.warn("Code stays without colours", { error }),
    );
  }
}
