/*
 * Lists the environment values with a row for each and applies changes in two places, this
 * window's environment and the host's. A change goes into `env` first, then over the bridge, and
 * is then read back into state.
 */
import { useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { Button } from "@/client/kit/buttons/button";
import { DebugSection } from "@/client/settings/desktop/debug/debug-section";
import type { EnvValue } from "@/shared/env/overrides";
import { clearEnvOverrides, env, setEnvOverride } from "@/shared/env/page-env";
import type { EnvKey } from "@/shared/env/record";
import { EnvRow } from "./env-row";

/** What this client is configured with. A change counts at once in the window, and for the host as well. */
export function EnvOverridesPanel() {
  // A copy, since `env` is not React state: the rows are redrawn because a new object is set after
  // a change.
  const [values, setValues] = useState(() => ({ ...env }));
  const override = (key: EnvKey, value: EnvValue) => {
    setEnvOverride(key, value);
    appBridge.send("dev:override-env", { key, value });
    // Read back from `env` and not taken from `value`, which is null when a row goes back to its
    // default.
    setValues({ ...env });
  };
  const resetAll = () => {
    clearEnvOverrides();
    appBridge.send("dev:reset-env-overrides");
    setValues({ ...env });
  };
  return (
    <DebugSection title="ENV">
      <Button variant="outline" size="sm" onClick={resetAll}>
        Reset All
      </Button>
      <div className="flex w-full flex-col gap-4">
        {(Object.keys(values) as EnvKey[]).map((key) => (
          <EnvRow key={key} name={key} value={values[key]} onChange={(value) => override(key, value)} />
        ))}
      </div>
    </DebugSection>
  );
}
