import { useState } from "react";
import type { MessageReactions } from "@/api/types";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { apiClient } from "@/client/core/api/api-client";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { messagesToChange, type ReactionEntry, reactionEntries } from "./reactions";

export interface ReactionInput {
  readonly chatId: string;
  /** Whether the viewer may react now. */
  readonly canReact: boolean;
  /** The messages whose reactions are shown together, as one answer's are. */
  readonly messages: readonly ChatMessage[];
}

export interface ReactionState {
  readonly entries: readonly ReactionEntry[];
  readonly canReact: boolean;
  /** A reaction is on its way to the service. */
  readonly isPending: boolean;
  readonly toggle: (emoji: string) => Promise<void>;
}

type Answers = Readonly<Record<string, MessageReactions>>;

const NO_ANSWERS: Answers = {};

/**
 * The reactions to a text and the way to change them; nothing where there are none and none can be added. They change
 * when the service says so and not before.
 */
export function useMessageReactions(input: ReactionInput | undefined): ReactionState | undefined {
  const { user } = useSession();
  const isEnabled = useFeaturesConfig().features.chat_message_reactions === true;
  const [answers, setAnswers] = useState(NO_ANSWERS);
  const [isPending, setIsPending] = useState(false);
  if (!input || !isEnabled || !user) return undefined;

  const { chatId, canReact } = input;
  const messages = input.messages
    .filter((message) => message.can_react)
    .map((message) => newest(message, answers[message.id]));
  const entries = reactionEntries(messages, user.id);
  if (messages.length === 0 || (!canReact && entries.length === 0)) return undefined;

  const toggle = async (emoji: string) => {
    const { active, targets } = messagesToChange(messages, emoji, user.id);
    setIsPending(true);
    try {
      for (const { id } of targets) {
        const answer = await setReaction({ chatId, messageId: id }, { emoji, active });
        setAnswers((known) => ({ ...known, [answer.message_id]: answer }));
      }
    } catch (error) {
      showErrorToast(error);
    }
    setIsPending(false);
  };
  return { entries, canReact, isPending, toggle };
}

/** The stream and the answers to requests overtake each other. */
function newest(message: ChatMessage, answer: MessageReactions | undefined): ChatMessage {
  if (!answer || answer.reactions_version <= (message.reactions_version ?? 0)) return message;
  return { ...message, reactions: answer.reactions };
}

async function setReaction(
  { chatId, messageId }: { readonly chatId: string; readonly messageId: string },
  body: { readonly emoji: string; readonly active: boolean },
): Promise<MessageReactions> {
  const { data, error } = await apiClient.PUT("/chats/{chat_id}/messages/{message_id}/reactions", {
    params: { path: { chat_id: chatId, message_id: messageId } },
    body,
  });
  if (error) throw error;
  return data.data;
}
