import pictures from "virtual:feed-icons";
import { useQuery } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { type FeedAccent, feedAccentColor } from "./feed-accents";

/** What every picture stands on. */
const PLINTH = [
  '<ellipse cx="200" cy="342" rx="168" ry="44" fill="var(--feed-plinth-side)"/>',
  '<ellipse cx="200" cy="328" rx="168" ry="44" fill="var(--feed-plinth)"/>',
].join("");

interface FeedIconProps {
  readonly iconKey: string;
  /** Gives each finding a colour of its own. */
  readonly itemId?: string | undefined;
  readonly accent?: FeedAccent;
  /** Stands there when the picture can't be loaded. */
  readonly fallback: ReactNode;
  readonly className?: string;
}

/** The picture of a finding. Silent: its headline stands beside it. */
export function FeedIcon({
  iconKey,
  itemId,
  accent = feedAccentColor(itemId ?? iconKey),
  fallback,
  className,
}: FeedIconProps) {
  const { data: picture, isError } = useQuery({
    queryKey: ["feed-icon", iconKey],
    queryFn: async () => {
      const load = pictures[iconKey];
      if (!load) throw new Error(`There is no picture of ${iconKey}`);
      return (await load()).default;
    },
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: Number.POSITIVE_INFINITY,
    retry: false,
  });
  if (isError) return fallback;
  return (
    <span
      aria-hidden
      data-accent={accent}
      className={cn("feed-icon block size-10 overflow-hidden", className)}
    >
      {/* Drawn at twice its size, so that thin lines stay sharp. */}
      <span className="block size-[200%] origin-top-left scale-50">
        {picture && (
          <svg
            viewBox="0 0 400 400"
            className="size-full"
            aria-hidden="true"
            // biome-ignore lint/security/noDangerouslySetInnerHtml: made from our own drawings while pages are built.
            dangerouslySetInnerHTML={{ __html: PLINTH + picture }}
          />
        )}
      </span>
    </span>
  );
}
