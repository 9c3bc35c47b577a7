import { type ReactNode, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import type { PermissionState } from "@/shared/bridge/payloads/meetings";
import { type RecordingPermission, requestRecordingPermission } from "./request-recording-permission";

export interface PermissionControlProps {
  /** Null until the host has told. */
  readonly permissionStatus: PermissionState | null;
  readonly onPermissionStatusChanged: (status: PermissionState) => void;
}

interface RecordingPermissionControlProps extends PermissionControlProps {
  readonly permission: RecordingPermission;
  /** What the user is asked to give access to. */
  readonly subject: string;
  readonly analyticsCategory: string;
  /** Says in its own words why there is nothing to ask for, and answers false then. */
  readonly canAsk?: () => boolean;
  /** Stands before the mark of a granted permission. */
  readonly children?: ReactNode;
}

/** Asks for one permission to record, until the system has granted it. */
export function RecordingPermissionControl({
  permissionStatus,
  onPermissionStatusChanged,
  permission,
  subject,
  analyticsCategory,
  canAsk = () => true,
  children,
}: RecordingPermissionControlProps) {
  const [isAsking, setIsAsking] = useState(false);

  const ask = async () => {
    if (isAsking || !canAsk()) return;
    setIsAsking(true);
    const status = await requestRecordingPermission(permission);
    setIsAsking(false);
    onPermissionStatusChanged(status);
  };

  if (permissionStatus === null) return <Spinner />;
  if (permissionStatus === "granted") {
    return (
      <span className="flex min-w-0 items-center gap-1.5">
        {children}
        <Icon name="IconCircleCheck" filled aria-label="Access allowed" className="shrink-0 text-success" />
      </span>
    );
  }
  return (
    <Button
      variant="secondary"
      size="sm"
      aria-label={`Allow access to ${subject}`}
      disabled={isAsking}
      focusableWhenDisabled
      analyticsId="grant-audio-capture-permission"
      analyticsCategory={analyticsCategory}
      onClick={ask}
    >
      Allow access
    </Button>
  );
}
