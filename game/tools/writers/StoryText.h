// Edits the text of a story's file (docs/stories.md). Each function changes one thing, and leaves everything else exactly as it was. So the
// file stays as readable as its writers have made it, and versions are easy to compare.
//
//   StoryText story(words);
//   story.Set(2, "title", "Nine Tailors");                    // in the second act; 0: in the story itself
//   story.Set(0, "thing", "Boot", "cover");                   // in the story's <cover>
#pragma once
#include <string>
#include <utility>
#include <vector>

struct StoryPanel {                            // the content of a <panel>
    using Settings = std::vector<std::pair<std::string, std::string>>;
    Settings settings; // settings of the <panel> tag, such as who="HERO, Ally" left="Whose is it?"; a new tag has them in this order
    std::vector<Settings> heroWords;           // words for single heroes: <for hero="nimbrel" left="Did you SEE?"/>
    std::vector<Settings> tails;               // tails of speech bubbles: <tail of="left" from="-40 -90" to="120 -230"/>
    bool operator==(const StoryPanel&) const = default;
};

class StoryText {
public:
    explicit StoryText(std::string text) : mText(std::move(text)) {}
    const std::string& str() const { return mText; }

    std::string Get(int act, const std::string& setting) const;
    // Changes a setting of the act. If `part` is given, changes a setting of the act's first element instead, such as "cover", and adds
    // this element if it is missing. A new setting comes behind the setting `after`.
    void Set(int act, const std::string& setting, const std::string& value, const std::string& part = {}, const std::string& after = {});
    // Returns the id of the event in the act's last room; empty if this room is written in the story's own file.
    std::string LastRoom(int act) const;
    // Replaces the act's last room; throws if this room is written in the story's own file.
    void SetLastRoom(int act, const std::string& event);
    // Switches an event of the act on or off. If the event is written in this file, its text stays there, and is marked as off. Otherwise,
    // only a reference to the event is added or removed.
    void SetEvent(int act, const std::string& event, bool isOn);
    // Adds a room before the act's last event; if `room` is itself a last event, it replaces the old one.
    void AddRoom(int act, const std::string& room);
    void ReplaceRoomsWithReferences();         // used for a copy of a story: the copy refers to the rooms of the original
    // Sets the person who has a role for a single hero: <cast hero="kestro" ally="raskel"/>. If `who` is empty, the hero gets the usual
    // person.
    void SetCast(const std::string& hero, const std::string& role, const std::string& who);

    int ActCount() const;
    std::string Act(int act) const;            // returns the whole text of the act
    void SetAct(int act, const std::string& text); // replaces the text of an act, or adds an act at the end; an empty text removes the act

    // Changes the panels of a comic from `before` to `after`. The text of panels that are the same in both stays as it is. `comic` has the
    // comic's name, such as "intro" or "outro", and a hero if this hero has their own comic. `lastKnownText` is the file's text as the tool
    // last read or wrote it. If somebody else has added or removed panels since then, keeps the added ones, and returns true.
    struct Comic { std::string name, hero = {}; };
    bool SetPanels(int act, const Comic& comic, const std::vector<StoryPanel>& before, const std::vector<StoryPanel>& after,
        const std::string& lastKnownText = {});
    // Changes a line of a panel, or what this hero says in its place. `panel` and `line` are zero-based. Does nothing if there is no such
    // line.
    void SetLine(int act, const Comic& comic, int panel, int line, const std::string& hero, const std::string& words);

private:
    std::size_t ActOffset(int act) const;      // offset of the act's "<"; act 0: the story itself
    void AddComic(int act, const Comic& comic);
    std::string mText;
};
