import type { ServiceContext } from "../service/context";
import { type FolderRecord, folders } from "../service/records/folders";
import { creatorGrant } from "../service/records/grants";
import { LAUNCH_PLAN } from "../service/seeds/library";
import { NORTHWIND } from "../service/seeds/northwind";
import { signInDesktop } from "../service/sessions/sessions";
import { everyone } from "./added-canvases";
import type { Office } from "./office";
import { openWindows } from "./windows";
import { teamOf } from "./year";

/** What thirty people need to follow the changes of a folder. */
export interface TeamWork {
  /** By which they are signed in, Ana first. */
  readonly tokens: readonly string[];
}

const CHANGED = "folder_changed";
const OTHER = "folder_other";
const FOLDER = `/folders/${CHANGED}`;

const SMALL_REQUEST = "/users/me";

const everybody = { grantee_type: "organization", permission_level: "editor" } as const;

/** Signs them in, and adds two folders of Ana's that are open to all of them. */
export function prepareTeam(service: ServiceContext): TeamWork {
  const created_at = service.clock.iso();
  const folder: Omit<FolderRecord, "id"> = {
    organization_id: NORTHWIND,
    name: "Plans",
    parent_id: null,
    inherit_parent_permissions: true,
    grants: [creatorGrant("user_ana"), everyone],
    icon: null,
    icon_file_id: null,
    description: null,
    synthesis_auto_enabled_at: null,
    synthesis_custom_instructions: null,
    created_at,
    updated_at: created_at,
  };
  for (const id of [CHANGED, OTHER]) folders(service.store).put({ id, ...folder });
  return { tokens: teamOf(service.store).map(({ id }) => signInDesktop(service, id)) };
}

/** Each differs from the one before it, so that there is something to hear of. */
const changes = {
  rename: (round: number) => [FOLDER, "PATCH", { name: `Plans ${round}` }],
  share: (round: number) => {
    const admins = { ...everybody, grantee_type: "admins" };
    return [`${FOLDER}/permissions`, "PUT", { permissions: round % 2 ? [everybody] : [everybody, admins] }];
  },
  move: (round: number) => [FOLDER, "PATCH", { parent_id: round % 2 ? null : OTHER }],
  renameCanvas: (round: number) => [`/canvas/${LAUNCH_PLAN}`, "PATCH", { title: `Plans ${round}` }],
} satisfies Record<string, (round: number) => [path: string, method: string, body: object]>;

/** How long somebody's small request waits at most while thirty windows learn of a change. */
export function waitWhile(kind: keyof typeof changes) {
  return async ({ world, work, ask, attempt }: Office<TeamWork>, round: number): Promise<number> => {
    const [path, method, body] = changes[kind](round);
    const windows = await openWindows(world.address, work.tokens);
    let isOver = false;
    const following = windows
      .whileTheyFollow(() => attempt(path, method, body))
      .finally(() => {
        isOver = true;
      });
    let longest = 0;
    while (!isOver) longest = Math.max(longest, await ask(SMALL_REQUEST));
    await following;
    windows.close();
    return longest;
  };
}
