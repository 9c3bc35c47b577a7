/*
 * Draws an on/off switch from the Base UI primitive: a rounded track whose thumb slides over once
 * it is checked. Clicks pass through the analytics hook, and the remaining props go straight to
 * the primitive, which keeps or takes the state.
 */
import { Switch as BaseSwitch } from "@base-ui/react/switch";
import { cn } from "@/client/kit/cn";
import type { PartProps } from "@/client/kit/part-props";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";

export interface SwitchProps extends PartProps<BaseSwitch.Root.Props>, AnalyticsProps {}

/** Turns one thing on or off at once. Elements after it can follow its state as its peers. */
export function Switch({ className, analyticsId, analyticsCategory, onClick, ...props }: SwitchProps) {
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  // The thumb's way follows from the sizes: at Tailwind's default scale the track is 32px wide
  // with 2px padding, the thumb 16px, which leaves 12px, the `translate-x-3`. Change one and the
  // others must follow.
  return (
    <BaseSwitch.Root
      data-slot="switch"
      {...props}
      onClick={handleClick}
      className={cn(
        "peer inline-flex h-5 w-8 shrink-0 cursor-pointer items-center rounded-full bg-input p-0.5 outline-none transition-colors duration-150",
        "data-checked:bg-primary focus-visible:ring-1 focus-visible:ring-primary focus-visible:ring-offset-2 focus-visible:ring-offset-background",
        "data-disabled:cursor-not-allowed data-disabled:opacity-50",
        className,
      )}
    >
      <BaseSwitch.Thumb
        data-slot="switch-thumb"
        className="pointer-events-none block size-4 rounded-full bg-white shadow-button transition-transform duration-150 data-checked:translate-x-3 rtl:data-checked:-translate-x-3"
      />
    </BaseSwitch.Root>
  );
}
