/*
 * Shows how web links are marked in a user's chat message, and the same notice by itself where
 * space is narrow.
 */
import { ChatMarkdown } from "@/client/chat/markdown/chat-markdown";
import { Specimen } from "@/client/gallery/specimen";
import { WebFetchBlockedNotice } from "@/client/things/restriction/blocked-links/web-fetch-blocked-notice";

/**
 * Mixes the forms a link can take: named, bare, with a query, on a public site and as a mail
 * address. The line breaks lie within one Markdown paragraph, so the links stand in running text.
 */
const MESSAGE = `Compare [our importer](https://northwind.example/importer) with https://rival.example/import and
[this report](https://reports.example/2026/imports?quarter=4). The code is on [the usual page](https://github.com/northwind),
and [Mila](mailto:mila.novak@northwind.example) knows the rest.`;

function BlockedLinks() {
  return (
    <>
      <Specimen
        title="Links in a message to the assistant"
        note="Sign in to Northwind. Those that Korvel can't follow are marked; the pointer finds out why, and admins can open the way."
        className="block max-w-xl"
      >
        <ChatMarkdown isUserMessage content={MESSAGE} />
      </Specimen>
      <Specimen title="On one line" className="block w-48 truncate">
        <WebFetchBlockedNotice singleLine href="https://rival.example/a/rather/long/address">
          https://rival.example/a/rather/long/address
        </WebFetchBlockedNotice>
      </Specimen>
    </>
  );
}

/**
 * Without an order, this is sorted by title behind the numbered sections.
 */
export default { title: "Blocked links", view: BlockedLinks };
