import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { JoinInstructions } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { outlivesPage } from "@/client/core/api/outlives-page";
import { apiQueryOptions } from "@/client/core/api/queries";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

type Texts = Readonly<Record<keyof JoinInstructions, string>>;

const { queryKey } = apiQueryOptions("get", "/organization/join_instructions");

/**
 * The two texts that people read who may not join, in the making. Saves overlap with typing: what somebody has typed
 * since a save began stays, whatever comes of it.
 */
export function useJoinInstructions(stored: JoinInstructions) {
  const queryClient = useQueryClient();
  const [shown, setShown] = useState(() => textsOf(stored));
  /** As of now, also for a save that ends later. */
  const typed = useRef(shown);
  const acknowledged = useRef(shown);
  /** What the service was sent last and hasn't answered. */
  const underWay = useRef<Partial<Texts>>({});
  /** Ends when all saves so far have. */
  const saves = useRef<Promise<unknown>>(Promise.resolve());

  const show = (change: Partial<Texts>) => {
    typed.current = { ...typed.current, ...change };
    setShown(typed.current);
  };

  const saveSecurityMessageAndUrl = async (change: Partial<Texts>, earlierSaves: Promise<unknown>) => {
    const fields = Object.keys(change) as (keyof Texts)[];
    const body = Object.fromEntries(fields.map((field) => [field, change[field] || null]));
    underWay.current = { ...underWay.current, ...change };
    try {
      const { data, error } = await apiClient.PATCH("/organization/join_instructions", {
        body,
        keepalive: outlivesPage(body),
      });
      if (error) throw error;
      const answer = textsOf(data.data);
      for (const field of fields) acknowledged.current = { ...acknowledged.current, [field]: answer[field] };
      // The service may keep a link in another form than it was typed in.
      if (change.url !== undefined && typed.current.url === change.url) show({ url: answer.url });
      queryClient.setQueryData(queryKey, data);
    } catch (error) {
      showErrorToast(error);
      // What the service has now may only come with the answer to one before.
      await earlierSaves;
      for (const field of fields) {
        if (typed.current[field] === change[field]) show({ [field]: acknowledged.current[field] });
      }
    } finally {
      for (const field of fields) {
        if (underWay.current[field] === change[field]) delete underWay.current[field];
      }
    }
  };

  const save = (field: keyof Texts) => {
    const text = typed.current[field];
    const latest = underWay.current[field] ?? acknowledged.current[field];
    // The service keeps no spaces around it, which stay in the field.
    if (text.trim() === latest.trim()) return;
    const earlier = saves.current;
    saves.current = Promise.all([earlier, saveSecurityMessageAndUrl({ [field]: text }, earlier)]);
  };

  const showOthersTexts = useEffectEvent(() => {
    const answer = textsOf(stored);
    for (const field of ["message", "url"] as const) {
      const isTyped = typed.current[field].trim() !== acknowledged.current[field].trim();
      if (isTyped || field in underWay.current || answer[field] === acknowledged.current[field]) continue;
      acknowledged.current = { ...acknowledged.current, [field]: answer[field] };
      show({ [field]: answer[field] });
    }
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another admin has changed them.
  useEffect(showOthersTexts, [stored]);

  // Who leaves by a shortcut or closes the window never leaves the field.
  const saveBoth = useEffectEvent(() => {
    save("message");
    save("url");
  });
  useEffect(() => {
    const leave = () => saveBoth();
    window.addEventListener("pagehide", leave);
    return () => {
      window.removeEventListener("pagehide", leave);
      leave();
    };
  }, []);

  return {
    texts: shown,
    type: show,
    /** Saves a text that has changed. */
    save,
  };
}

function textsOf({ message, url }: JoinInstructions): Texts {
  return { message: message ?? "", url: url ?? "" };
}
