/*
 * Renders progress indicators in fixed states beside one that runs. The still rings all draw the
 * same Ring, and only the value, size and label on the wrapper around it differ. The running
 * example holds a single flag, which a button sets and a timer clears, and that flag alone drives
 * both the button and the phase text.
 */
import { useEffect, useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import {
  CircularProgress,
  CircularProgressRange,
  CircularProgressSvg,
  CircularProgressTrack,
  CircularProgressValueText,
} from "@/client/kit/feedback/circular-progress";
import { Spinner } from "@/client/kit/feedback/spinner";
import { SubmitProgress } from "@/client/kit/feedback/submit-progress";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";

function Progress() {
  return (
    <>
      <Specimen title="Circular progress">
        {[0, 30, 75, 100].map((value) => (
          <CircularProgress key={value} value={value} aria-label={`Used: ${value}%`}>
            <Ring />
            <CircularProgressValueText className="text-xs" />
          </CircularProgress>
        ))}
        <CircularProgress aria-label="Loading">
          <Ring />
        </CircularProgress>
        <CircularProgress value={60} size={18} thickness={2.5} label="60 of 100 credits" className="text-sm">
          <Ring />
        </CircularProgress>
      </Specimen>
      <Specimen title="Spinners">
        <Spinner size="xs" />
        <Spinner />
        <Spinner size="md" />
      </Specimen>
      <Specimen title="Submit progress" note="Tells what a long request is doing.">
        <ConnectionCheck />
      </Specimen>
      <Specimen title="Text shimmer">
        <TextShimmer className="text-sm">Thinking about the launch plan</TextShimmer>
        <TextShimmer className="text-sm" enabled={false}>
          At rest
        </TextShimmer>
      </Specimen>
    </>
  );
}

/**
 * Takes no props, so value and size have to reach the drawing through the CircularProgress around
 * it.
 */
function Ring() {
  return (
    <CircularProgressSvg>
      <CircularProgressTrack />
      <CircularProgressRange />
    </CircularProgressSvg>
  );
}

/**
 * No request is sent; this delay of 12 seconds plays its part and decides how long the phases stay
 * active.
 */
const REQUEST_MS = 12_000;
const steps = ["Saving the key…", "Asking the model for a word…", "Checking its answer…"];

function ConnectionCheck() {
  const [isRunning, setIsRunning] = useState(false);
  // Runs after each change of isRunning. A click sets it to true and starts the timer, which sets
  // it back to false. The cleanup also cancels the timer on unmount, so leaving the page midway
  // sets no state later. The button is disabled meanwhile, so two timers can't overlap.
  useEffect(() => {
    if (!isRunning) return undefined;
    const timer = setTimeout(() => setIsRunning(false), REQUEST_MS);
    return () => clearTimeout(timer);
  }, [isRunning]);
  return (
    <div className="flex flex-col gap-3">
      <Button size="sm" className="self-start" disabled={isRunning} onClick={() => setIsRunning(true)}>
        Check the connection
      </Button>
      <SubmitProgress active={isRunning} phases={steps} />
    </div>
  );
}

export default { title: "Progress", view: Progress };
