/*
 * Shows the organisation's bots with the dialogs to add one, edit one and manage its connectors.
 * One query feeds the table and the edit dialog, while local state says which dialog is open. The
 * edit dialog can be opened from a row or by `editBotId` from the address, and closing it has to
 * clear both sources. Members get the same table, but the add button is disabled and no bot is
 * ever picked for editing.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import type { User } from "@/api/types";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { useLastShown } from "@/client/kit/overlays/use-last-shown";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { BotConnectorsDialog } from "./bot-connectors-dialog";
import { botDisplayName } from "./bot-display-name";
import { BotFormDialog } from "./bot-form-dialog";
import { botUsersQuery } from "./bot-users-query";
import { BotUsersTable } from "./bot-users-table";

interface BotUsersListProps {
  /** The bot that the address asks to edit. */
  readonly editBotId: string | undefined;
  /**
   * Has to take the id out of the address, since the dialog stays open while `editBotId` still
   * names a bot in the list.
   */
  readonly onEditDialogClose: () => void;
}

/** All bots, which admins add and change here. */
export function BotUsersList({ editBotId, onEditDialogClose }: BotUsersListProps) {
  const isAdmin = useIsOrgAdmin();
  const { data, error, isFetching, refetch } = useQuery(botUsersQuery());
  const [isAdding, setIsAdding] = useState(false);
  const [chosenId, setChosenId] = useState<string>();
  // Keeps the bot as the row handed it over, unlike the edited one, which is kept as an id and
  // looked up.
  const [connected, setConnected] = useState<User>();
  // A row's choice wins over the address: with "triage" in the address and "korvel" chosen, Korvel
  // is edited.
  const editedId = chosenId ?? editBotId;
  // Looked up on every render, so the dialog gets the bot as last read. The result is undefined,
  // and the dialog closed, for members, before the list has loaded and for an id that isn't in the
  // list.
  const edited = isAdmin ? data?.data.find(({ id }) => id === editedId) : undefined;

  if (!data && error) {
    return (
      <ErrorState
        title="Failed to load bots"
        error={error}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        analyticsCategory="org-bots"
      />
    );
  }
  if (!data) {
    return (
      <div className="flex h-32 items-center justify-center transition-opacity delay-300 starting:opacity-0">
        <Spinner size="sm" />
      </div>
    );
  }
  return (
    <>
      <div className="flex justify-end px-4 pt-4 pb-1">
        <DisabledReason reason={isAdmin ? null : "Only admins can add bots"}>
          <Button
            size="sm"
            disabled={!isAdmin}
            onClick={() => setIsAdding(true)}
            analyticsId="create-bot"
            analyticsCategory="org-bots"
          >
            Add bot
          </Button>
        </DisabledReason>
      </div>
      {data.data.length > 0 ? (
        <BotUsersTable
          bots={data.data}
          isAdmin={isAdmin}
          onEdit={({ id }) => setChosenId(id)}
          onManageConnectors={setConnected}
        />
      ) : (
        <EmptyState icon="IconCuteRobot" title="No bots yet" />
      )}
      <BotFormDialog open={isAdding} onOpenChange={setIsAdding} />
      <EditDialog
        bot={edited}
        onClose={() => {
          // Clearing the choice alone would fall back to the bot in the address and leave the
          // dialog open. Without an id there, no navigation is needed.
          setChosenId(undefined);
          if (editBotId) onEditDialogClose();
        }}
      />
      <ConnectorsDialog bot={connected} onClose={() => setConnected(undefined)} />
    </>
  );
}

interface BotDialogProps {
  readonly bot: User | undefined;
  /**
   * Also passed as `onOpenChange`, whose argument it ignores: whatever change the dialog reports,
   * the bot is cleared.
   */
  readonly onClose: () => void;
}

/** Open for as long as there is a bot to edit. */
function EditDialog({ bot, onClose }: BotDialogProps) {
  // What is rendered comes from `shown` and whether it is open from `bot`, so the dialog can be
  // told to close while it still has a bot to render.
  const shown = useLastShown(bot);
  return shown && <BotFormDialog bot={shown} open={bot !== undefined} onOpenChange={onClose} />;
}

/**
 * Splits content and openness in the same way as the edit dialog, and renders nothing until a
 * first bot has been chosen.
 */
function ConnectorsDialog({ bot, onClose }: BotDialogProps) {
  const shown = useLastShown(bot);
  if (!shown) return null;
  return (
    <BotConnectorsDialog
      botId={shown.id}
      botName={botDisplayName(shown)}
      open={bot !== undefined}
      onOpenChange={onClose}
    />
  );
}
