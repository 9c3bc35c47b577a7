import { useState } from "react";
import { Button } from "@/client/kit/buttons/button";

interface OnceButtonProps {
  readonly label: string;
  readonly doneLabel: string;
  /** How to see what it has done. */
  readonly note: string;
  readonly onClick: () => void;
}

/** Does its work once for as long as the page is shown. */
export function OnceButton({ label, doneLabel, note, onClick }: OnceButtonProps) {
  const [isDone, setIsDone] = useState(false);
  const handleClick = () => {
    onClick();
    setIsDone(true);
  };
  return (
    <div className="flex flex-wrap items-center gap-3">
      <Button variant="outline" size="sm" disabled={isDone} onClick={handleClick}>
        {isDone ? doneLabel : label}
      </Button>
      <span role="status" className="text-secondary-foreground text-xs">
        {isDone && note}
      </span>
    </div>
  );
}
