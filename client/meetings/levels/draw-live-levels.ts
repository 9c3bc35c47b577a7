/*
 * Connects the volumes that the host reports to a canvas that is redrawn on each animation frame.
 * Messages only update the latest volumes and move the model on; painting happens in the frame
 * loop. The size is kept in CSS pixels, while the canvas itself has device pixels. The caller must
 * call the returned function, or the loop, the observers and the subscription go on.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { type BarColors, barLayout, drawBars, type LevelShape } from "./level-drawing";
import { bloomModel, levelOf, scrollModel } from "./level-models";

/** A window that was hidden goes on from where it was. */
const LONGEST_STEP_S = 0.05;

/** Draws what the host hears, frame by frame, until the function that it gives is called. */
export function drawLiveLevels(canvas: HTMLCanvasElement, shape: LevelShape, barsCount: number): () => void {
  const context = canvas.getContext("2d");
  if (!context) return () => {};
  const model = shape === "bloom" ? bloomModel(barsCount) : scrollModel(barsCount);
  const volumes = { microphone: 0, system: 0 };
  let steppedAt: number | undefined;
  // Runs for frames and for messages alike, with one shared clock, so no stretch of time is
  // counted twice. The first call passes 0 seconds; a gap of 2 s counts as 0.05.
  const step = () => {
    const now = performance.now();
    const seconds = Math.min(LONGEST_STEP_S, (now - (steppedAt ?? now)) / 1000);
    steppedAt = now;
    return model(levelOf(Math.max(volumes.microphone, volumes.system)), seconds);
  };

  const colors = barColors(canvas);
  const size = { width: 0, height: 0 };
  const stopMeasuring = followSize(canvas, (width, height) => {
    Object.assign(size, { width, height });
    canvas.width = Math.round(width * devicePixelRatio);
    canvas.height = Math.round(height * devicePixelRatio);
    // Setting a canvas's width or height resets its context, so the scale has to be set again
    // after both.
    context.setTransform(devicePixelRatio, 0, 0, devicePixelRatio, 0, 0);
  });
  let frame = requestAnimationFrame(function draw() {
    drawBars(context, size, barLayout(shape, barsCount, size), step(), colors);
    frame = requestAnimationFrame(draw);
  });
  const stopHearing = appBridge.on("audio-levels", ({ microphone, system }) => {
    // A message may name one source only; the other keeps its last volume.
    if (microphone !== undefined) volumes.microphone = microphone;
    if (system !== undefined) volumes.system = system;
    step();
  });

  return () => {
    stopHearing();
    stopMeasuring();
    cancelAnimationFrame(frame);
  };
}

function barColors(canvas: HTMLCanvasElement): BarColors {
  const style = getComputedStyle(canvas);
  const color = (name: string) => style.getPropertyValue(`--color-sound-${name}`);
  return [color("light"), color("middle"), color("dark")];
}

/** Tells the size at first, and again when it or the fineness of the screen changes. */
function followSize(element: HTMLElement, tell: (width: number, height: number) => void): () => void {
  const measure = () => tell(element.clientWidth, element.clientHeight);
  const observer = new ResizeObserver(measure);
  observer.observe(element);

  const end = new AbortController();
  const followScreen = () => {
    // The query matches just the present pixel ratio, so it reports a change once and a new query
    // is needed for the new ratio.
    const screen = matchMedia(`(resolution: ${devicePixelRatio}dppx)`);
    const change = () => {
      measure();
      followScreen();
    };
    screen.addEventListener("change", change, { once: true, signal: end.signal });
  };
  followScreen();
  return () => {
    observer.disconnect();
    end.abort();
  };
}
