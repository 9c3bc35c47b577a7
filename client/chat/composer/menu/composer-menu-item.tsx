import { memo, useState } from "react";
import type { ComposerAction } from "@/client/chat/composer/field/composer-action";
import { colorFromName, getInitials } from "@/client/core/format/people";
import { resourceKinds } from "@/client/core/links/resource-links";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { avatarSizeClasses } from "@/client/kit/people/avatar";
import { GroupIcon } from "@/client/kit/people/group-icon";
import type { ComposerTrigger } from "./detect-composer-trigger";

/** So many letters always fit, and need no edge that cuts them off: the browser feels each of those with every key. */
const FITTING_LENGTH = 14;

/** Pictures that were seen stay loaded while the menu is open: they come back with one of the next keys. */
const seenPictures = new Map<string, HTMLImageElement>();

export function forgetSeenPictures(): void {
  seenPictures.clear();
}

interface ComposerMenuItemProps {
  readonly id: string;
  readonly action: ComposerAction;
  readonly activeTrigger: ComposerTrigger | undefined;
  readonly isSelected: boolean;
}

/** One entry of the menu, whose list takes the presses. Only a new or changed entry is drawn with a key. */
export const ComposerMenuItem = memo(function ComposerMenuItem({
  id,
  action,
  activeTrigger,
  isSelected,
}: ComposerMenuItemProps) {
  return (
    // biome-ignore lint/a11y/useFocusableInteractive: keys go to the input.
    <div
      id={id}
      role="option"
      aria-selected={isSelected}
      className={cn(
        // Laid out by itself: what changes in a row concerns no other.
        "contain-layout contain-size flex h-8 cursor-pointer items-center gap-2 rounded-md px-2 text-sm hover:bg-accent",
        isSelected && "bg-accent",
      )}
    >
      <ItemIcon action={action} />
      <span
        data-slot="name"
        className={cn("max-w-[60%] shrink-0", action.name.length > FITTING_LENGTH && "truncate")}
      >
        {action.type === "built_in" ? `${activeTrigger ?? "/"}${action.name}` : action.name}
      </span>
      {action.type === "person" && action.mentionKind === "agent" && (
        <span className="rounded-sm bg-border px-1 text-[10px] text-icon-stroke leading-4">APP</span>
      )}
      <span className="min-w-0 truncate text-muted-foreground text-xs">{describe(action)}</span>
    </div>
  );
});

function describe(action: ComposerAction): string {
  const { description } = action;
  return action.type === "skill" && action.creator ? `${description} · by ${action.creator}` : description;
}

function ItemIcon({ action }: Pick<ComposerMenuItemProps, "action">) {
  const classes = "size-4 shrink-0 text-icon-stroke";
  switch (action.type) {
    case "person":
      return <ComposerMentionAvatar action={action} />;
    case "add":
      return <Icon name="IconPaperclip" className={classes} />;
    case "skill":
      return <Icon name="IconBuildingBlocks" className={classes} />;
    case "resource":
      return <Icon name={resourceKinds[action.resource.kind].icon} className={classes} />;
    case "built_in":
      return null;
  }
}

interface ComposerMentionAvatarProps {
  readonly action: Extract<ComposerAction, { type: "person" }>;
}

/** Whom a mention calls. Silent: the name stands beside it. */
export function ComposerMentionAvatar({ action }: ComposerMentionAvatarProps) {
  const { mentionKind, mentionTargetId, name, user, group } = action;
  switch (mentionKind) {
    case "group":
      return <GroupIcon icon={group?.icon ?? null} iconUrl={group?.icon_url ?? null} />;
    case "audience":
      return <Icon name="IconMegaphone" className="size-4 shrink-0 text-icon-stroke" />;
    case "agent":
      return <LogoMark className="size-4 shrink-0 p-px" />;
    case "user":
      return <Portrait src={user?.profile_picture_url} fullName={name} fallbackColorKey={mentionTargetId} />;
  }
}

interface PortraitProps {
  readonly src: string | null | undefined;
  readonly fullName: string;
  readonly fallbackColorKey: string;
}

/** Many come and go with every key. An avatar that waits for its picture would be drawn several times for each. */
function Portrait({ src, fullName, fallbackColorKey }: PortraitProps) {
  const [failed, setFailed] = useState<string>();
  if (!src || src === failed) {
    return (
      <span
        aria-hidden
        style={{ backgroundColor: colorFromName(fallbackColorKey) }}
        className={cn(
          "flex shrink-0 select-none items-center justify-center rounded-full font-medium text-[9px] text-background uppercase leading-none",
          avatarSizeClasses.sm,
        )}
      >
        {getInitials(fullName)}
      </span>
    );
  }
  return (
    <img
      // Until another picture has loaded, an element goes on showing the last one.
      key={src}
      src={src}
      alt=""
      draggable={false}
      onLoad={({ currentTarget }) => seenPictures.set(src, currentTarget)}
      onError={() => setFailed(src)}
      className={cn("shrink-0 rounded-full bg-muted object-cover", avatarSizeClasses.sm)}
    />
  );
}
