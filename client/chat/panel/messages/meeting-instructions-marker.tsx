/*
 * Draws a marker line whose button opens and closes a panel with the instructions as markdown.
 * Whether it is open lives in this component alone, so it starts closed whenever it is mounted
 * anew. The link for editing appears only inside the open panel, and only if a handler for it is
 * given.
 */
import { useId, useState } from "react";
import { ChatMarkdown } from "@/client/chat/markdown/chat-markdown";
import { MarkerLine } from "@/client/chat/panel/markers/marker-line";
import { ToggleChevron } from "@/client/chat/panel/markers/toggle-chevron";
import { Separator } from "@/client/kit/basics/separator";
import { Button } from "@/client/kit/buttons/button";

interface MeetingInstructionsMarkerProps {
  readonly instructions: string;
  readonly onOpenMeetingPreferences?: (() => void) | undefined;
}

/** Shows the instructions that the assistant has for this meeting. */
export function MeetingInstructionsMarker({
  instructions,
  onOpenMeetingPreferences,
}: MeetingInstructionsMarkerProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Ties aria-controls to the panel, and stays unique if several markers are on the page.
  const panelId = useId();
  // The outer panel is always rendered, so the id that the button names exists while closed too;
  // its content is mounted only while open. In a list kept by followEnd, the button's
  // aria-expanded also matters: a click on it stops the following, so that the opened text isn't
  // scrolled away.
  return (
    <div>
      <MarkerLine>
        <Button
          variant="ghost"
          size="xxs"
          aria-expanded={isOpen}
          aria-controls={panelId}
          analyticsId="toggle-meeting-custom-instructions"
          analyticsCategory={undefined}
          onClick={() => setIsOpen(!isOpen)}
          className="gap-1 text-muted-foreground uppercase"
        >
          Event custom instructions
          <ToggleChevron isOpen={isOpen} />
        </Button>
      </MarkerLine>
      <div id={panelId} hidden={!isOpen}>
        {isOpen && (
          <>
            <div className="posthog-sensitive rounded-lg bg-elevation-1 p-3 shadow-raised">
              <ChatMarkdown content={instructions} isUserMessage={false} />
              {onOpenMeetingPreferences && (
                <Button
                  variant="link"
                  size="fitContent"
                  analyticsId="edit-meeting-preferences-from-chat-instructions"
                  analyticsCategory="canvas-chat"
                  onClick={onOpenMeetingPreferences}
                  className="mt-2 text-sm"
                >
                  Edit custom instructions
                </Button>
              )}
            </div>
            <Separator className="my-4" />
          </>
        )}
      </div>
    </div>
  );
}
