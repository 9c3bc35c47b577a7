import { use } from "react";
import { ChatMentionToken } from "@/client/kit/people/chat-mention-token";
import type { MentionKind } from "@/shared/mentions/mention-tokens";
import { ChatTextContext } from "./chat-text-context";
import { CitationMark } from "./citation-mark";

interface MentionElementProps {
  readonly "data-mention-kind": MentionKind;
  readonly "data-mention-target": string;
  readonly "data-mention-label": string;
  readonly "data-mention-token": string;
}

/** A mention as the markdown of a text holds it. */
export function MentionElement(props: MentionElementProps) {
  return (
    <ChatMentionToken
      token={{
        kind: props["data-mention-kind"],
        target: props["data-mention-target"],
        fallbackLabel: props["data-mention-label"],
        token: props["data-mention-token"],
      }}
    />
  );
}

/** A reference to a citation as the markdown of a text holds it. One without its citation isn't shown. */
export function CitationElement(props: { readonly "data-citation-id": string }) {
  const { citations } = use(ChatTextContext);
  const index = Number(props["data-citation-id"]);
  const citation = citations?.[index - 1];
  return citation && <CitationMark citation={citation} index={index} />;
}
