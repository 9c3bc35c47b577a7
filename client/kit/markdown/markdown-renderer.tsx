import ReactMarkdown, { defaultUrlTransform, type Options } from "react-markdown";
import remarkGfm from "remark-gfm";
import { checkAddress } from "@/shared/address/check-address";
import { remarkLineBreaks, remarkLinkify, remarkMemoLinks } from "./link-plugins";
import { MarkdownLink } from "./markdown-link";
import { MarkdownTable } from "./markdown-table";

// This module is loaded with the first markdown text: the parser is large.

export function MarkdownRenderer({ remarkPlugins, components, ...props }: Options) {
  return (
    <ReactMarkdown
      urlTransform={keepKnownAddress}
      {...props}
      remarkPlugins={[
        remarkGfm,
        remarkLineBreaks,
        ...(remarkPlugins ?? []),
        // Before the other links: a canvas id inside an address belongs to that address.
        remarkMemoLinks,
        remarkLinkify,
      ]}
      components={{ a: MarkdownLink, table: MarkdownTable, ...components }}
    />
  );
}

/** Takes addresses that run code away from every element, whoever draws it; the client's own scheme may stay. */
function keepKnownAddress(address: string): string {
  return defaultUrlTransform(address) || (checkAddress(address) ? address : "");
}
