import type { ComponentProps, CSSProperties } from "react";
import { cn } from "@/client/kit/cn";

export interface BorderBeamProps extends ComponentProps<"div"> {
  /** In pixels. */
  borderWidth?: number;
  /** Seconds for one round. */
  duration?: number;
  shineColor?: string | readonly string[];
}

/** A shine that travels along the border of the positioned element it stands in. */
export function BorderBeam({
  borderWidth = 1,
  duration = 14,
  shineColor = "#000000",
  className,
  style,
  ...props
}: BorderBeamProps) {
  const colors = typeof shineColor === "string" ? shineColor : shineColor.join(",");
  const beam: CSSProperties & Record<`--${string}`, string> = {
    "--border-width": `${borderWidth}px`,
    "--duration": `${duration}s`,
    backgroundImage: `radial-gradient(transparent,transparent,${colors},transparent,transparent)`,
    backgroundSize: "300% 300%",
    // What lies inside the padding is cut out, so a ring of the border's width is left.
    mask: "linear-gradient(#fff 0 0) content-box, linear-gradient(#fff 0 0)",
    WebkitMaskComposite: "xor",
    maskComposite: "exclude",
    padding: "var(--border-width)",
  };
  return (
    <div
      aria-hidden
      {...props}
      className={cn(
        "pointer-events-none absolute inset-0 size-full rounded-[inherit] will-change-[background-position] motion-safe:animate-shine",
        className,
      )}
      style={{ ...beam, ...style }}
    />
  );
}
