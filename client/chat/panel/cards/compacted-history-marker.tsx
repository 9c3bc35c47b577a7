/*
 * Draws a marker line whose button opens the summary in a dialog. The text is rendered as markdown
 * and flagged as not being a person's message. The component keeps no state of its own: opening
 * and closing are left to Dialog, which therefore has to wrap both the trigger and the content.
 */
import { ChatMarkdown } from "@/client/chat/markdown/chat-markdown";
import { MarkerLine } from "@/client/chat/panel/markers/marker-line";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from "@/client/kit/overlays/dialog";

/** The assistant goes on from a summary of what was said before. */
export function CompactedHistoryMarker({ summary }: { readonly summary: string }) {
  return (
    <MarkerLine>
      <Dialog>
        <DialogTrigger
          variant="ghost"
          size="xxs"
          analyticsId="view-compacted-history"
          analyticsCategory="canvas-chat"
          className="text-muted-foreground uppercase"
        >
          Compacted
        </DialogTrigger>
        <DialogContent className="max-w-[42rem]">
          <DialogHeader>
            <DialogTitle>Compacted history</DialogTitle>
            <DialogDescription>
              This is the summary Korvel uses in place of the earlier conversation.
            </DialogDescription>
          </DialogHeader>
          <ChatMarkdown content={summary} isUserMessage={false} />
        </DialogContent>
      </Dialog>
    </MarkerLine>
  );
}
