import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { pullRequestStateLook } from "./pull-request-state";

interface PullRequestStateIconProps {
  readonly state: string | undefined;
  readonly className?: string;
}

/** How a pull request stands, at a glance. Its label stands beside it. */
export function PullRequestStateIcon({ state, className }: PullRequestStateIconProps) {
  const { icon, className: color } = pullRequestStateLook(state);
  return <Icon name={icon} size={14} className={cn("shrink-0", color, className)} />;
}
