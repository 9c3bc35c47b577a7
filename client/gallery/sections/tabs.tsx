import { Specimen } from "@/client/gallery/specimen";
import { Icon } from "@/client/kit/icons/icon";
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
    </>
  );
}

export default { title: "Tabs", view: TabsSection };
