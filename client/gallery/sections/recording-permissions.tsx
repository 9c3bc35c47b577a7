/*
 * Shows the microphone and the system audio control once for each permission status, including
 * null. A small stateful wrapper around each control starts from its listed status and takes over
 * whatever the control reports, so the examples react on their own.
 */
import { useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { AudioCapturePermissionControl } from "@/client/things/recording/permissions/audio-capture-permission-control";
import { DefaultInputDeviceControl } from "@/client/things/recording/permissions/default-input-device-control";
import type { PermissionState } from "@/shared/bridge/payloads/meetings";

/**
 * Each entry also serves as a React key, so the entries must stay distinct; null becomes the key
 * "null".
 */
const STATES = [null, "not-determined", "denied", "restricted", "granted"] as const;

function RecordingPermissions() {
  return (
    <>
      <Specimen
        title="The microphone"
        note="In the desktop client a granted one is named; the trial desk chooses it."
      >
        {STATES.map((state) => (
          <Control key={state} control={DefaultInputDeviceControl} initial={state} />
        ))}
      </Specimen>
      <Specimen title="System audio">
        {STATES.map((state) => (
          <Control key={state} control={AudioCapturePermissionControl} initial={state} />
        ))}
      </Specimen>
    </>
  );
}

interface ControlProps {
  readonly control: typeof DefaultInputDeviceControl;
  readonly initial: PermissionState | null;
}

/**
 * The prop is renamed with a capital because JSX would read a lowercase tag as an HTML element.
 * The initial status counts only on the first render.
 */
function Control({ control: PermissionControl, initial }: ControlProps) {
  const [status, setStatus] = useState(initial);
  return <PermissionControl permissionStatus={status} onPermissionStatusChanged={setStatus} />;
}

export default { title: "Recording permissions", view: RecordingPermissions };
