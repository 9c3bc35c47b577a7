/*
 * Draws a small link that names a source, with a hover card that holds the cited passage and the
 * link once more. Address and title are settled first, and both links are built from the same
 * values, so they can't lead to different places.
 */
import type { ChatCitation } from "@/api/types";
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { Markdown } from "@/client/kit/markdown/markdown";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { HOVER_CARDS } from "@/client/kit/tooltips/timing";
import { ChatProse } from "./chat-prose";

const NOTION_HOST = /(?:^|\.)notion\.(?:so|site|com)$/;

interface CitationMarkProps {
  readonly citation: ChatCitation;
  /**
   * Counts from 1, like the numbers in the text.
   */
  readonly index: number;
}

/** Names a cited document behind the words that rest on it. A card shows the passage. */
export function CitationMark({ citation, index }: CitationMarkProps) {
  const address = citation.document_url_with_citation ?? "";
  // An empty title counts as none too, so the mark always has something to show: with index 2 it
  // reads "2".
  const title = citation.document_title || String(index);
  // `rel` comes after the checked link's props, so it holds whatever they contain.
  const link = {
    unstyled: true,
    ...checkedLink(address),
    rel: "noopener noreferrer",
    analyticsCategory: "canvas-chat",
  };
  // The leading space parts the mark from the word before it, and goes away with the mark.
  return (
    <>
      {" "}
      <HoverCard>
        <HoverCardTrigger
          {...HOVER_CARDS.word}
          render={
            <ExternalLink
              {...link}
              className="not-prose inline-flex max-w-36 items-center gap-1 rounded-sm bg-accent px-1.5 align-middle text-secondary-foreground text-xs hover:bg-accent-strong hover:text-foreground"
              analyticsId="citation-mark"
            />
          }
        >
          {isNotionAddress(address) && <Icon name="IconNotion" size={12} className="shrink-0" />}
          <span className="truncate">{title}</span>
        </HoverCardTrigger>
        <HoverCardContent className="citation-overlay korvel-markdown max-h-[250px] w-80 overflow-y-auto">
          {citation.cited_text && (
            <>
              <ChatProse className="text-sm">
                <Markdown>{citation.cited_text}</Markdown>
              </ChatProse>
              <hr className="my-2 border-border" />
            </>
          )}
          <ExternalLink
            {...link}
            className="block truncate text-link text-xs hover:underline"
            analyticsId="citation-link"
          >
            {title}
          </ExternalLink>
        </HoverCardContent>
      </HoverCard>
    </>
  );
}

function isNotionAddress(address: string): boolean {
  // `canParse` comes first because `new URL` throws on anything but a full address.
  return URL.canParse(address) && NOTION_HOST.test(new URL(address).hostname);
}
