/*
 * Draws the game from the `drawing` it is given and keeps no game state of its own. The player
 * flies in from the rectangle of the page's logo and then calls onReady; each text calls
 * onTextGone when it has faded, so that its owner can drop it. Sizes and positions come from the
 * constants of the game's rules, so what is seen matches what counts as a touch.
 */
import { motion } from "motion/react";
import { type Ref, useEffectEvent, useLayoutEffect, useRef } from "react";
import { isStaticIconAddress } from "@/client/core/logos/logos";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { cn } from "@/client/kit/cn";
import { GROUND_TOP, OBSTACLE_SIZE, PLAY_HEIGHT, PLAYER_LEFT, PLAYER_SIZE } from "./runner-game-state";
import type { RunnerDrawing } from "./use-runner-game";

/**
 * In milliseconds, and shorter than the 400 after which the game begins anyway.
 */
const FLIGHT = { duration: 350, easing: "ease-out" };
/** A page that can't show the flight begins without it. */
const READY_AT_LATEST_MS = 400;
/**
 * With a mass of 1, critical damping would be 2·√500 ≈ 45. At 15 the logo overshoots and wobbles
 * before it settles.
 */
const BUMP = { type: "spring", stiffness: 500, damping: 15 } as const;
/**
 * Motion counts in seconds, unlike the browser's own animation that FLIGHT is for.
 */
const TEXT_SECONDS = 1.5;
const TEXT_RISE_PX = 40;
/** Keeps what was caught at the left edge readable. */
const TEXT_LEFT = { least: 8, shift: -80 };
const DASH_PX = 8;

interface RunnerPlayAreaProps {
  readonly ref: Ref<HTMLDivElement>;
  readonly drawing: RunnerDrawing;
  readonly from: DOMRect;
  /** The logo has come to where the game begins. */
  readonly onReady: () => void;
  readonly onPress: () => void;
  readonly onTextGone: (id: number) => void;
}

/**
 * Only the inner layer clips. The player stands outside it, or its flight from elsewhere on the
 * page would be cut off at the area's edge. A text with x = 100 is placed at 20; with x = 60 it
 * would be at -20 and is held at 8.
 */
export function RunnerPlayArea({ ref, drawing, from, onReady, onPress, onTextGone }: RunnerPlayAreaProps) {
  return (
    <div ref={ref} onPointerDown={onPress} className="relative" style={{ height: PLAY_HEIGHT }}>
      <div className="absolute inset-0 overflow-hidden opacity-100 transition-opacity duration-350 ease-out starting:opacity-0">
        <Ground offset={drawing.groundOffset} />
        {drawing.obstacles.map(({ id, x, y, connection }) => (
          <img
            key={id}
            src={connection.logoUrl}
            alt=""
            draggable={false}
            className={cn(
              "absolute top-0 left-0 object-contain",
              isStaticIconAddress(connection.logoUrl) && "dark:invert",
            )}
            style={{ width: OBSTACLE_SIZE, height: OBSTACLE_SIZE, transform: `translate(${x}px, ${y}px)` }}
          />
        ))}
        {drawing.texts.map(({ id, text, x, y }) => (
          <motion.span
            key={id}
            className="absolute whitespace-nowrap font-medium text-link text-xs"
            style={{ left: Math.max(TEXT_LEFT.least, x + TEXT_LEFT.shift), top: y }}
            initial={{ opacity: 1, y: 0, scale: 1 }}
            animate={{ opacity: 0, y: -TEXT_RISE_PX, scale: 0.95 }}
            transition={{ duration: TEXT_SECONDS, ease: "easeOut" }}
            onAnimationComplete={() => onTextGone(id)}
          >
            {text}
          </motion.span>
        ))}
      </div>
      <Player top={drawing.playerTop} isBumped={drawing.isBumped} from={from} onReady={onReady} />
      {drawing.isGameOver && (
        <div
          role="status"
          className="absolute inset-0 flex flex-col items-center justify-center gap-1 rounded-lg bg-background/70 backdrop-blur-xs"
        >
          <span className="font-medium text-base tabular-nums">Context gathered: {drawing.score}</span>
          <span className="text-secondary-foreground">Space or click to play again</span>
        </div>
      )}
    </div>
  );
}

function Ground({ offset }: { readonly offset: number }) {
  // A dash of 8 px and a gap of 8 px, repeated every 16. The negative offset moves them left, the
  // way the logos go.
  const dashes = `repeating-linear-gradient(90deg, var(--color-border-strong) 0 ${DASH_PX}px, transparent 0 ${2 * DASH_PX}px)`;
  return (
    <div
      className="absolute inset-x-0 h-0.5"
      style={{ top: GROUND_TOP, backgroundImage: dashes, backgroundPositionX: -offset }}
    />
  );
}

interface PlayerProps extends Pick<RunnerPlayAreaProps, "from" | "onReady"> {
  readonly top: number;
  readonly isBumped: boolean;
}

/** Comes from where the page's logo stood. */
function Player({ top, isBumped, from, onReady }: PlayerProps) {
  const element = useRef<HTMLDivElement>(null);
  // Lets the effect, which runs once, call the onReady of the latest render.
  const begin = useEffectEvent(onReady);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it comes once.
  useLayoutEffect(() => {
    // Measured in a layout effect, before the browser paints, so the logo isn't seen at its
    // destination first.
    const place = element.current?.getBoundingClientRect();
    // The measured place already includes translateY(top), while the keyframe replaces that
    // transform, so `top` is added back. With top = 132, place.y = 332 and from.y = 100 the shift
    // is -100, from an untransformed 200 to 100. Scaling needs the top left origin to keep that
    // corner there. The empty last keyframe ends at the element's own style.
    const flight =
      place &&
      element.current?.animate(
        [
          {
            transform: `translate(${from.x - place.x}px, ${from.y - place.y + top}px) scale(${from.width / place.width})`,
          },
          {},
        ],
        FLIGHT,
      );
    // The timer isn't cleared when the flight finishes, so onReady usually runs twice and has to
    // bear that.
    const atLatest = setTimeout(begin, READY_AT_LATEST_MS);
    flight?.addEventListener("finish", () => begin());
    return () => {
      clearTimeout(atLatest);
      // Cancelling fires no finish event, so an unmounted player doesn't report that it is ready.
      flight?.cancel();
    };
  }, []);
  // Two elements, because the outer transform belongs to position and flight and the inner one to
  // the bump; on a single element they would overwrite each other.
  return (
    <div
      ref={element}
      className="absolute top-0 origin-top-left text-primary"
      style={{
        left: PLAYER_LEFT,
        width: PLAYER_SIZE,
        height: PLAYER_SIZE,
        transform: `translateY(${top}px)`,
      }}
    >
      <motion.div
        animate={isBumped ? { scale: 1.35, rotate: -10 } : { scale: 1, rotate: 0 }}
        transition={BUMP}
      >
        <LogoMark className="size-full" />
      </motion.div>
    </div>
  );
}
