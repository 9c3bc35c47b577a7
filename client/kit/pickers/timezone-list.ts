import { lateModule } from "@/client/kit/late-module";
import type { TimezoneOption } from "./timezone-option";

/** All zones from west to east. They are described beside the page: in it, that would hold up seconds of typing. */
export const timezoneList = lateModule(async () => {
  const worker = new Worker(new URL("./timezone-worker.ts", import.meta.url), { type: "module" });
  try {
    const options = await new Promise<readonly TimezoneOption[]>((resolve, reject) => {
      worker.addEventListener("message", ({ data }: MessageEvent<readonly TimezoneOption[]>) =>
        resolve(data),
      );
      worker.addEventListener("error", ({ message }) => {
        reject(new Error(message || "Failed to describe the time zones"));
      });
    });
    return { options };
  } finally {
    worker.terminate();
  }
});
