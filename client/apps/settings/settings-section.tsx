import type { ReactNode } from "react";

interface SettingsSectionProps {
  /** For controls that the title names. */
  readonly titleId?: string;
  readonly title: string;
  readonly description: ReactNode;
  readonly children: ReactNode;
}

/** A part of the dialogs that set who sees what. */
export function SettingsSection({ titleId, title, description, children }: SettingsSectionProps) {
  return (
    <section className="flex flex-col gap-3">
      <div className="flex flex-col gap-0.5">
        <h3 id={titleId} className="font-medium text-sm">
          {title}
        </h3>
        <p className="text-secondary-foreground text-xs">{description}</p>
      </div>
      {children}
    </section>
  );
}
