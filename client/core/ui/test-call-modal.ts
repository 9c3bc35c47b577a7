import { atom, useAtomValue, useSetAtom } from "jotai";

interface TestCall {
  readonly isOpen: boolean;
  /** Where the demo meeting is recorded. */
  readonly canvasId: string | null;
}

const CLOSED: TestCall = { isOpen: false, canvasId: null };
const testCallAtom = atom(CLOSED);

/** The window's one video of a demo meeting. */
export function useTestCall(): TestCall {
  return useAtomValue(testCallAtom);
}

export function useTestCallModal() {
  const setTestCall = useSetAtom(testCallAtom);
  return {
    openTestCallModal: (canvasId: string) => setTestCall({ isOpen: true, canvasId }),
    closeTestCallModal: () => setTestCall(CLOSED),
  };
}
