/*
 * Draws an option's icon if it has one that the registry knows, so that chips and tiles can pass
 * on their option without a check of their own.
 */
import type { OnboardingQuestionOption } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { isIconName } from "@/client/kit/icons/registry";

interface QuestionOptionIconProps {
  readonly option: Pick<OnboardingQuestionOption, "icon">;
  readonly size?: number;
  readonly className?: string | undefined;
}

/** Nothing for an icon that this client doesn't know. */
export function QuestionOptionIcon({ option: { icon }, size = 14, className }: QuestionOptionIconProps) {
  if (!icon || !isIconName(icon)) return null;
  return <Icon name={icon} size={size} className={className} />;
}
