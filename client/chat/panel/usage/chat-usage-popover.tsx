import { useApiQuery } from "@/client/core/api/queries";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";
import { UsagePopoverFrame, type UsagePopoverProps } from "./usage-popover-frame";

/** The credits that a chat has used. */
export function ChatUsagePopover({ chatId, ...frame }: UsagePopoverProps & { readonly chatId: string }) {
  return (
    <UsagePopoverFrame {...frame} side="top" className="w-(--anchor-width)">
      <UsedCredits chatId={chatId} />
    </UsagePopoverFrame>
  );
}

function UsedCredits({ chatId }: { readonly chatId: string }) {
  const { data, error } = useApiQuery("get", "/chats/{chat_id}/usage", {
    params: { path: { chat_id: chatId } },
  });
  if (error) {
    return <p className="mt-2 text-secondary-foreground text-sm">We could not read this chat's usage.</p>;
  }
  const credits = data && Number(data.data.session.total_credits);
  return (
    <div className="mt-2 text-sm tabular-nums">
      {credits === undefined ? (
        <TextShimmer duration={1}>Loading usage</TextShimmer>
      ) : (
        `${credits.toLocaleString("en", { maximumFractionDigits: 2 })} credits`
      )}
    </div>
  );
}
