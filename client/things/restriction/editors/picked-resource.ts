import type { ResourceOption, RestrictionResourceType } from "@/api/types";
import { kindOfNewResource } from "@/client/things/restriction/policy/resource-kinds";
import type { ResourceOverride } from "@/client/things/restriction/policy/restriction-policy";

/** What a picker knows of a resource: not yet what is allowed there. */
export type PickedResource = Omit<ResourceOverride, "resource_type" | "access">;

/** A resource of which only the id was typed. */
export function typedResource(text: string): PickedResource {
  return {
    resource_id: text,
    resource_label: null,
    resource_icon: null,
    resource_image_url: null,
    resource_url: null,
    resource_kind: null,
  };
}

export function listedResource(
  { key, label, icon, image_url, url, data }: ResourceOption,
  resourceType: RestrictionResourceType,
): PickedResource {
  return {
    resource_id: key,
    resource_label: label,
    resource_icon: icon ?? null,
    resource_image_url: image_url ?? null,
    resource_url: url ?? null,
    resource_kind: kindOfNewResource(resourceType, key, data) ?? null,
  };
}
