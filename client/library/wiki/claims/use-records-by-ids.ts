import { useEffect, useEffectEvent, useState } from "react";

type Records<Value> = ReadonlyMap<string, Value | null>;

/**
 * What belongs to a growing list of ids: null for what isn't there, nothing for what isn't known yet. Each id is asked
 * for once.
 */
export function useRecordsByIds<Value>(
  ids: readonly string[],
  load: (missingIds: readonly string[]) => Promise<Records<Value>>,
): Records<Value> {
  const [records, setRecords] = useState<Records<Value>>(() => new Map());
  const missing = JSON.stringify([...new Set(ids)].filter((id) => !records.has(id)).sort());
  const ask = useEffectEvent(load);

  useEffect(() => {
    const missingIds: string[] = JSON.parse(missing);
    if (missingIds.length === 0) return undefined;
    let isCurrent = true;
    ask(missingIds).then(
      (answer) => {
        if (isCurrent) setRecords((known) => new Map([...known, ...answer]));
      },
      // Claims can be read without what their evidence is called.
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [missing]);

  return records;
}
