/*
 * A dialog around the list of connections shared with one bot, with a way to the person's own
 * connectors below it. Whether it is open is the caller's state: each way of closing ends in
 * `onOpenChange`. The list also gets `close`, for when it leads to another page.
 */
import { useRef } from "react";
import { AppLink } from "@/client/kit/basics/app-link";
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { BotSharedConnectionsList } from "./bot-shared-connections-list";

interface BotConnectorsDialogProps {
  readonly botId: string;
  readonly botName: string;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Which of the connections that people share a bot uses. */
export function BotConnectorsDialog({ botId, botName, open, onOpenChange }: BotConnectorsDialogProps) {
  // Serves as `ref` and as `initialFocus`, so the focus starts on the dialog's panel and not on a
  // switch or link in it.
  const content = useRef<HTMLDivElement>(null);
  const close = () => onOpenChange(false);
  // The header's negative margins are made up for by equal padding, so its background covers the
  // rows that scroll beneath it right to the edges. `isolate` keeps its `z-1` from competing with
  // layers outside the content.
  return (
    <Dialog open={open} onOpenChange={(next) => onOpenChange(next)}>
      <DialogContent ref={content} initialFocus={content} className="max-w-120" innerClassName="isolate">
        {/* Stays while a long list scrolls: its switches would pass under the button that closes the dialog. */}
        <DialogHeader className="sticky -top-5 z-1 -mx-5 -mt-5 bg-popover pt-5 pr-13 pb-2 pl-5">
          <DialogTitle>Manage connectors</DialogTitle>
          <DialogDescription className="wrap-anywhere">
            Connections members shared that {botName} can use, with the owner's credentials and within the
            access they set.
          </DialogDescription>
        </DialogHeader>
        <BotSharedConnectionsList botId={botId} onNavigateAway={close} />
        <DialogFooter className="items-center sm:justify-between">
          <AppLink
            to="/settings/account/connections"
            search={{ filter: "connected" }}
            variant="link"
            size="fitContent"
            analyticsId="bot-connectors-view-your-connectors"
            analyticsCategory="org-bots"
            className="text-sm"
          >
            View your connectors
          </AppLink>
          <DialogClose variant="outline">Done</DialogClose>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}
