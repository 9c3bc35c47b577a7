import type { Canvas } from "@/api/types";
import type { IconName } from "@/client/kit/icons/registry";
import { isPublicGrant } from "@/client/things/sharing/model/grants";

interface AccessSummary {
  /** Goes before "has access". "Organization" stands for the organisation's name. */
  readonly text: string;
  readonly icon: IconName;
}

/** The widest circle of those who get into a canvas. */
export function canvasAccessSummary({ permissions = [] }: Pick<Canvas, "permissions">): AccessSummary {
  const others = permissions.filter(
    ({ grantee_type, source }) => source !== "creator" && grantee_type !== "request_access",
  );
  if (others.some(isPublicGrant)) return { text: "Anyone with the link", icon: "IconGlobus" };
  if (others.some(({ grantee_type }) => grantee_type === "organization")) {
    return { text: "Organization", icon: "IconBuilding" };
  }
  if (others.length > 0) return { text: "Everyone invited", icon: "IconPeopleGroup2" };
  return { text: "Nobody else", icon: "IconLock" };
}
