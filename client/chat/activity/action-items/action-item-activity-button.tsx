/*
 * Puts a change's activity behind a button with a popover. The button holds the open state, and a
 * hook judges whether the work still looks alive. Inside, the first choice is by owner: someone
 * else gets a privacy notice and the stream component is never mounted. For the owner, the
 * interaction's chat id then decides between the stream and a line of text.
 */
import { useState } from "react";
import type { ActionItemInteraction } from "@/api/types";
import { SubagentPrivacyNotice } from "@/client/chat/activity/subagents/subagent-privacy-notice";
import { useSession } from "@/client/core/session/session";
import type { ActionItemActivityProps } from "@/client/editor/canvas-editor/canvas-api";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { ActionItemActivityStream } from "./action-item-activity-stream";
import { useRecentActivityFlag } from "./use-recent-activity-flag";

/** Opens what the agent does that carries out a proposed change. Only whoever started it can look. */
export function ActionItemActivityButton({ interaction, visible = true }: ActionItemActivityProps) {
  const { user } = useSession();
  const [isOpen, setIsOpen] = useState(false);
  // Setting state during render makes React render again at once, and the check on isOpen keeps
  // that from looping. Without the reset, the popover would be open again as soon as the button
  // came back.
  if (isOpen && !visible) setIsOpen(false);
  const isOwn = interaction.user?.id === user?.id;
  // The timer behind this runs only while the owner has the popover open. The call stays above the
  // early return because hooks must run on every render.
  const isRecent = useRecentActivityFlag(interaction, isOpen && visible && isOwn);
  if (!visible) return null;
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        variant="link"
        size="xs"
        className="px-0"
        analyticsId="action-item-activity-toggle"
        analyticsCategory="canvas-chat"
        // The card around it would take the press for its own.
        onMouseDown={(event) => event.stopPropagation()}
      >
        Activity
      </PopoverTrigger>
      <PopoverContent
        side="top"
        align="end"
        sideOffset={8}
        aria-label="Subagent activity"
        className="zr_action_item_activity_popover max-h-96 w-[min(26rem,calc(100vw-2rem))] overflow-y-auto"
      >
        {isOwn ? (
          <OwnActivity interaction={interaction} isOpen={isOpen} isRecent={isRecent} />
        ) : (
          <SubagentPrivacyNotice ownerId={interaction.user?.id ?? ""} />
        )}
      </PopoverContent>
    </Popover>
  );
}

interface OwnActivityProps {
  readonly interaction: ActionItemInteraction;
  readonly isOpen: boolean;
  readonly isRecent: boolean;
}

function OwnActivity({ interaction, isOpen, isRecent }: OwnActivityProps) {
  const { subagent_chat_id: chatId, state } = interaction;
  // The key remounts the stream when the chat id changes, so nothing kept for one chat is carried
  // into the next.
  if (chatId) {
    return (
      <ActionItemActivityStream
        key={chatId}
        chatId={chatId}
        interaction={interaction}
        enabled={isOpen}
        running={isRecent}
      />
    );
  }
  // Past this line the state is "running" but there is no chat yet, so only the age of the attempt
  // separates waiting from silence.
  if (state !== "running") return <p>No activity was recorded for this attempt.</p>;
  return (
    <p>
      {isRecent ? "Waiting for this change to start…" : "This attempt hasn’t reported progress recently."}
    </p>
  );
}
