import { requestOrigin } from "../operations/request-origin";

/** What one request changes at once is told once. */
const GATHER_MS = 50;
/** Windows read again what they are told of. All in the same moment would hold up everybody else. */
const BETWEEN_WINDOWS_MS = 25;

let nextTurn = 0;

/** How long the next window waits until it is told. */
function takeTurn(): number {
  const now = performance.now();
  const turn = Math.max(now + GATHER_MS, nextTurn);
  nextTurn = turn + BETWEEN_WINDOWS_MS;
  return turn - now;
}

export interface Onlooker {
  readonly userId: string;
  /** The window that hears of it: it knows what it has changed itself. */
  readonly clientSessionId: string | null;
}

/** Tells once of changes that come together, and never of what the onlooker's own window has changed. */
export function gathered({ clientSessionId }: Onlooker, tell: () => void) {
  let timer: NodeJS.Timeout | undefined;
  return {
    /** Answers whether it will be told. */
    gather() {
      const isOwnChange = clientSessionId !== null && requestOrigin()?.clientSessionId === clientSessionId;
      if (isOwnChange) return false;
      timer ??= setTimeout(() => {
        timer = undefined;
        tell();
      }, takeTurn());
      return true;
    },
    endGathering: () => clearTimeout(timer),
  };
}

export function endAll(endings: readonly (() => void)[]): () => void {
  return () => {
    for (const end of endings) end();
  };
}
