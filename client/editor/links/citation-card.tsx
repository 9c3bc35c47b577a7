import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Separator } from "@/client/kit/basics/separator";
import { LinkExcerpt } from "./link-excerpt";

export interface CitationCardProps {
  readonly address: string;
  /** The passage of the source that is cited. */
  readonly text: string | undefined;
  readonly label: string;
}

/** Shows the passage on which a text rests, and leads to its source. */
export function CitationCard({ address, text, label }: CitationCardProps) {
  return (
    <>
      <LinkExcerpt>{text ?? ""}</LinkExcerpt>
      <Separator className="my-2" />
      <ExternalLink
        {...checkedLink(address)}
        className="block w-full truncate text-xs"
        analyticsId="citation-source"
        analyticsCategory="canvas-editor"
      >
        {label}
      </ExternalLink>
    </>
  );
}
