import { useEffect, useEffectEvent, useState } from "react";
import type { HostMessage, HostMessages } from "@/shared/bridge/channels";
import { appBridge } from "./app-bridge";

interface HostValueOptions<C extends HostMessage> {
  /** On this channel the host tells of each change. */
  readonly channel: C;
  readonly ask: () => Promise<HostMessages[C] | undefined>;
  /** For the log, when the host doesn't answer. */
  readonly failure: string;
  readonly isNeeded?: boolean;
}

/** Follows a value that the host keeps; null until it has told. */
export function useHostValue<C extends HostMessage>({
  channel,
  ask,
  failure,
  isNeeded = true,
}: HostValueOptions<C>): HostMessages[C] | null {
  const [value, setValue] = useState<HostMessages[C] | null>(null);
  const askHost = useEffectEvent(ask);
  const warn = useEffectEvent((error: unknown) => void appBridge.logger.warn(failure, { error }));
  useEffect(() => {
    if (!isNeeded) return undefined;
    // What is heard meanwhile is newer than the answer.
    let isAnswerNews = true;
    const stopListening = appBridge.on(channel, (next) => {
      isAnswerNews = false;
      setValue(next);
    });
    askHost()
      .then((answer) => {
        if (answer !== undefined && isAnswerNews) setValue(answer);
      })
      .catch(warn);
    return () => {
      isAnswerNews = false;
      stopListening();
    };
  }, [channel, isNeeded]);
  return value;
}
