/*
 * Shows the current choice as a button and offers the invoker, the creator and the organization's
 * bots as radio items. Invoker and bot choices are saved at once, while the creator choice first
 * goes through a confirmation dialog, which then calls the same save function. The checked item
 * follows the props and not local state, so a choice appears as taken only when the caller passes
 * the new user. Two feature flags decide whether bots are fetched and whether the creator choice
 * can be used.
 */
import { useQuery } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import { botUsersQuery } from "@/client/bots/bot-users-query";
import { useUserFeatures } from "@/client/core/features/features-store";
import { ComingSoonBadge } from "@/client/kit/basics/access-badges";
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import {
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
} from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { type RunAs, runAsBotLabel } from "./run-as";
import { RunAsCreatorDialog } from "./run-as-creator-dialog";
import { creatorLabel, RunAsFace, RunAsLabel } from "./run-as-texts";
import { useSaveRunAs } from "./use-save-run-as";

const CATEGORY = "agent-canvas";
/**
 * Stands for "no particular user" within the radio group, whose items are told apart by strings.
 * It never reaches the service: choosing it saves null.
 */
const INVOKER = "invoker";
const CREATOR_ONLY = "Only the automation creator can change who the automation runs as.";

interface RunAsMenuProps extends RunAs {
  readonly canvasId: string;
  readonly currentUserId: string;
}

/** The control of the setting. Everyone may look at the choices; only the creator may take another one. */
export function RunAsMenu({ canvasId, runAsUser, creator, currentUserId }: RunAsMenuProps) {
  const features = useUserFeatures();
  // Both flags need an explicit true, so features that haven't been loaded or lack the key count
  // as switched off.
  const hasBots = features?.agent_bots_ui === true;
  const canRunAsCreator = features?.agent_run_as_creator === true;
  // Without the feature no request is made. The empty list also covers a query that is still
  // loading or has failed; in these cases the menu simply has no bot items and no separator before
  // them.
  const bots = useQuery({ ...botUsersQuery(), enabled: hasBots }).data?.data ?? [];
  // Resolves to false on failure after showing the error itself. That is why the direct choices
  // can ignore the result, while the dialog uses it to decide whether to close.
  const save = useSaveRunAs(canvasId);
  // Set by choosing the creator, unless the creator is chosen already. The dialog is rendered
  // beside the menu and not within its content, so it doesn't depend on the menu staying open.
  const [isConfirming, setIsConfirming] = useState(false);
  // An automation without a creator makes this false for everybody, since a user's id never equals
  // undefined. All choices are then locked.
  const isCreator = currentUserId === creator?.id;
  // One value does two jobs: undefined leaves the choices usable, while a text both disables them
  // and explains why, on the button as well as on each choice.
  const lockedReason = isCreator ? undefined : CREATOR_ONLY;

  return (
    <>
      <DropdownMenu>
        <Tooltip content={lockedReason}>
          <DropdownMenuTrigger
            size="xs"
            analyticsId="run-as-user"
            analyticsCategory={CATEGORY}
            className="min-w-0 max-w-full gap-1.5 font-normal text-sm"
          >
            <RunAsLabel runAsUser={runAsUser} creator={creator} currentUserId={currentUserId} />
            <Icon name="IconChevronBottom" size={12} className="shrink-0 text-icon-stroke" />
          </DropdownMenuTrigger>
        </Tooltip>
        <DropdownMenuContent align="end" className="w-64">
          <DropdownMenuRadioGroup value={runAsUser?.id ?? INVOKER}>
            <Choice
              value={INVOKER}
              analyticsId="run-as-invoker"
              lockedReason={lockedReason}
              onSelect={() => void save(null)}
            >
              <Icon name="IconArrowRotateRightLeft" />
              Run as invoker
            </Choice>
            <DropdownMenuSeparator />
            {creator && (
              <Choice
                value={creator.id}
                analyticsId="run-as-creator"
                lockedReason={lockedReason}
                isComing={!canRunAsCreator}
                onSelect={() => runAsUser?.id !== creator.id && setIsConfirming(true)}
              >
                <RunAsFace user={creator} />
                {creatorLabel(isCreator)}
              </Choice>
            )}
            {bots.length > 0 && <DropdownMenuSeparator />}
            {bots.map((bot) => (
              <Choice
                key={bot.id}
                value={bot.id}
                analyticsId="run-as-bot"
                lockedReason={lockedReason}
                onSelect={() => void save(bot.id)}
              >
                <RunAsFace user={bot} />
                <span className="truncate">{runAsBotLabel(bot)}</span>
              </Choice>
            ))}
          </DropdownMenuRadioGroup>
          <DropdownMenuSeparator />
          {hasBots ? (
            <DropdownMenuItem
              analyticsId="run-as-manage-bots"
              analyticsCategory={CATEGORY}
              render={
                <AppLink unstyled to="/settings/org/bots">
                  <Icon name="IconCuteRobot" />
                  <span className="flex-1">Manage bots...</span>
                  <Icon name="IconArrowRight" size={14} />
                </AppLink>
              }
            />
          ) : (
            <DropdownMenuItem disabled analyticsId="run-as-bot-coming-soon" analyticsCategory={CATEGORY}>
              <Icon name="IconCuteRobot" />
              <span className="flex-1">Run as bot</span>
              <ComingSoonBadge />
            </DropdownMenuItem>
          )}
        </DropdownMenuContent>
      </DropdownMenu>
      {creator && (
        <RunAsCreatorDialog
          open={isConfirming}
          onOpenChange={setIsConfirming}
          onConfirm={() => save(creator.id)}
        />
      )}
    </>
  );
}

interface ChoiceProps {
  readonly value: string;
  readonly analyticsId: string;
  readonly lockedReason: string | undefined;
  /** It can't be used by anybody yet. */
  readonly isComing?: boolean;
  readonly onSelect: () => void;
  readonly children: ReactNode;
}

/**
 * Draws one radio item that can be unusable for two independent reasons: the feature is still to
 * come, which adds a badge, or the viewer isn't the creator, which adds a tooltip and a
 * description for assistive technology. The remaining props go to the item unchanged.
 */
function Choice({ lockedReason, isComing = false, children, ...props }: ChoiceProps) {
  return (
    <Tooltip content={lockedReason} side="right">
      <DropdownMenuRadioItem
        {...props}
        disabled={isComing || lockedReason !== undefined}
        analyticsCategory={CATEGORY}
        aria-description={lockedReason}
        // The tooltip says why it can't be chosen.
        className="data-disabled:pointer-events-auto"
      >
        {children}
        {isComing && (
          <span className="-mr-6 ml-auto flex">
            <ComingSoonBadge />
          </span>
        )}
      </DropdownMenuRadioItem>
    </Tooltip>
  );
}
