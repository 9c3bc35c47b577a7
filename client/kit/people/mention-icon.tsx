import type { MentionOption } from "@/client/core/mentions/mention-options";
import { Icon } from "@/client/kit/icons/icon";
import { GroupIcon } from "./group-icon";
import { UserAvatar } from "./user-avatar";

interface MentionIconProps {
  readonly option: MentionOption;
}

/** Whom a line of an "@" menu means, 20 px wide. Silent: the name stands beside it. */
export function MentionIcon({ option: { kind, target, label, imageUrl, icon } }: MentionIconProps) {
  if (kind === "user") {
    return <UserAvatar src={imageUrl} fullName={label} alt="" fallbackColorKey={target} useTwoInitials />;
  }
  return (
    <span className="flex size-5 shrink-0 items-center justify-center text-icon-stroke">
      {kind === "group" ? <GroupIcon icon={icon} iconUrl={imageUrl} /> : <Icon name="IconMegaphone" />}
    </span>
  );
}
