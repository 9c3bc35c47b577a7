interface Block {
  readonly type: string;
}

interface TextBlock extends Block {
  readonly type: "text";
  readonly text: string;
}

/** Puts a text in front of what the message says; a message without words gets it as its only ones. */
export function prependToTextBlocks<Part extends Block>(
  blocks: readonly Part[],
  text: string,
): (Part | { type: "text"; text: string })[] {
  if (!blocks.some(isTextBlock)) return [...blocks, { type: "text", text }];
  return blocks.map((block) => (isTextBlock(block) ? { ...block, text: `${text} ${block.text}` } : block));
}

function isTextBlock(block: Block): block is TextBlock {
  return block.type === "text";
}
