import { lateModule, useLateModule } from "@/client/kit/late-module";
import { FullPageLoader } from "@/client/shell/session/full-page-loader";

const screens = lateModule(() => import("./missing-page-screens"));

/** In place of a page that isn't there, or not for this person. Few starts need it, so its code loads when it is shown. */
export function NotFoundScreen({ data }: { readonly data?: unknown }) {
  const late = useLateModule(screens);
  return late ? <late.MissingPageScreens data={data} /> : <FullPageLoader />;
}
