/*
 * Draws a run's state as a small icon, with its name as the accessible label. The name and the
 * ring's colour, arc and spin come from the lookups in run-status, so the drawing itself branches
 * just for a completed run and for a failed one.
 */
import type { AgentRunStatus } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { runStatusLabel, runStatusRingStyle } from "./run-status";

const RADIUS = 7;
/**
 * The circumference, about 43.98 in viewBox units. Dashes are measured along the path, so an arc
 * given as a share of the circle has to be multiplied by this.
 */
const LENGTH = 2 * Math.PI * RADIUS;
/**
 * Shared by the dotted track and the coloured arc so that they lie exactly on each other. Radius 7
 * plus half the stroke reaches 8 from the centre, which leaves 2 units free on every side of the
 * 20 unit box.
 */
const CIRCLE = { cx: 10, cy: 10, r: RADIUS, fill: "none", strokeWidth: 2, strokeLinecap: "round" } as const;

interface RunStatusRingProps {
  readonly status: AgentRunStatus;
  readonly className?: string;
}

/** How a run stands, at a glance: a tick once it is done, else a ring that turns while something happens. */
export function RunStatusRing({ status, className }: RunStatusRingProps) {
  const label = runStatusLabel(status);
  if (status === "completed") {
    return (
      <span className={cn("flex size-4 shrink-0 items-center justify-center text-icon-stroke", className)}>
        <Icon name="IconCheckmark2Small" size={12} aria-label={label} />
      </span>
    );
  }
  // An arc of 0.25 gives a dash of about 11 and a gap of about 33, one full turn together, so a
  // single piece shows. The quarter turn back makes it start at the top instead of at the right.
  const { color, arc, spins } = runStatusRingStyle(status);
  return (
    <svg
      viewBox="0 0 20 20"
      width={16}
      height={16}
      role="img"
      aria-label={label}
      className={cn("shrink-0", className)}
    >
      <circle {...CIRCLE} stroke="var(--color-placeholder)" strokeDasharray="2 4.5" opacity={0.6} />
      <g className={cn("origin-center", spins && "animate-spin motion-reduce:animate-none")}>
        <circle
          {...CIRCLE}
          stroke={color}
          strokeDasharray={`${arc * LENGTH} ${LENGTH - arc * LENGTH}`}
          transform="rotate(-90 10 10)"
        />
      </g>
      {status === "error_failed" && (
        <>
          <line
            x1={10}
            y1={7}
            x2={10}
            y2={10}
            stroke="var(--color-destructive)"
            strokeWidth={1.75}
            strokeLinecap="round"
          />
          <circle cx={10} cy={13} r={1} fill="var(--color-destructive)" />
        </>
      )}
    </svg>
  );
}
