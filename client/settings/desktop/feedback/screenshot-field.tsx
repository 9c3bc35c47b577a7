/*
 * Shows the screenshot held in the shared atom and lets people remove it or put it back. Removing
 * sets the atom to null, which is what the form then sends, while a local copy makes the way back
 * possible.
 */
import { useAtom } from "jotai";
import { useEffect, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { feedbackScreenshotAtom } from "./feedback-screenshot";

/** Shows the screenshot that goes along, and lets people leave it out. */
export function ScreenshotField({ analyticsCategory }: { readonly analyticsCategory: string }) {
  const [screenshot, setScreenshot] = useAtom(feedbackScreenshotAtom);
  // useState takes its argument on the first render only, so this still holds the picture after
  // the atom is emptied. The atom must therefore be filled before this mounts; if it is null then,
  // the include button stays disabled.
  const [taken] = useState(screenshot);

  if (!screenshot) {
    return (
      <Button
        variant="outline"
        size="sm"
        className="self-start"
        disabled={!taken}
        onClick={() => setScreenshot(taken)}
        analyticsId="include-screenshot"
        analyticsCategory={analyticsCategory}
      >
        Include screenshot
      </Button>
    );
  }
  return (
    <div className="flex flex-col gap-2">
      <h3 className="font-medium text-sm">Screenshot:</h3>
      <div className="group relative self-start">
        <Preview bytes={screenshot} />
        <Button
          variant="outline"
          size="iconXs"
          aria-label="Remove screenshot"
          className="absolute top-2 right-2 opacity-0 focus-visible:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100"
          onClick={() => setScreenshot(null)}
          analyticsId="remove-screenshot"
          analyticsCategory={analyticsCategory}
        >
          ✕
        </Button>
      </div>
    </div>
  );
}

function Preview({ bytes }: { readonly bytes: Uint8Array<ArrayBuffer> }) {
  const [url, setUrl] = useState<string>();
  // An object URL keeps its blob in memory until it is revoked, so the cleanup does that when the
  // bytes change or the preview goes. Until the effect has run, the image has no source.
  useEffect(() => {
    const address = URL.createObjectURL(new Blob([bytes], { type: "image/png" }));
    setUrl(address);
    return () => URL.revokeObjectURL(address);
  }, [bytes]);
  return (
    <img
      src={url}
      alt="Screenshot preview"
      className="max-h-[200px] max-w-full rounded-md border border-border"
    />
  );
}
