/*
 * Shows the kit's tab controls in their gallery states: medium and small tabs that keep their own
 * state, and a strip of open things whose state lives here. The first two specimens only name a
 * starting tab through `defaultValue`. `Strip` instead holds the list and the active id itself,
 * passes both to `TabStrip`, and changes them in the callbacks for selecting, closing and adding.
 */
import { useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { TabStrip, type TabStripItem } from "@/client/kit/tabs/tab-strip";
import { Tabs, TabsContent, TabsList, TabsTrigger } from "@/client/kit/tabs/tabs";

function TabsSection() {
  return (
    <>
      <Specimen title="Medium" note="The arrow keys move between tabs.">
        <Tabs defaultValue="document" className="w-80">
          <TabsList>
            <TabsTrigger value="document">
              <Icon name="IconNotepad" />
              Document
            </TabsTrigger>
            <TabsTrigger value="chat">Chat</TabsTrigger>
            <TabsTrigger value="history" disabled>
              History
            </TabsTrigger>
          </TabsList>
          <TabsContent value="document">What the team writes together.</TabsContent>
          <TabsContent value="chat">What it asks the assistant.</TabsContent>
        </Tabs>
      </Specimen>
      <Specimen title="Small">
        <Tabs defaultValue="icons">
          <TabsList>
            <TabsTrigger size="sm" value="icons">
              Icons
            </TabsTrigger>
            <TabsTrigger size="sm" value="emoji">
              Emoji
            </TabsTrigger>
          </TabsList>
        </Tabs>
      </Specimen>
      <Specimen
        title="Open things"
        note="The arrow keys choose, the cross or the middle button closes. With more tabs than room the strip scrolls."
        className="block"
      >
        <Strip />
      </Specimen>
    </>
  );
}

/**
 * Only the starting value of the state in `Strip`. The array is readonly, so closing and adding
 * build new arrays and this one stays as it is. The second label is long on purpose of width: it
 * has no blanks at which it could wrap.
 */
const OPEN: readonly TabStripItem[] = [
  { id: "canvas", label: "Launch plan", icon: <Icon name="IconNotepad" /> },
  {
    id: "teams",
    label: "beta-teams-with-everything-they-asked-for.csv",
    icon: <Icon name="IconTable" />,
    description: "Table, added by Ana Ruiz",
  },
  { id: "mail", label: "Invitation mail.md", icon: <Icon name="IconFileText" /> },
];

function Strip() {
  const [tabs, setTabs] = useState(OPEN);
  const [active, setActive] = useState<string | undefined>("canvas");
  return (
    <TabStrip
      tabs={tabs}
      activeTab={active}
      onSelectTab={setActive}
      onCloseTab={(id) => {
        // Kept in a variable because `tabs` still holds the old list until the next render, and
        // the choice of the next active tab needs the shortened one.
        const left = tabs.filter((tab) => tab.id !== id);
        setTabs(left);
        // Closing a tab in the background leaves the active one alone. Closing the active one goes
        // to the first that is left: without "canvas" that is "teams". After the last tab `at(0)`
        // is undefined, which is why the state allows it.
        if (id === active) setActive(left.at(0)?.id);
      }}
      onNewTab={() => {
        // The new tab and the active id must carry the same value, so it is made once and used for
        // both.
        const id = `new-${Date.now()}`;
        setTabs([...tabs, { id, label: "Library", icon: <Icon name="IconFiles" /> }]);
        setActive(id);
      }}
      tabElementId={(id) => `gallery-tab-${id}`}
      panelElementId={(id) => `gallery-panel-${id}`}
      analyticsName="gallery"
      end={
        <Button variant="ghost" size="iconCompact" aria-label="Full screen" className="text-icon-stroke">
          <Icon name="IconExpand45" />
        </Button>
      }
    />
  );
}

export default { title: "Tabs", view: TabsSection };
