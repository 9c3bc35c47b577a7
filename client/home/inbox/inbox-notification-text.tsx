import type { NotificationRichText } from "@/api/types";
import { mentionChipClassName } from "@/client/core/mentions/mention-chip";
import { Markdown } from "@/client/kit/markdown/markdown";
import { remarkMentions } from "@/client/kit/people/remark-mentions";
import { inboxNotificationMarkdown, restoreNotificationPlaceholders } from "./notification-text";

interface InboxNotificationTextProps {
  readonly content: NotificationRichText;
}

/** What a notification says. The row around it is the link: nothing in here is one. */
export function InboxNotificationText({ content }: InboxNotificationTextProps) {
  const { markdown, plainTextByPlaceholder } = inboxNotificationMarkdown(content);
  return (
    <Markdown
      remarkPlugins={[remarkMentions, restoreNotificationPlaceholders(plainTextByPlaceholder)]}
      components={{ mention: Mention, a: "span", p: "span" } as object}
    >
      {markdown}
    </Markdown>
  );
}

function Mention({ "data-mention-label": label }: { readonly "data-mention-label"?: string }) {
  return <span className={mentionChipClassName("text-foreground")}>{label}</span>;
}
