#include "game/tools/writers/StoryComics.h"
#include "engine/core/Parts.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "game/tools/writers/StoryElements.h"
#include "generators/Backdrops.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>

// Some comics exist in every act. The others exist only if the data of the story names them.
std::string ActComic::generatedName(const Series& series, const std::string& hero) const {
    auto file = series.GetResourceId().str() + (act < 0 ? "" : "_" + std::to_string(act + 1)) + "_" + suffix
        + (hero.empty() ? "" : "_" + hero);
    bool exists = act >= 0 && hero.empty() && name != std::string("finale");   // every act has these comics for all heroes
    auto check = [&](const Text& seen) { exists |= seen == file; };
    if (act >= 0)
        for (auto& each : series.Issues.at(std::size_t(act)).CharacterStorys)
            check(suffix == std::string("Intro") ? each.IntroEvent : each.OutroEvent);
    for (auto& each : series.HeroSequenceOverrides) if (auto* seen = each.Sequences.find(scene)) check(*seen);
    return exists ? file : "";
}

std::vector<ActComic> comicsOf(const Series& series) {
    using enum WritersToolSceneType;
    static const std::vector<ActComic> all{{Issue1Intro, 0, "intro", "Intro"}, {Issue1StoryEventIntro, 0, "finale", "Finale"},
        {Issue1Outro, 0, "outro", "Outro"}, {Issue2Intro, 1, "intro", "Intro"}, {Issue2StoryEventIntro, 1, "finale", "Finale"},
        {Issue2Outro, 1, "outro", "Outro"}, {Issue3Intro, 2, "intro", "Intro"}, {Issue3StoryEventIntro, 2, "finale", "Finale"},
        {Issue3Outro, 2, "outro", "Outro"}, {Outro, -1, "outro", "Outro"}};
    auto comics = all;
    std::erase_if(comics, [&](auto& comic) { return comic.act >= int(series.Issues.size()); });
    return comics;
}

const WritersToolScene* ownScene(const Series& series, WritersToolSceneType scene, const std::string& hero) {
    auto own = std::ranges::find(series.HeroSequenceOverrides, Text(hero), &HeroSequenceOverride::HeroID);
    return own == series.HeroSequenceOverrides.end() ? nullptr : own->Scenes.find(scene);
}

// ---- the comic's element in the story's file

static pugi::xml_node parentOf(pugi::xml_node story, const ActComic& comic) { return comic.act < 0 ? story : actIn(story, comic.act); }

pugi::xml_node findComic(pugi::xml_node story, const ActComic& comic, const std::string& hero) {
    return parentOf(story, comic).find_child([&](pugi::xml_node child) {
        return child.name() == std::string_view(comic.name) && settingIn(child, "hero") == hero;
    });
}

// The comic of a single hero comes behind the one for all heroes, a comic of an act comes before the act's last event, and the comic after
// the whole story comes at the end of the file.
pugi::xml_node addComic(pugi::xml_node story, const ActComic& comic, const std::string& hero) {
    auto parent = parentOf(story, comic), previous = hero.empty() ? pugi::xml_node() : findComic(story, comic);
    if (!previous) previous = comic.act < 0 ? lastElement(parent) : previousElement(endOf(parent));
    auto added = addElement(parent, comic.name, previous);
    setSetting(added, "hero", hero);
    return added;
}

void toggleOwnComic(pugi::xml_node story, const ActComic& comic, const std::string& hero) {
    if (auto own = findComic(story, comic, hero)) return removeElement(own);
    if (auto all = findComic(story, comic)) setSetting(addElement(all.parent(), all, all), "hero", hero);
}

std::vector<pugi::xml_node> panelsIn(pugi::xml_node comic) {
    auto panels = comic.children("panel");
    return {panels.begin(), panels.end()};
}

void movePanel(pugi::xml_node comic, int from, int to) {
    auto panels = panelsIn(comic);
    auto panel = panels.at(std::size_t(from));
    addElement(comic, panel, from < to ? panels.at(std::size_t(to)) : to > 0 ? panels.at(std::size_t(to - 1)) : pugi::xml_node());
    removeElement(panel);
}

// ---- panels

namespace {

constexpr std::string_view panelPrefix = "ComicPanel_";

struct StoryPanel {                            // the content of a <panel>
    using Settings = std::vector<std::pair<std::string, std::string>>;
    Settings settings;                         // such as who="HERO, Ally" left="Whose is it?"; a new element has them in this order
    std::vector<Settings> heroWords;           // words for single heroes: <for hero="nimbrel" left="Did you SEE?"/>
    std::vector<Settings> tails;               // tails of speech bubbles: <tail of="left" from="-40 -90" to="120 -230"/>
};

// If nobody says a line any more, but some heroes have their own words for it, the line stays, and its text is empty.
bool HasWords(const WritersToolSpeechBubble& bubble) { return !bubble.BubbleText.empty() || !bubble.overriderTexts.empty(); }

bool isCaption(const WritersToolSpeechBubble* bubble) { return bubble && nameOf(bubble->BubbleType).starts_with("Caption"); }

// Returns the setting that contains the bubble's text in the story's file: left, right, tells or under. A caption takes the left place of
// the panel if nobody speaks there.
std::string lineSetting(WritersToolScenePanel& panel, const WritersToolSpeechBubble& bubble) {
    auto speechAt = [&](int row) {
        auto* there = panel.GetSpeechBubbleAtPosition(0, row);
        return there && HasWords(*there) ? there : nullptr;
    };
    if (bubble.ColumnID > 0) return "right";
    if (bubble.RowID > 0) return speechAt(0) && !isCaption(speechAt(0)) ? "tells" : "under";
    return isCaption(&bubble) ? "tells" : "left";
}

std::string facesOf(const WritersToolScenePanel& panel) {
    std::ostringstream faces;
    int last = -1;
    for (auto& [slot, face] : panel.FacialExp) if (!face.empty()) last = std::max(last, slot);
    for (int slot = 0; slot <= last; ++slot) {
        if (slot) faces << ", ";
        auto* face = panel.FacialExp.find(slot);
        if (!face || face->empty()) continue;
        faces << nameOf(face->back().CharacterBlendShape);
        if (face->back().Value != 1) faces << ' ' << face->back().Value;
    }
    return faces.str();
}

std::string rounded(Vector2 point) { return std::to_string(std::lround(point.x)) + " " + std::to_string(std::lround(point.y)); }

StoryPanel toStoryPanel(WritersToolScenePanel panel, const std::string& usualPlace) {
    auto who = listed(panel.Characters), as = panel.Kind().substr(panelPrefix.size());
    std::map<std::string, std::string> says;
    StoryPanel result;
    for (auto& bubble : panel.SpeechBubbles) {
        if (!HasWords(bubble)) continue;
        auto line = lineSetting(panel, bubble);
        auto usual = line == "left" || line == "right" ? QuenorSpeechBubbleType::Default : QuenorSpeechBubbleType::Caption;
        says[line] = bubble.BubbleText;
        if (bubble.BubbleType != usual) says[line + "As"] = nameOf(bubble.BubbleType);
        if (bubble.Tail.HasMoved)
            result.tails.push_back({{"of", line}, {"from", rounded(bubble.Tail.Position)}, {"to", rounded(bubble.Tail.Tip())},
                {"isFlipped", bubble.Tail.IsFlipped() ? "true" : ""}});
        for (auto& words : bubble.overriderTexts) {
            std::pair<std::string, std::string> hero("hero", nameOf(words.heroID));
            auto own = std::ranges::find(result.heroWords, hero, [](auto& each) { return each.front(); });
            if (own == result.heroWords.end()) own = result.heroWords.insert(own, {hero});
            own->emplace_back(line, words.overriderText);
        }
    }
    auto add = [&](const char* name, const std::string& value) { if (!value.empty()) result.settings.emplace_back(name, value); };
    add("who", who);
    add("thing", listed(QuenorWritersToolDataHandler::ThingsIn(panel)));
    add("as", as == (who.empty() ? "Star" : "Talk") ? "" : as);
    add("camera", panel.Camera());
    add("faces", facesOf(panel));
    add("place", panel.Background == usualPlace ? "" : panel.Background.str());
    add("decal", panel.Decal.str());
    for (std::string line : {"left", "right", "tells", "under"}) {
        if (says.contains(line)) result.settings.emplace_back(line, says[line]);
        add((line + "As").c_str(), says[line + "As"]);
    }
    return result;
}

// Returns the background of panels that don't name one. The comic after the whole story shows the place of the last act.
std::string usualPlaceIn(pugi::xml_node comic) {
    auto act = comic.parent();
    bool isInAct = act.name() == std::string_view("act");
    if (!isInAct) for (auto each : comic.parent().children("act")) act = each;
    auto time = settingIn(act, "time");
    return backdropFor(settingIn(act, "place"), time.empty() ? "Day" : time, isInAct ? settingIn(act, "without") : "");
}

void writeChildren(pugi::xml_node panel, const char* kind, const std::vector<StoryPanel::Settings>& all) {
    while (auto old = panel.child(kind)) removeElement(old);
    for (auto& settings : all) {
        auto added = addElement(panel, kind, lastElement(panel));
        for (auto& [name, value] : settings) setSetting(added, name, value);
    }
}

}

void writePanel(pugi::xml_node element, const WritersToolScenePanel* before, const WritersToolScenePanel& after) {
    auto place = usualPlaceIn(element.parent());
    auto was = before ? toStoryPanel(*before, place) : StoryPanel(), now = toStoryPanel(after, place);
    auto isIn = [](const StoryPanel& panel, const std::string& name) {
        return std::ranges::find(panel.settings, name, &std::pair<std::string, std::string>::first) != panel.settings.end();
    };
    for (auto& [name, value] : was.settings) if (!isIn(now, name)) setSetting(element, name, "");
    // The file can also name the usual action, such as as="Star". With other people, another action is the usual one.
    if (before && before->Kind() != after.Kind() && !isIn(now, "as")) setSetting(element, "as", "");
    std::string last;
    for (auto& setting : now.settings) {
        auto& [name, value] = setting;
        if (!std::ranges::count(was.settings, setting)) {
            setSetting(element, name, value.empty() ? "-" : value, last);
            if (value.empty()) element.attribute(name.c_str()).set_value("");
        }
        last = name;
    }
    if (was.heroWords != now.heroWords) writeChildren(element, "for", now.heroWords);
    if (was.tails != now.tails) writeChildren(element, "tail", now.tails);
}

void forgetUsualPlaces(pugi::xml_node act) {
    for (auto& found : act.select_nodes("*[self::intro or self::finale or self::outro]/panel[@place]"))
        if (auto panel = found.node(); settingIn(panel, "place") == usualPlaceIn(panel.parent())) setSetting(panel, "place", "");
}
