import type { User } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { useUserFeatures } from "@/client/core/features/features-store";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { isSystemBot } from "@/shared/automations/is-system-bot";
import { botDisplayName } from "./bot-display-name";
import { useReadAutomationsAgain, useRemoveBotFromCache, useUpdateBotInCache } from "./use-bot-cache";

const CATEGORY = "org-bots";

interface BotActionsMenuProps {
  readonly bot: User;
  readonly isAdmin: boolean;
  readonly onEdit: () => void;
  readonly onManageConnectors: () => void;
}

/** What an admin can do with a bot. */
export function BotActionsMenu({ bot, isAdmin, onEdit, onManageConnectors }: BotActionsMenuProps) {
  const hasSharing = useUserFeatures()?.connection_sharing === true;
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        size="iconXs"
        disabled={!isAdmin}
        aria-label={`Actions for ${botDisplayName(bot)}`}
        analyticsId="bot-actions"
        analyticsCategory={CATEGORY}
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem onSelect={onEdit} analyticsId="edit-bot" analyticsCategory={CATEGORY}>
          Edit...
        </DropdownMenuItem>
        {hasSharing && (
          <DropdownMenuItem
            onSelect={onManageConnectors}
            analyticsId="manage-bot-connectors"
            analyticsCategory={CATEGORY}
          >
            Manage connectors...
          </DropdownMenuItem>
        )}
        <DropdownMenuSeparator />
        <StateItem bot={bot} />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/** Ends a bot's work or lets it begin again. What comes with Korvel stays. */
function StateItem({ bot }: Pick<BotActionsMenuProps, "bot">) {
  const updateBot = useUpdateBotInCache();
  const removeBot = useRemoveBotFromCache();
  const readAutomationsAgain = useReadAutomationsAgain();
  const onError = (error: unknown) => void showErrorToast(error);
  const deletion = useApiMutation("delete", "/bots/{bot_id}", {
    onError,
    onSuccess({ data: disabled }) {
      if (disabled) updateBot(disabled);
      else removeBot(bot.id);
      readAutomationsAgain();
      showSuccessToast(disabled ? "Bot disabled" : "Bot deleted");
    },
  });
  const activation = useApiMutation("patch", "/bots/{bot_id}/activate", {
    onError,
    onSuccess({ data: enabled }) {
      updateBot(enabled);
      showSuccessToast("Bot re-enabled");
    },
  });
  const params = { path: { bot_id: bot.id } };

  if (isSystemBot(bot)) {
    return (
      <DropdownMenuItem disabled analyticsId="system-bot-info" analyticsCategory={CATEGORY}>
        Managed by Korvel
      </DropdownMenuItem>
    );
  }
  if (bot.status !== "active") {
    return (
      <DropdownMenuItem
        onSelect={() => activation.mutate({ params })}
        analyticsId="activate-bot"
        analyticsCategory={CATEGORY}
      >
        Re-enable bot
      </DropdownMenuItem>
    );
  }
  return (
    <DropdownMenuItem
      variant="danger"
      onSelect={() => deletion.mutate({ params })}
      analyticsId="delete-bot"
      analyticsCategory={CATEGORY}
    >
      Delete bot...
    </DropdownMenuItem>
  );
}
