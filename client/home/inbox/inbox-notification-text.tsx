import type { NotificationRichText } from "@/api/types";
import { mentionChipClassName } from "@/client/core/mentions/mention-chip";
import { MarkdownRenderer } from "@/client/kit/markdown/markdown-renderer";
import { remarkMentions } from "@/client/kit/people/remark-mentions";
import { inboxNotificationMarkdown, restoreNotificationPlaceholders } from "./notification-text";

interface InboxNotificationTextProps {
  readonly content: NotificationRichText;
}

/**
 * What a notification says. The row around it is the link: nothing in here is one. The renderer comes with the list:
 * until it was there, people would read the stand-ins.
 */
export function InboxNotificationText({ content }: InboxNotificationTextProps) {
  const { markdown, plainTextByPlaceholder } = inboxNotificationMarkdown(content);
  return (
    <MarkdownRenderer
      remarkPlugins={[remarkMentions, restoreNotificationPlaceholders(plainTextByPlaceholder)]}
      components={{ mention: Mention, a: "span", p: "span" } as object}
    >
      {markdown}
    </MarkdownRenderer>
  );
}

function Mention({ "data-mention-label": label }: { readonly "data-mention-label"?: string }) {
  return <span className={mentionChipClassName("text-foreground")}>{label}</span>;
}
