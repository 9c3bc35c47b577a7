import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface ConnectionStatusMarkProps {
  readonly connected: boolean;
  /** Why it must be connected again; null while it works. */
  readonly reconnectDescription: string | null;
}

/** The state beside a connection's name; nothing for what isn't connected. */
export function ConnectionStatusMark({ connected, reconnectDescription }: ConnectionStatusMarkProps) {
  if (reconnectDescription !== null) {
    return (
      <Tooltip content={reconnectDescription}>
        <Icon
          name="IconTriangleExclamation"
          aria-label="Needs reconnecting"
          className="shrink-0 text-warning"
        />
      </Tooltip>
    );
  }
  if (!connected) return null;
  return <Icon name="IconCircleCheck" filled aria-label="Connected" className="shrink-0 text-success" />;
}
