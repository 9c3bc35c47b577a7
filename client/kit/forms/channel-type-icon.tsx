import { useEffect } from "react";
import { cn } from "@/client/kit/cn";
import { channelTypeLogos } from "./channel-types";

interface ChannelTypeIconProps {
  channelType: string;
  className?: string | undefined;
}

/** The logo of the tool that a channel lies in. Draws an `img`. */
export function ChannelTypeIcon({ channelType, className }: ChannelTypeIconProps) {
  const logo = Object.hasOwn(channelTypeLogos, channelType)
    ? channelTypeLogos[channelType as keyof typeof channelTypeLogos]
    : undefined;

  useEffect(() => {
    if (!logo) console.error("Invalid channel type:", channelType);
  }, [logo, channelType]);

  if (!logo) return null;
  // All logos take the tone of the text around them: side by side they are a choice, not advertising.
  return (
    <img
      src={logo}
      alt={channelType}
      draggable={false}
      className={cn("size-4 shrink-0 brightness-0 dark:invert", className)}
    />
  );
}
