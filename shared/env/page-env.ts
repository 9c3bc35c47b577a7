import { PAGE_VERSION_META } from "@/shared/releases/served-release";
import { overridableEnv } from "./overrides";
import { DEFAULT_SERVICE_URL, envDefaults } from "./record";

export { isEnvKeyOverridable } from "./record";

const OVERRIDES_KEY = "envOverrides";

/** Only the desktop client gives its pages a bridge. In a browser the page comes from the service itself. */
const bridge = globalThis.appBridge;

export const { env, getEnvOverrides, setEnvOverride, clearEnvOverrides } = overridableEnv(
  envDefaults({
    serviceUrl: bridge?.serviceUrl ?? globalThis.location?.origin ?? DEFAULT_SERVICE_URL,
    isDesktop: bridge !== undefined,
    isProduction: import.meta.env.PROD,
    environmentName: import.meta.env.MODE,
    basePath: bridge ? "./" : "/",
    version: bridge?.clientVersion ?? servedVersion(),
  }),
  {
    read: () => localStorage.getItem(OVERRIDES_KEY),
    write: (text) => localStorage.setItem(OVERRIDES_KEY, text),
    remove: () => localStorage.removeItem(OVERRIDES_KEY),
  },
);

/** In a browser the service says which build it has handed out. Workers have no page to ask. */
function servedVersion(): string | undefined {
  const meta = globalThis.document?.querySelector<HTMLMetaElement>(`meta[name="${PAGE_VERSION_META}"]`);
  return meta?.content || undefined;
}
