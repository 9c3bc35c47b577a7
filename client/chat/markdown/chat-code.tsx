/*
 * Chooses how a code element is drawn: as a diagram, in colours, or plain. The language comes from
 * the class, and whether the text still grows comes from the context.
 */
import { type ComponentProps, use } from "react";
import type { ExtraProps } from "react-markdown";
import { DIAGRAM_LANGUAGE } from "@/client/editor/blocks/code/diagram-language";
import { ChatMermaidDiagram } from "./chat-mermaid-diagram";
import { ChatTextContext } from "./chat-text-context";
import { codeLanguage } from "./code-language";
import { GrowingCode } from "./growing-code";

/** Code in a text, in the colours of its language, or the diagram that it describes. */
export function ChatCode({ node: _, children, ...props }: ComponentProps<"code"> & ExtraProps) {
  const { isStreaming } = use(ChatTextContext);
  const language = codeLanguage(props.className);
  // Children that aren't one string count as no code; without colours they are drawn just as they
  // came.
  const code = typeof children === "string" ? children : "";
  if (language === DIAGRAM_LANGUAGE) return <ChatMermaidDiagram code={code} isStreaming={isStreaming} />;
  return (
    <code {...props}>{language && code ? <GrowingCode code={code} language={language} /> : children}</code>
  );
}
