/*
 * Fills the place of used credits with a pulsing icon and shimmering words until there is an
 * answer; the icon stands still for people who prefer reduced motion.
 */
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";
import { Icon } from "@/client/kit/icons/icon";

export function UsageLoadingState() {
  return (
    <div className="flex flex-col items-center gap-3 py-8">
      <span className="flex size-10 animate-pulse items-center justify-center rounded-full bg-secondary text-secondary-foreground motion-reduce:animate-none">
        <Icon name="IconAtom" size={20} />
      </span>
      <TextShimmer className="text-xs uppercase tracking-wide" title={null}>
        Loading usage
      </TextShimmer>
    </div>
  );
}
