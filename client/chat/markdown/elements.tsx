/*
 * Holds the tables that tell markdown which view draws which element. There are four, for blocks
 * or a single line, each with the links of a person's message or of other texts, and `elementsFor`
 * picks one. They are built once, when the module loads: a view made anew at each drawing would be
 * a new component to React, which would throw away what it had drawn.
 */
import type { ReactNode } from "react";
import type { Components } from "react-markdown";
import { MarkdownLink } from "@/client/kit/markdown/markdown-link";
import { ChatCode } from "./chat-code";
import { ChatCodeBlock } from "./chat-code-block";
import { ChatMarkdownImage } from "./chat-markdown-image";
import { CitationElement, MentionElement } from "./inline-elements";
import { UserMessageLink } from "./user-message-link";

/** The elements that the chat's own markdown plugins write. */
const ownElements = { mention: MentionElement, citation: CitationElement };

const blocks: Components = {
  ...ownElements,
  img: ChatMarkdownImage,
  pre: ChatCodeBlock,
  code: ChatCode,
  input: TaskBox,
};

/**
 * Blocks shrink to their words here, since one `p` or `table` would break the line. `code` isn't
 * listed and stays a plain element, without colours or diagrams.
 */
const line: Components = {
  ...ownElements,
  ...drawAll(["p", "ul", "ol", "li", "blockquote", "pre", "table", "thead", "tbody", "tr"], Words),
  ...drawAll(["th", "td"], SpacedWords),
  ...drawAll(["h1", "h2", "h3", "h4", "h5", "h6"], StrongWords),
  ...drawAll(["br", "hr", "input", "section"], Space),
  // A picture is replaced by its alternative text.
  img: ({ alt }) => alt,
  a: (props) => <MarkdownLink {...props} className="whitespace-nowrap" />,
};

const userBlocks: Components = { ...blocks, a: UserMessageLink };
const userLine: Components = { ...line, a: (props) => <UserMessageLink {...props} singleLine /> };

/** The views of the elements of a text. On a single line none of them begins a new one. */
export function elementsFor(text: { isUserMessage: boolean; singleLine: boolean }): Components {
  if (text.singleLine) return text.isUserMessage ? userLine : line;
  return text.isUserMessage ? userBlocks : blocks;
}

/** The box of a task, which its words beside it name. */
function TaskBox({ checked }: { readonly checked?: boolean | undefined }) {
  return <input type="checkbox" checked={checked} disabled aria-label="Task" />;
}

function drawAll(names: readonly (keyof Components)[], view: (props: TextProps) => ReactNode): Components {
  return Object.fromEntries(names.map((name) => [name, view]));
}

interface TextProps {
  readonly children?: ReactNode;
}

function Words({ children }: TextProps) {
  return children;
}

/**
 * Without the space behind each cell, the cells "a" and "b" would read "ab".
 */
function SpacedWords({ children }: TextProps) {
  return <>{children} </>;
}

function StrongWords({ children }: TextProps) {
  return <strong>{children}</strong>;
}

/**
 * Takes no children, so a whole `section` shrinks to one space.
 */
function Space() {
  return " ";
}
