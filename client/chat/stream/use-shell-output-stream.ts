/*
 * Ties the reading of a command's output to a React view: an effect starts it, puts each snapshot
 * into state, and stops it on unmount or when the request changes.
 */
import { useEffect, useState } from "react";
import { followShellOutput, NO_OUTPUT, type OutputSegment, type ShellOutput } from "./shell-output";

interface ShellOutputRequest {
  readonly chatId: string | null | undefined;
  readonly executionId: string | null | undefined;
  readonly enabled: boolean;
}

interface LiveShellOutput {
  /** The output so far; null while no command is followed. */
  readonly segments: readonly OutputSegment[] | null;
  readonly command: string | null;
  readonly ended: boolean;
}

const INACTIVE: LiveShellOutput = { segments: null, command: null, ended: false };

/** What a command of the assistant prints, while it runs. */
export function useShellOutputStream({ chatId, executionId, enabled }: ShellOutputRequest): LiveShellOutput {
  const [output, setOutput] = useState<ShellOutput>(NO_OUTPUT);
  // Worked out during render, so that switching off hides the last output at once, before the
  // effect cleans up.
  const isActive = enabled && Boolean(chatId) && Boolean(executionId);

  useEffect(() => {
    if (!enabled || !chatId || !executionId) return;
    const stop = followShellOutput({ chatId, executionId }, setOutput);
    // Clearing the state keeps the output of one command from appearing under the next.
    return () => {
      stop();
      setOutput(NO_OUTPUT);
    };
  }, [enabled, chatId, executionId]);

  return isActive ? output : INACTIVE;
}
