import { useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";

type ConfigurationChange =
  | { readonly status: "idle" | "running" | "success" }
  | { readonly status: "error"; readonly message: string | undefined };

/**
 * A change of Claude Code's configuration, made by the desktop host.
 * @param failure What is said of a request that didn't reach the host; the host has words of its own for the rest.
 */
export function useConfigurationChange(
  change: () => Promise<{ readonly success: boolean; readonly error?: string } | undefined>,
  failure: string,
) {
  const [state, setState] = useState<ConfigurationChange>({ status: "idle" });
  const run = async () => {
    setState({ status: "running" });
    try {
      const answer = await change();
      const isDone = answer?.success === true;
      setState(isDone ? { status: "success" } : { status: "error", message: answer?.error });
      return isDone;
    } catch (error) {
      appBridge.logger.error(failure, { error });
      setState({ status: "error", message: failure });
      return false;
    }
  };
  return { state, run };
}
