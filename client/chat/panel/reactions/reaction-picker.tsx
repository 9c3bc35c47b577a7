/*
 * Opens an emoji picker in a popover and passes the choice on to the message's reaction state. The
 * full picker and the row of frequent emoji both end in the same `react`, so they close the
 * popover and change the reaction alike. Only the open state is kept here.
 */
import { useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { EmojiPicker, EmojiPickerContent, EmojiPickerSearch } from "@/client/kit/pickers/emoji-picker";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { FrequentEmojiRow } from "./frequent-emoji-row";
import type { ReactionState } from "./use-message-reactions";

const LABEL = "Add reaction";

/** Adds a reaction to a message. Draws a `button` where the viewer may react. */
export function ReactionPicker({ state }: { readonly state: ReactionState }) {
  const [isOpen, setIsOpen] = useState(false);
  // Comes after the hook, so the hook still runs when `canReact` changes between renders.
  if (!state.canReact) return null;

  // Closes at once without waiting for the request. Meanwhile `isPending` disables the trigger, so
  // the picker can't be opened for a second change.
  const react = (emoji: string) => {
    setIsOpen(false);
    // The promise may be left alone because `toggle` catches a failed request and shows a toast.
    // An emoji that the viewer has already put on the message is taken back by this call, not
    // added twice.
    void state.toggle(emoji);
  };
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <Tooltip content={LABEL}>
        <PopoverTrigger
          disabled={state.isPending}
          aria-label={LABEL}
          analyticsId="message-reaction-picker"
          analyticsCategory="canvas-chat"
          render={<Button variant="ghost" size="xxs" analyticsId={null} />}
          className="text-icon-stroke hover:text-foreground"
        >
          <Icon name="IconSmile" size={14} />
        </PopoverTrigger>
      </Tooltip>
      <PopoverContent side="top" align="start" aria-label={LABEL} className="w-auto p-0">
        <EmojiPicker className="h-[342px]" onEmojiSelect={({ emoji }) => react(emoji)}>
          <EmojiPickerSearch placeholder="Search emoji..." />
          <FrequentEmojiRow state={state} onSelect={react} />
          <EmojiPickerContent />
        </EmojiPicker>
      </PopoverContent>
    </Popover>
  );
}
