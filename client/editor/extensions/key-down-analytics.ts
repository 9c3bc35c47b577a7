import { Extension } from "@tiptap/core";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { appBridge } from "@/client/core/bridge/app-bridge";

/** Tells developers of fields that ask for reports of their keys: what people type is never reported. */
export const keyDownAnalytics = Extension.create({
  name: "CaptureKeyDownAnalyticsExtension",
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey("reportKeyDownPlugin"),
      props: {
        handleKeyDown({ state: { selection } }) {
          const { attrs, type } = selection.$from.parent;
          if (attrs._keyDownAnalytics_ === true) {
            appBridge.logger.warn("Keys in this field aren't reported", { field: type.name });
          }
          return false;
        },
      },
    }),
  ],
});
