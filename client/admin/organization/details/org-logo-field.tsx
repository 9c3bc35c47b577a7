import { useState } from "react";
import { ImageUploader } from "@/client/kit/files/image-uploader";
import type { OrgSettings } from "../org-settings-row";

/** Changes the picture that stands for the organisation. */
export function OrgLogoField({ org, setOrg, disabledReason }: OrgSettings) {
  const [failures, setFailures] = useState(0);
  const save = async (icon_file_id: string | null) => {
    if (!(await setOrg({ icon_file_id }))) setFailures((count) => count + 1);
  };
  return (
    <ImageUploader
      // A picture that couldn't be stored is shown no longer.
      key={failures}
      imageUrl={org.icon_file?.signed_url}
      onUpload={save}
      onRemove={() => save(null)}
      altText="Organization logo"
      analyticsCategory="settings"
      analyticsIdPrefix="org-logo"
      disabled={disabledReason !== null}
    />
  );
}
