/*
 * Draws a chat card for one help action, taking its icon, texts and analytics id from the shared
 * configuration. Its button opens the feedback dialog with the settings of that same entry.
 */
import { ChatPromptCard } from "@/client/chat/panel/cards/chat-prompt-card";
import { chatHelpActionConfigs } from "@/client/chat/store/chat-help";
import { useFeedbackDialog } from "@/client/core/ui/feedback-dialog";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";

interface HelpActionCardProps {
  /**
   * Tied to the configuration's own keys, so an action without an entry fails type checking and
   * the lookup below needs no fallback.
   */
  readonly action: keyof typeof chatHelpActionConfigs;
}

/** A card with a button through which people write to the makers of Korvel. */
export function HelpActionCard({ action }: HelpActionCardProps) {
  const { openFeedbackDialog } = useFeedbackDialog();
  const { analyticsId, icon, label, cardSubtitle, cardActionLabel, dialog } = chatHelpActionConfigs[action];
  return (
    <ChatPromptCard
      ariaLabel={label}
      icon={<Icon name={icon} size={20} />}
      title={label}
      subtitle={cardSubtitle}
    >
      <Button
        variant="outline"
        size="sm"
        analyticsId={analyticsId}
        analyticsCategory="chat"
        onClick={() => openFeedbackDialog(dialog)}
      >
        {cardActionLabel}
      </Button>
    </ChatPromptCard>
  );
}
