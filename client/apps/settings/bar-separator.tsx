import { Separator } from "@/client/kit/basics/separator";

/** Between the controls of the bar over an app. */
export function BarSeparator() {
  return <Separator orientation="vertical" className="mx-0.5 h-4" />;
}
