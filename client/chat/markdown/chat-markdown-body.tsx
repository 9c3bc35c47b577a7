/*
 * Cuts a text into pieces and draws each with its own markdown run. What all pieces share, the
 * citations and whether the text still grows, travels by context, while what decides a piece's
 * parsing travels by props. That split lets `memo` skip a piece whose text hasn't changed, though
 * marks inside it still hear of new citations.
 */
import { memo } from "react";
import type { ChatCitation } from "@/api/types";
import { citationMarkerPlugin } from "@/client/chat/transcript/citation-markers";
import type { MessageEmojiPlugin } from "@/client/core/emojis/message-emojis";
import { useMessageEmojiPlugin } from "@/client/core/emojis/use-message-emoji-plugin";
import { Markdown } from "@/client/kit/markdown/markdown";
import { remarkMentions } from "@/client/kit/people/remark-mentions";
import { ChatTextContext } from "./chat-text-context";
import { elementsFor } from "./elements";
import { splitMarkdownBlocks } from "./markdown-blocks";

interface ChatMarkdownBodyProps {
  readonly content: string;
  readonly citations?: readonly ChatCitation[] | undefined;
  readonly isStreaming?: boolean | undefined;
  readonly isUserMessage?: boolean | undefined;
  readonly singleLine: boolean;
}

/** Draws a text's markdown piece by piece: while the text grows, only its last piece is read and drawn again. */
export function ChatMarkdownBody({
  content,
  citations,
  isStreaming = false,
  isUserMessage = false,
  singleLine,
}: ChatMarkdownBodyProps) {
  const emojiPlugin = useMessageEmojiPlugin(content);
  // When "one\n\ntwo" grows to "one\n\ntwo more", piece 0 keeps its text and only piece 1 is
  // parsed again. A single line is one piece.
  const pieces = singleLine ? [content] : splitMarkdownBlocks(content);
  return (
    <ChatTextContext value={{ citations, isStreaming }}>
      {pieces.map((text, index) => (
        <MarkdownPiece
          // biome-ignore lint/suspicious/noArrayIndexKey: a text grows at its end, so its pieces keep their places.
          key={index}
          text={text}
          hasCitations={citations !== undefined}
          emojiPlugin={emojiPlugin}
          isUserMessage={isUserMessage}
          singleLine={singleLine}
        />
      ))}
    </ChatTextContext>
  );
}

interface MarkdownPieceProps {
  readonly text: string;
  /**
   * A flag rather than the list: a new array with each update would defeat `memo`.
   */
  readonly hasCitations: boolean;
  readonly emojiPlugin: MessageEmojiPlugin | undefined;
  readonly isUserMessage: boolean;
  readonly singleLine: boolean;
}

const MarkdownPiece = memo(function MarkdownPiece({
  text,
  hasCitations,
  emojiPlugin,
  isUserMessage,
  singleLine,
}: MarkdownPieceProps) {
  // This array is new at each run, which costs nothing as long as `memo` keeps finished pieces
  // from running.
  const plugins = [
    remarkMentions,
    ...(hasCitations ? [citationMarkerPlugin] : []),
    ...(emojiPlugin ? [emojiPlugin] : []),
  ];
  return (
    <Markdown remarkPlugins={plugins} components={elementsFor({ isUserMessage, singleLine })}>
      {text}
    </Markdown>
  );
});
