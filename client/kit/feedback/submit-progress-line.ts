import { useEffect, useState } from "react";

const STEP_MS = 2500;
const FLAVOR_MS = 1500;

export const defaultFlavorLines: readonly string[] = [
  "Reticulating splines…",
  "Pretending to read the docs…",
  "Auditing the imaginary pipes…",
  "Convening a small council…",
  "Untangling the wires…",
];

export interface SubmitProgressLine {
  readonly label: string;
  /** What people hear: only the request's real steps. */
  readonly announcement: string;
}

interface Run {
  readonly flavors: readonly string[];
  readonly turn: number;
}

/** The line to show while a request runs; nothing while none does. */
export function useSubmitProgressLine(
  active: boolean,
  phases: readonly string[],
  flavorPhases: readonly string[] = defaultFlavorLines,
): SubmitProgressLine | null {
  const begin = (): Run | null => (active ? { flavors: shuffleLines(flavorPhases), turn: 0 } : null);
  const [run, setRun] = useState(begin);
  if (active !== (run !== null)) setRun(begin);

  const isLast = run !== null && run.flavors.length === 0 && run.turn >= phases.length - 1;
  useEffect(() => {
    if (!run || isLast) return undefined;
    const next = () => setRun({ ...run, turn: run.turn + 1 });
    const timer = setTimeout(next, isFlavorTurn(run) ? FLAVOR_MS : STEP_MS);
    return () => clearTimeout(timer);
  }, [run, isLast]);

  return run && lineAt(run, phases);
}

/** Real steps and light-hearted lines take turns; the last step stays for as long as the request needs. */
function lineAt(run: Run, phases: readonly string[]): SubmitProgressLine | null {
  const { flavors, turn } = run;
  const step = flavors.length === 0 ? turn : Math.floor(turn / 2);
  const announcement = phases[Math.min(step, phases.length - 1)] ?? "";
  const label = isFlavorTurn(run) ? flavors[step % flavors.length] : announcement;
  return label ? { label, announcement: announcement || label } : null;
}

function isFlavorTurn({ flavors, turn }: Run): boolean {
  return flavors.length > 0 && turn % 2 === 1;
}

/** The same lines in a new order, every order as likely as the next. */
export function shuffleLines<Line>(lines: readonly Line[], random: () => number = Math.random): Line[] {
  const shuffled = [...lines];
  for (let i = shuffled.length - 1; i > 0; i--) {
    const j = Math.floor(random() * (i + 1));
    [shuffled[i], shuffled[j]] = [shuffled[j] as Line, shuffled[i] as Line];
  }
  return shuffled;
}
