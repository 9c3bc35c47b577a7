import { useState } from "react";

interface WorkAnnouncementProps {
  readonly isWorking: boolean;
  /** The last thing in the chat is something that the assistant said. */
  readonly hasAnswer: boolean;
}

/** Tells who can't see it that the assistant works, and that its answer is there. */
export function WorkAnnouncement({ isWorking, hasAnswer }: WorkAnnouncementProps) {
  const [hasWorked, setHasWorked] = useState(false);
  if (isWorking && !hasWorked) setHasWorked(true);
  return (
    <span role="status" className="sr-only">
      {isWorking ? "Korvel is working" : hasWorked && hasAnswer && "Korvel has answered"}
    </span>
  );
}
