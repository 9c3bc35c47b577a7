import type { ReactNode } from "react";
import type { Components } from "react-markdown";
import { MarkdownLink } from "@/client/kit/markdown/markdown-link";
import { ChatCode } from "./chat-code";
import { ChatCodeBlock } from "./chat-code-block";
import { ChatMarkdownImage } from "./chat-markdown-image";
import { CitationElement, MentionElement } from "./inline-elements";
import { UserMessageLink } from "./user-message-link";

/** What the chat's own markdown plugins write. */
const ownElements = { mention: MentionElement, citation: CitationElement };

const blocks: Components = {
  ...ownElements,
  img: ChatMarkdownImage,
  pre: ChatCodeBlock,
  code: ChatCode,
};

const line: Components = {
  ...ownElements,
  ...Object.fromEntries(
    ["p", "ul", "ol", "li", "blockquote", "pre", "table", "thead", "tbody", "tr", "th", "td"].map((name) => [
      name,
      Words,
    ]),
  ),
  ...Object.fromEntries(["h1", "h2", "h3", "h4", "h5", "h6"].map((name) => [name, StrongWords])),
  ...Object.fromEntries(["br", "hr", "input", "section"].map((name) => [name, Space])),
  img: ({ alt }) => alt,
  a: (props) => <MarkdownLink {...props} className="whitespace-nowrap" />,
};

const userBlocks: Components = { ...blocks, a: UserMessageLink };
const userLine: Components = { ...line, a: (props) => <UserMessageLink {...props} singleLine /> };

/** How the elements of a text are drawn; on a single line nothing may begin a new one. */
export function elementsFor(text: { isUserMessage: boolean; singleLine: boolean }): Components {
  if (text.singleLine) return text.isUserMessage ? userLine : line;
  return text.isUserMessage ? userBlocks : blocks;
}

function Words({ children }: { children?: ReactNode }) {
  return children;
}

function StrongWords({ children }: { children?: ReactNode }) {
  return <strong>{children}</strong>;
}

function Space() {
  return " ";
}
