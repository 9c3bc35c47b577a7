import type { EmptyAnswer } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { uploadServiceFileId } from "@/client/core/api/upload";
import { appBridge } from "@/client/core/bridge/app-bridge";

interface Feedback {
  readonly feedback: string;
  readonly debug_data: string;
  /** PNG bytes. */
  readonly screenshot?: Uint8Array<ArrayBuffer> | null;
}

/** Sends feedback, its screenshot first. Without the screenshot nothing is sent: it may say what the text doesn't. */
export async function submitFeedback({ screenshot, ...texts }: Feedback): Promise<EmptyAnswer> {
  const screenshot_id = screenshot ? await uploadScreenshot(screenshot) : null;
  const { data, error } = await apiClient.POST("/feedback/", { body: { ...texts, screenshot_id } });
  if (error) throw error;
  return data;
}

/** The text as it is sent: the people who read it see first where it comes from. */
export function feedbackText(text: string, source = ""): string {
  const origin = source && `Feedback source: ${source}\n\n`;
  return `${origin}Feedback:\n\n${text}`;
}

async function uploadScreenshot(bytes: Uint8Array<ArrayBuffer>): Promise<string> {
  const file = new File([bytes], "screenshot.png", { type: "image/png" });
  try {
    return await uploadServiceFileId(file, { source: "feedback" });
  } catch (error) {
    appBridge.logger.error("Failed to upload screenshot", { error });
    throw new ScreenshotUploadError(error);
  }
}

/** Carries its words in `detail`, as the service's errors do, so that they are shown and not those of the cause. */
class ScreenshotUploadError extends Error {
  override readonly name = "ScreenshotUploadError";
  readonly detail = "Failed to upload screenshot";

  constructor(cause: unknown) {
    super("Failed to upload screenshot", { cause });
  }
}
