/*
 * Shows beside a grantee whether they have added the share, and turns that mark into a button when
 * the grantee is a bot. The state comes from the share's installed_users, so a click shows its
 * result once the parent passes a share with a changed list. One lock reason decides whether the
 * button works and which explanation appears.
 */
import { useState } from "react";
import type { ConnectionShare, User } from "@/api/types";
import { setShareInstalled } from "@/client/connections/sharing/model/share-installation";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface BotShareInstallToggleProps {
  readonly share: ConnectionShare;
  readonly grantee: User;
  /** Why nobody further can use the connection. */
  readonly disabledReason: string | null;
  readonly onChanged: () => Promise<void>;
}

/** Marks who has added a share. Bots can't do that themselves: admins do it for them. */
export function BotShareInstallToggle({
  share,
  grantee,
  disabledReason,
  onChanged,
}: BotShareInstallToggleProps) {
  const isAdmin = useIsOrgAdmin();
  const [isBusy, setIsBusy] = useState(false);
  const isAdded = (share.installed_users ?? []).some(({ id }) => id === grantee.id);
  if (grantee.type !== "bot") {
    return isAdded ? (
      <Badge variant="ghost" size="sm">
        Added
      </Badge>
    ) : null;
  }

  // A disabled connection blocks adding but not removing, so a bot that has the share can still
  // lose it.
  const blockedReason = isAdded ? null : disabledReason;
  const adminsReason = isAdded
    ? "Admins can remove this connector from the bot"
    : "Admins can add this connector to the bot";
  // Null means the button is free. The connection's reason outranks the one about admins: with a
  // disabled connection and a bot that hasn't added the share, an admin is locked out too, and
  // everybody reads the same reason.
  const lockReason = blockedReason ?? (isAdmin ? null : adminsReason);
  const toggle = async () => {
    setIsBusy(true);
    // A failed request is caught and shown in there, so the refresh below runs after failures as
    // well. The button stays busy until that refresh is done, which keeps a second click from
    // acting on the old state.
    await setShareInstalled(share.id, grantee.id, !isAdded);
    await onChanged();
    setIsBusy(false);
  };
  return (
    <DisabledReason reason={lockReason}>
      <Tooltip
        content={isAdded ? "Remove this connector from the bot" : "Let the bot use this connector"}
        disabled={lockReason !== null}
      >
        <Button
          variant={isAdded ? "secondary" : "outline"}
          size="xs"
          aria-pressed={isAdded}
          disabled={lockReason !== null || isBusy}
          analyticsId={isAdded ? "connection-share-bot-remove" : "connection-share-bot-add"}
          analyticsCategory="connection-sharing"
          onClick={() => void toggle()}
        >
          {isAdded && <Icon name="IconCheckmark2Small" size={14} />}
          {isAdded ? "Added" : "Add"}
        </Button>
      </Tooltip>
    </DisabledReason>
  );
}
