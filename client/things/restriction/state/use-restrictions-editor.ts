import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from "react";
import type { AccessLevel, RestrictionSystemSchema, StoredRestrictionPolicy } from "@/api/types";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import {
  withoutResource,
  withoutSystem,
  withResource,
  withResourceAccess,
  withSystem,
  withSystemAccess,
} from "@/client/things/restriction/policy/edit-policy";
import type {
  ResourceOverride,
  RestrictionPolicy,
} from "@/client/things/restriction/policy/restriction-policy";
import { createPolicyEditor, type PolicyEditor, type SavePolicy } from "./policy-editor";

interface RestrictionsEditorOptions {
  /** The policy as it was last read. */
  readonly initialPolicy: StoredRestrictionPolicy | null | undefined;
  readonly onSave: SavePolicy;
  /** Asks for the policy anew, which others may change too. */
  readonly readAgain?: () => void;
  /** Whose policy it is. With another one the editor starts over. */
  readonly syncKey: string;
}

export interface RestrictionsEdits {
  readonly setDefaultAccess: (access: AccessLevel) => void;
  readonly addSystem: (system: RestrictionSystemSchema, access?: AccessLevel) => void;
  readonly updateSystemAccess: (systemKey: string, access: AccessLevel) => void;
  readonly removeSystem: (systemKey: string) => void;
  readonly addResourceOverride: (systemKey: string, resource: ResourceOverride) => void;
  readonly updateResourceOverrideAccess: (
    systemKey: string,
    resourceType: string,
    resourceId: string,
    access: AccessLevel,
  ) => void;
  readonly removeResourceOverride: (systemKey: string, resourceType: string, resourceId: string) => void;
}

export interface RestrictionsEditor extends RestrictionsEdits {
  readonly state: RestrictionPolicy;
  /** Stores a whole other policy and shows it once the service has taken it. */
  readonly replacePolicy: PolicyEditor["replace"];
}

/** The state behind every editor of restrictions: edits show at once and are saved after a pause. */
export function useRestrictionsEditor({
  initialPolicy,
  onSave,
  readAgain,
  syncKey,
}: RestrictionsEditorOptions): RestrictionsEditor {
  const open = () => ({
    syncKey,
    editor: createPolicyEditor({
      storedPolicy: initialPolicy,
      save: onSave,
      readAgain,
      reportFailure: showErrorToast,
    }),
  });
  const [target, setTarget] = useState(open);
  // What still waits in the editor before is saved by it, to where it belongs.
  if (target.syncKey !== syncKey) setTarget(open());
  const { editor } = target;

  useEffect(() => editor.setSave(onSave), [editor, onSave]);
  useLayoutEffect(() => editor.receive(initialPolicy), [editor, initialPolicy]);
  useEffect(() => {
    // The views of a page that is closed are never unmounted.
    window.addEventListener("pagehide", editor.flush);
    return () => {
      window.removeEventListener("pagehide", editor.flush);
      editor.flush();
    };
  }, [editor]);
  const state = useSyncExternalStore(editor.subscribe, editor.getPolicy);

  return { state, replacePolicy: editor.replace, ...editsOf(editor) };
}

function editsOf({ edit }: PolicyEditor): RestrictionsEdits {
  return {
    setDefaultAccess: (defaultAccess) => edit((policy) => ({ ...policy, defaultAccess })),
    addSystem: (system, access) => edit((policy) => withSystem(policy, system, access)),
    updateSystemAccess: (key, access) => edit((policy) => withSystemAccess(policy, key, access)),
    removeSystem: (key) => edit((policy) => withoutSystem(policy, key)),
    addResourceOverride: (key, resource) => edit((policy) => withResource(policy, key, resource)),
    updateResourceOverrideAccess: (key, resource_type, resource_id, access) =>
      edit((policy) => withResourceAccess(policy, key, { resource_type, resource_id }, access)),
    removeResourceOverride: (key, resource_type, resource_id) =>
      edit((policy) => withoutResource(policy, key, { resource_type, resource_id })),
  };
}
