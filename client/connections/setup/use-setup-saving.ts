import { useEffect, useRef, useState } from "react";
import { getErrorCode, getErrorMessage, getErrorStatusCode, getRequestId } from "@/client/core/api/api-error";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/**
 * Sends what a form holds, one save at a time. After a failure the form stays as it is.
 * @param failure What the log says then.
 */
export function useSetupSaving(failure: string) {
  const [isSaving, setIsSaving] = useState(false);
  const isFormThere = useRef(false);
  useEffect(() => {
    isFormThere.current = true;
    return () => {
      isFormThere.current = false;
    };
  }, []);

  /** @param close Isn't called when the form has gone meanwhile: another one may stand in its dialog. */
  async function save(send: () => Promise<unknown>, close: () => void): Promise<void> {
    if (isSaving) return;
    setIsSaving(true);
    try {
      await send();
      if (isFormThere.current) close();
    } catch (error) {
      // The whole error may repeat the keys that were sent.
      appBridge.logger.error(failure, {
        status: getErrorStatusCode(error),
        code: getErrorCode(error),
        requestId: getRequestId(error),
      });
      showErrorToast(getErrorMessage(error));
    } finally {
      setIsSaving(false);
    }
  }
  return { isSaving, save };
}
