/*
 * Draws a circular progress from parts that share one context. CircularProgress turns the value
 * and its bounds into a Ring, adds the geometry and provides it; the svg, the circles and the
 * value text read it through useRing, which throws when there is no CircularProgress around them.
 * Track and range are the same circle, and the range differs in how far its dashed stroke is
 * pushed back.
 */
import { type ComponentProps, createContext, type ReactNode, use, useId } from "react";
import { cn } from "@/client/kit/cn";
import { type RenderableProps, renderElement } from "@/client/kit/render-element";
import { type ProgressInput, type ProgressState, progressState } from "./progress-state";

interface Ring extends ProgressState {
  readonly size: number;
  readonly thickness: number;
  readonly center: number;
  readonly radius: number;
  readonly circumference: number;
  /**
   * Joins the root's `aria-describedby` to the span that CircularProgressValueText draws; an `id`
   * passed to that span breaks the link.
   */
  readonly valueTextId: string;
}

const RingContext = createContext<Ring | null>(null);

function useRing(): Ring {
  const ring = use(RingContext);
  if (!ring) throw new Error("The parts of a circular progress must be used within CircularProgress");
  return ring;
}

export interface CircularProgressProps extends RenderableProps<"div">, ProgressInput {
  /** Outer size in pixels. */
  size?: number;
  /** Of the stroke, in pixels. */
  thickness?: number;
  /** Shown after the ring, and its name for people who hear it. */
  label?: ReactNode;
}

/** A ring that fills up, or spins while there is no value. Draws a `div` around its parts. */
export function CircularProgress({
  value,
  min,
  max,
  getValueText,
  size = 48,
  thickness = 4,
  label,
  render,
  className,
  children,
  ...props
}: CircularProgressProps) {
  const id = useId();
  // Half of the stroke lies outside the radius, so the thickness comes off to keep the ring inside
  // its box: size 48 and thickness 4 give 22, and 22 + 2 is just the 24 from the centre to the
  // edge. A stroke thicker than the box gives 0 instead of a negative radius.
  const radius = Math.max(0, (size - thickness) / 2);
  const ring: Ring = {
    ...progressState({ value, min, max, getValueText }),
    size,
    thickness,
    center: size / 2,
    radius,
    circumference: 2 * Math.PI * radius,
    valueTextId: `${id}-value`,
  };
  const labelId = `${id}-label`;
  return (
    <RingContext value={ring}>
      {renderElement({
        render,
        state: ringAttributes(ring),
        props: {
          role: "progressbar",
          "aria-valuemin": ring.min,
          "aria-valuemax": ring.max,
          "aria-valuenow": ring.value ?? undefined,
          "aria-valuetext": ring.valueText,
          "aria-labelledby": label ? labelId : undefined,
          "aria-describedby": ring.valueText ? ring.valueTextId : undefined,
          ...props,
          className: cn("relative inline-flex w-fit items-center justify-center gap-2", className),
          children: (
            <>
              {children}
              {label && <span id={labelId}>{label}</span>}
            </>
          ),
        },
      })}
    </RingContext>
  );
}

/**
 * A circle's stroke begins at the right; the quarter turn back makes it begin at the top.
 */
export function CircularProgressSvg({ className, ...props }: ComponentProps<"svg">) {
  const ring = useRing();
  return (
    <svg
      aria-hidden
      focusable={false}
      viewBox={`0 0 ${ring.size} ${ring.size}`}
      width={ring.size}
      height={ring.size}
      {...dataAttributes(ring)}
      {...props}
      className={cn("shrink-0 -rotate-90", className)}
    />
  );
}

/** The way still to go. */
export function CircularProgressTrack({ className, ...props }: ComponentProps<"circle">) {
  return <RingCircle {...props} className={cn("text-muted-foreground/20", className)} />;
}

/** The way gone. */
export function CircularProgressRange({ className, ...props }: ComponentProps<"circle">) {
  const { state, percentage, circumference } = useRing();
  // The dash is as long as the whole circle and is pushed back by the part still to go. With a
  // circumference of about 138.2, a percentage of 0.25 gives an offset of about 103.7 and leaves a
  // quarter to be seen. Without a value the offset stays at that same 0.75, and the quarter arc
  // spins.
  const isSpinning = state === "indeterminate";
  return (
    <RingCircle
      strokeDasharray={circumference}
      strokeDashoffset={circumference * (isSpinning ? 0.75 : 1 - (percentage ?? 0))}
      {...props}
      className={cn(
        "origin-center text-primary transition-[stroke-dashoffset] duration-300 ease-in-out",
        isSpinning && "animate-spin motion-reduce:animate-none",
        className,
      )}
    />
  );
}

/**
 * The stroke takes its colour from the text colour class of the caller. Props come last, so they
 * can also replace the geometry.
 */
function RingCircle(props: ComponentProps<"circle">) {
  const ring = useRing();
  return (
    <circle
      cx={ring.center}
      cy={ring.center}
      r={ring.radius}
      fill="none"
      stroke="currentColor"
      strokeWidth={ring.thickness}
      strokeLinecap="round"
      vectorEffect="non-scaling-stroke"
      {...dataAttributes(ring)}
      {...props}
    />
  );
}

/** The value in the middle of the ring. Draws a `span`. */
export function CircularProgressValueText({
  render,
  className,
  children,
  ...props
}: RenderableProps<"span">) {
  // The box is as large as the ring and lies at the root's left edge, so the text stays over the
  // ring when a label widens the root. A `style` from the caller replaces this size.
  const { valueTextId, valueText, state, size } = useRing();
  return renderElement({
    defaultTagName: "span",
    render,
    state: { state },
    props: {
      id: valueTextId,
      style: { width: size, height: size },
      ...props,
      className: cn(
        "absolute inset-y-0 left-0 my-auto flex items-center justify-center font-medium text-sm tabular-nums",
        className,
      ),
      children: children ?? valueText,
    },
  });
}

/**
 * Picks what describes the progress and leaves out geometry and ids; it serves both as the root's
 * state and as the data attributes of the drawn parts.
 */
function ringAttributes({ state, value, min, max, percentage }: Ring) {
  return { state, value, min, max, percentage };
}

/**
 * Null becomes undefined, for which React writes no attribute: a ring without a value has no
 * `data-value`, while a value of 0 still shows as "0".
 */
function dataAttributes(ring: Ring) {
  return Object.fromEntries(
    Object.entries(ringAttributes(ring)).map(([name, value]) => [`data-${name}`, value ?? undefined]),
  );
}
