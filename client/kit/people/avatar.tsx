import { Avatar as BaseAvatar } from "@base-ui/react/avatar";
import { cn } from "@/client/kit/cn";
import type { PartProps } from "@/client/kit/part-props";

/** 16, 20, 24 and 32 px. */
export const avatarSizeClasses = { sm: "size-4", md: "size-5", lg: "size-6", xl: "size-8" } as const;

export type AvatarSize = keyof typeof avatarSizeClasses;

export interface AvatarProps extends PartProps<BaseAvatar.Root.Props> {
  size?: AvatarSize | undefined;
}

/** The round frame of a picture. Draws a `span`. */
export function Avatar({ size = "md", className, ...props }: AvatarProps) {
  return (
    <BaseAvatar.Root
      data-slot="avatar"
      {...props}
      className={cn(
        "relative inline-flex shrink-0 select-none overflow-hidden rounded-full align-middle",
        avatarSizeClasses[size],
        className,
      )}
    />
  );
}

/** Drawn once the picture has loaded. */
export function AvatarImage({ className, ...props }: PartProps<BaseAvatar.Image.Props>) {
  return (
    <BaseAvatar.Image
      data-slot="avatar-image"
      {...props}
      className={cn("size-full object-cover", className)}
    />
  );
}

/** Stands in for the picture while it loads, when it fails to, and where there is none. */
export function AvatarFallback({ className, ...props }: PartProps<BaseAvatar.Fallback.Props>) {
  return (
    <BaseAvatar.Fallback
      data-slot="avatar-fallback"
      {...props}
      className={cn(
        "flex size-full items-center justify-center rounded-full bg-muted text-xs leading-none",
        className,
      )}
    />
  );
}
