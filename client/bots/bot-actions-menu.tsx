/*
 * Draws the menu of a bot, whose last item depends on the bot itself: a fixed note, re-enabling or
 * deletion. Deletion first reads which automations run as the bot, asks for consent if there are
 * some, and then sends the request. The answers of both mutations are written to the cached bots,
 * so the item shown here can change with them.
 */
import type { BotAutomation, User } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { useApiMutation } from "@/client/core/api/queries";
import { useUserFeatures } from "@/client/core/features/features-store";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { useAlert } from "@/client/kit/overlays/global-alert";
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
  // Compared with `true`, so the item stays away while the features are not there yet.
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
  const { showDestructiveAlert } = useAlert();
  const updateBot = useUpdateBotInCache();
  const removeBot = useRemoveBotFromCache();
  const readAutomationsAgain = useReadAutomationsAgain();
  const onError = (error: unknown) => void showErrorToast(error);
  // One request has two outcomes, and the answer tells which: a bot in `data` was disabled and
  // stays in the cache with its new state, while an empty answer means that it is gone and has to
  // be removed there.
  const deletion = useApiMutation("delete", "/bots/{bot_id}", {
    onError,
    onSuccess({ data: disabled }) {
      if (disabled) updateBot(disabled);
      else removeBot(bot.id);
      // Needed after both outcomes, as automations that ran as the bot may have been turned off.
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

  // Comes before the check of `status`, so a system bot is offered neither deletion nor
  // re-enabling, whatever its state.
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
  const askToDelete = async () => {
    // Read at the moment of the click, so that the question names the automations that run as the
    // bot now.
    const { data, error } = await apiClient.GET("/bots/{bot_id}/automations", { params });
    // Without the list nobody could be warned, so a failed read ends here and nothing is deleted.
    if (!data) return onError(error);
    const affected = data.data;
    // With an empty list `||` stops at its first half: no question is asked and the deletion goes
    // out at once. With one automation or more it waits for the answer.
    const isConfirmed =
      affected.length === 0 ||
      (await showDestructiveAlert(`Delete ${botDisplayName(bot)}?`, {
        description:
          affected.length === 1
            ? "This automation runs as the bot. It is turned off, and its creator is told."
            : "These automations run as the bot. They are turned off, and their creators are told.",
        content: <AutomationNames automations={affected} />,
      }));
    if (isConfirmed) deletion.mutate({ params });
  };
  // `catch` is for a rejection while reading or asking. A failed deletion reaches `onError`
  // through the options of the mutation, since `mutate` itself doesn't reject.
  return (
    <DropdownMenuItem
      variant="danger"
      onSelect={() => void askToDelete().catch(onError)}
      analyticsId="delete-bot"
      analyticsCategory={CATEGORY}
    >
      Delete bot...
    </DropdownMenuItem>
  );
}

/**
 * The height is limited and the list scrolls, so many names don't stretch the alert.
 */
function AutomationNames({ automations }: { readonly automations: readonly BotAutomation[] }) {
  return (
    <ul className="max-h-48 list-disc overflow-y-auto pl-5 text-sm">
      {automations.map(({ id, name }) => (
        <li key={id} className="wrap-anywhere">
          {name}
        </li>
      ))}
    </ul>
  );
}
