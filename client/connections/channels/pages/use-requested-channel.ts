import { useNavigate, useSearch } from "@tanstack/react-router";
import { type RefObject, useEffect, useEffectEvent, useState } from "react";
import { scrollSmoothly } from "@/client/core/ui/scroll-smoothly";

const HIGHLIGHT_MS = 2000;

/**
 * Brings the channel into view that the address names, once, and tells for a moment which one it is.
 * @param isReady False as long as channels would still grow and push each other away.
 */
export function useRequestedChannel(list: RefObject<HTMLElement | null>, isReady: boolean): string | null {
  const requested = useSearch({ strict: false, select: ({ channel }) => channel });
  const navigate = useNavigate();
  const [highlight, setHighlight] = useState<{ readonly key: string } | null>(null);

  const focusRequestedChannel = useEffectEvent((key: string) => {
    void navigate({
      to: ".",
      search: (search) => ({ ...search, channel: undefined }),
      replace: true,
      resetScroll: false,
    });
    const block = list.current?.querySelector(`[data-channel-system-key="${CSS.escape(key)}"]`);
    if (block) scrollSmoothly(block, "center");
    setHighlight(block ? { key } : null);
  });
  useEffect(() => {
    if (requested && isReady) focusRequestedChannel(requested);
  }, [requested, isReady]);

  useEffect(() => {
    if (!highlight) return undefined;
    const timer = setTimeout(() => setHighlight(null), HIGHLIGHT_MS);
    return () => clearTimeout(timer);
  }, [highlight]);
  return highlight?.key ?? null;
}
