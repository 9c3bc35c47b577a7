import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { TabIcon } from "./tab-icon";

interface TabStatusIconProps {
  readonly path: string;
  readonly isRecordingOngoing: boolean;
  /** The assistant works in one of its chats. */
  readonly isAgentProcessing: boolean;
}

/** What goes on in a tab's page, else what stands for the page. */
export function TabStatusIcon({ path, isRecordingOngoing, isAgentProcessing }: TabStatusIconProps) {
  if (isRecordingOngoing) {
    return (
      <Tooltip content="Currently recording" side="bottom">
        <span className="flex text-destructive">
          <Icon name="IconMicrophoneSparkle" filled aria-label="Currently recording" />
        </span>
      </Tooltip>
    );
  }
  if (isAgentProcessing) return <Spinner aria-label="Korvel is processing" />;
  return <TabIcon path={path} />;
}
