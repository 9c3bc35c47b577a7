/*
 * Shows what somebody can do when the service behind a pill isn't connected. The pill's type gives
 * the service's key and name; the session and the page's functions then decide between asking an
 * admin, a link to connect, and a hint at the settings.
 */
import type { Editor } from "@tiptap/core";
import { checkedLink } from "@/client/core/links/checked-link";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { ResourceSourceIcon } from "@/client/kit/icons/resource-source-icon";
import { type PillType, pillSource } from "./pill-types";

interface ResourcePillConnectPromptProps {
  readonly editor: Editor;
  readonly type: PillType;
}

/** Leads to where a service is connected whose resources somebody wants to name. */
export function ResourcePillConnectPrompt({ editor, type }: ResourcePillConnectPromptProps) {
  const { integrationKey } = type;
  const { name } = pillSource(type);
  const isAdmin = useIsOrgAdmin();
  // Undefined when the editor has no page functions or they offer no such address; an admin then
  // reads the hint at the settings.
  const address = getEditorCanvasApi(editor)?.api.getIntegrationConnectUrl?.(integrationKey);
  // The role is asked before the address, so somebody who isn't an admin gets no link even where
  // there is one.
  return (
    <div className="flex flex-col gap-3 p-3 text-sm">
      <div className="flex items-center gap-2">
        <ResourceSourceIcon source={integrationKey} />
        Connect {name} to continue
      </div>
      {!isAdmin ? (
        <p className="text-muted-foreground">Ask an admin to connect {name}.</p>
      ) : address ? (
        <ExternalLink
          {...checkedLink(address)}
          variant="outline"
          size="sm"
          className="w-full"
          analyticsId="resource-pill-connect-integration"
          analyticsCategory="canvas-editor"
        >
          Connect {name}
          <Icon name="IconSquareArrowTopRight" />
        </ExternalLink>
      ) : (
        <p className="text-muted-foreground">Open settings to connect {name}.</p>
      )}
    </div>
  );
}
