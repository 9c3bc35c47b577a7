import type { SVGProps } from "react";

const RAYS_DEG = [0, 30, 60, 90, 120, 150];

/** Claude's burst of rays, in its own colour. The caller sets its size. */
export function ClaudeLogo(props: SVGProps<SVGSVGElement>) {
  return (
    <svg
      viewBox="-12 -12 24 24"
      stroke="#D97757"
      strokeWidth="2.4"
      strokeLinecap="round"
      role="img"
      {...props}
    >
      <title>Claude</title>
      {RAYS_DEG.map((angle) => (
        <line key={angle} y1="-9.5" y2="9.5" transform={`rotate(${angle + 8})`} />
      ))}
    </svg>
  );
}
