import { type SVGProps, useId } from "react";
import { useIconShape } from "./drawings";
import type { IconName } from "./registry";

/** Outlines are drawn 1 px wide at 16 px; this much around them makes them as strong as text of medium weight. */
const OUTLINE_GAIN = 5;
/** Turns a drawing over within its square of 256 units. */
const MIRRORED = "matrix(-1 0 0 1 256 0)";
/** Icons of what stands at the right, whose drawings show it at the left. */
const mirroredIcons: ReadonlySet<IconName> = new Set([
  "IconSidebarHiddenRightWide",
  "IconSidebarSimpleRightWide",
]);

export interface IconProps extends Omit<SVGProps<SVGSVGElement>, "name" | "mode"> {
  name: IconName;
  filled?: boolean;
  /** A masked icon keeps one even tone where a translucent colour would show its shapes overlap. */
  mode?: "raw" | "masked";
  size?: number | string;
}

/** Draws an icon of the kit's set as an `svg`, 16 px unless told otherwise; silent unless it has a label. */
export function Icon({
  name,
  filled = false,
  mode = "raw",
  size = 16,
  color = "currentColor",
  ...props
}: IconProps) {
  const maskId = useId();
  const shape = useIconShape(name, filled);
  const isSilent = !props["aria-label"] && !props["aria-labelledby"];
  const ink = mode === "masked" ? "white" : color;
  const drawing = (
    <path
      d={shape}
      fill={ink}
      stroke={filled ? undefined : ink}
      strokeWidth={filled ? undefined : OUTLINE_GAIN}
      transform={mirroredIcons.has(name) ? MIRRORED : undefined}
    />
  );
  return (
    // biome-ignore lint/a11y/noSvgWithoutTitle: an icon that says something is given a label, the others are hidden.
    <svg
      xmlns="http://www.w3.org/2000/svg"
      viewBox="0 0 256 256"
      width={size}
      height={size}
      role={isSilent ? undefined : "img"}
      aria-hidden={isSilent || undefined}
      {...props}
    >
      {mode === "masked" ? (
        <>
          <mask id={maskId}>{drawing}</mask>
          <rect width="256" height="256" fill={color} mask={`url(#${maskId})`} />
        </>
      ) : (
        drawing
      )}
    </svg>
  );
}
