// A story's file, as its writers keep it (docs/stories.md). One thing in it is changed, and everything else keeps every letter: so a story
// stays as pleasant to read and to compare as somebody has written it, whoever saves it.
//
//   StoryText story(words);
//   story.Set(2, "title", "Nine Tailors");                    // of the second act; 0: of the story itself
//   story.Set(0, "thing", "Boot", "cover");                   // of its <cover>
#pragma once
#include <string>
#include <utility>
#include <vector>

struct StoryPanel {                            // what a <panel> says
    using Settings = std::vector<std::pair<std::string, std::string>>;
    Settings settings;                         // who="HERO, Ally" left="Whose is it?", in the order in which a new one is written
    std::vector<Settings> own;                 // <for hero="nimbrel" left="Did you SEE?"/>
    std::vector<Settings> tails;               // <tail of="left" from="-40 -90" to="120 -230"/>
    bool operator==(const StoryPanel&) const = default;
};

class StoryText {
public:
    explicit StoryText(std::string text) : mText(std::move(text)) {}
    const std::string& str() const { return mText; }

    std::string Get(int act, const std::string& setting) const;
    // A new one stands behind that
    void Set(int act, const std::string& setting, const std::string& value, const std::string& part = {}, const std::string& after = {});
    std::string LastRoom(int act) const;       // the event that ends the act, where it is only named, and not told here
    void SetLastRoom(int act, const std::string& event);       // likewise
    // One that is told there stays, and is off; others are only named
    void SetEvent(int act, const std::string& event, bool isOn);
    void AddRoom(int act, const std::string& room);            // before its last event, or in its place, where that is only named
    void NameRooms();                          // of another story, in place of telling them: for a copy
    // <cast hero="kestro" ally="raskel"/>; empty: as all have it
    void SetCast(const std::string& hero, const std::string& role, const std::string& who);

    int ActCount() const;
    std::string Act(int act) const;            // all that is written of it
    void SetAct(int act, const std::string& text);             // the one behind the last is new; empty: it goes

    // The comic called "intro" or "outro"; a hero may have one of their own. What it said before tells which panels are still the same.
    // Where somebody else has added some since, all stay that were there when the file was `left`: then it's true, and there are more now.
    struct Comic { std::string name, hero = {}; };
    bool SetPanels(int act, const Comic& comic, const std::vector<StoryPanel>& before, const std::vector<StoryPanel>& after,
        const std::string& left = {});
    // A line of a panel, both from 0, or what this hero says there. Where there is none, nothing changes.
    void SetLine(int act, const Comic& comic, int panel, int line, const std::string& hero, const std::string& words);

private:
    std::size_t Place(int act) const;          // of its "<"
    void AddComic(int act, const Comic& comic);
    std::string mText;
};
