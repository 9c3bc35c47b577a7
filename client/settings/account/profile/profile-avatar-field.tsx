/*
 * Passes the uploader's results on to the person's settings: the id of an uploaded file, or null
 * to remove the picture. What is shown comes from the user's own picture URL, not from the upload.
 */
import { useState } from "react";
import type { CurrentUser } from "@/api/types";
import { ImageUploader } from "@/client/kit/files/image-uploader";
import type { UserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";

interface ProfileAvatarFieldProps extends Pick<UserAndOrgSettings, "setUser"> {
  readonly user: Pick<CurrentUser, "profile_picture_url">;
  readonly className?: string;
}

/** Changes the picture by which others know the person. */
export function ProfileAvatarField({ user, setUser, className }: ProfileAvatarFieldProps) {
  const [failures, setFailures] = useState(0);
  const upload = async (avatar_file_id: string) => {
    // `setUser` answers with something falsy when the change failed. The count then goes from 0 to
    // 1, and the new key makes React mount a fresh uploader.
    if (!(await setUser({ avatar_file_id }))) setFailures((count) => count + 1);
  };
  return (
    <ImageUploader
      // A picture that couldn't be stored is shown no longer.
      key={failures}
      imageUrl={user.profile_picture_url}
      onUpload={upload}
      onRemove={() => setUser({ avatar_file_id: null })}
      altText="User avatar"
      shape="circle"
      analyticsCategory="settings"
      analyticsIdPrefix="user-avatar"
      className={className}
    />
  );
}
