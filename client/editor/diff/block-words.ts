import type { Node } from "@tiptap/pm/model";

/** A piece of a block's text, or something else that stands among the words. */
export interface Word {
  readonly key: string | number;
  readonly size: number;
  readonly text?: string;
  readonly node?: Node;
}

/** White space, a word or a run of signs. Languages written without spaces change sign by sign. */
const WORD =
  /\s+|[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}]|[\p{L}\p{N}_][^\s\p{P}\p{S}\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}]*|[^\s\p{L}\p{N}_]+/gu;

function wordsOfText(text: string): Word[] {
  return (text.match(WORD) ?? []).map((word) => ({ key: word, size: word.length, text: word }));
}

export function wordsOfBlock(block: Node, keyOf: (node: Node) => number): Word[] {
  const words: Word[] = [];
  let text = "";
  const endText = () => {
    words.push(...wordsOfText(text));
    text = "";
  };
  // Marks part the text of a word, too.
  block.forEach((node) => {
    if (node.isText) {
      text += node.text;
      return;
    }
    endText();
    words.push({ key: keyOf(node), size: node.nodeSize, node });
  });
  endText();
  return words;
}
