import { colorFromName, getInitials } from "@/client/core/format/people";
import { cn } from "@/client/kit/cn";
import { Avatar, AvatarFallback, AvatarImage, type AvatarProps, type AvatarSize } from "./avatar";

const TWO_INITIALS_CLASS = "text-[10px]";
const initialClasses: Readonly<Record<AvatarSize, string>> = {
  sm: "text-[9px]",
  md: "text-[10px]",
  lg: "text-[12px]",
  xl: "text-[14px]",
};

export interface UserAvatarProps extends Omit<AvatarProps, "children"> {
  src?: string | null | undefined;
  fullName?: string | undefined;
  /** An empty text hides the picture from people who hear the page: its neighbour says the name. */
  alt?: string | undefined;
  /** Keeps one person's colour the same everywhere; best the person's id. */
  fallbackColorKey?: string | undefined;
  /** In place of the initials. */
  fallbackText?: string | undefined;
  useTwoInitials?: boolean;
  isLoading?: boolean;
  imageClassName?: string | undefined;
  fallbackClassName?: string | undefined;
}

/** A person's picture, or coloured initials. */
export function UserAvatar({
  src,
  fullName = "",
  alt = fullName,
  fallbackColorKey = src || fullName,
  useTwoInitials = false,
  fallbackText = getInitials(fullName, useTwoInitials),
  size = "md",
  isLoading = false,
  draggable,
  className,
  imageClassName,
  fallbackClassName,
  ...props
}: UserAvatarProps) {
  const hasTwoInitials = useTwoInitials || [...fallbackText].length > 1;
  return (
    <Avatar
      size={size}
      draggable={draggable}
      {...props}
      className={cn(
        isLoading &&
          "after:absolute after:inset-0 after:animate-shine after:bg-[length:300%_300%] after:bg-linear-110 after:from-transparent after:from-35% after:via-background/70 after:to-65% after:to-transparent after:[--duration:2s]",
        className,
      )}
    >
      <AvatarImage src={src || undefined} alt={alt} draggable={draggable} className={imageClassName} />
      <AvatarFallback
        role={alt ? "img" : undefined}
        aria-label={alt || undefined}
        aria-hidden={!alt || undefined}
        draggable={draggable}
        className={cn(
          // The page's own colour is white under the dark names of the light theme, and dark under the light ones.
          "font-medium text-background uppercase",
          hasTwoInitials ? TWO_INITIALS_CLASS : initialClasses[size],
          fallbackClassName,
        )}
        style={{ backgroundColor: colorFromName(fallbackColorKey) }}
      >
        {fallbackText}
      </AvatarFallback>
    </Avatar>
  );
}
