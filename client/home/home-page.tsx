import { useState } from "react";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { Button } from "@/client/kit/buttons/button";
import { PageSidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";

export function HomePage() {
  const { user, signOut } = useSession();
  const [isLeaving, setIsLeaving] = useState(false);
  usePageTitle("Home");
  if (!user) return null;
  const name = user.first_name ?? user.full_name ?? user.email;

  const leave = async () => {
    setIsLeaving(true);
    await signOut();
  };

  return (
    <>
      <PageSidebarTrigger
        className="absolute top-3 left-3"
        analyticsId="home-toggle-sidebar"
        analyticsCategory="home"
      />
      <div className="m-auto flex max-w-md flex-col items-center px-6 py-12 text-center">
        <h1 className="font-semibold text-2xl tracking-tight">Welcome, {name}</h1>
        <p className="mt-3 text-secondary-foreground">You are signed in as {user.email}.</p>
        <Button
          variant="outline"
          size="sm"
          className="mt-8"
          analyticsId="sign-out"
          analyticsCategory="home"
          disabled={isLeaving}
          onClick={leave}
        >
          Sign out
        </Button>
      </div>
    </>
  );
}
