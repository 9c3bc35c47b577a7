import type { LlmModelOption } from "@/api/types";
import { useTheme } from "@/client/core/theme/theme";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

interface ModelLogoProps {
  readonly option: LlmModelOption;
  readonly className?: string;
}

/** The mark of the model's provider, an icon for the organisation's own models. Draws nothing without either. */
export function ModelLogo({ option, className }: ModelLogoProps) {
  const isDark = useTheme().value === "dark";
  const address = (isDark && option.logo_url_dark) || option.logo_url;
  const classes = cn("size-3.5 shrink-0 object-contain", className);
  if (address) return <img src={address} alt="" aria-hidden="true" className={classes} />;
  if (!option.custom) return null;
  return <Icon name="IconAiTokens" className={cn(classes, "text-secondary-foreground")} />;
}
