#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/resources/Resources.h"
#include "game/content/ResourceContainer.h"
#include "game/tools/writers/StoryText.h"
#include "tools/Backdrops.h"
#include "tools/PictureNumber.h"
#include "tools/Storybook.h"
#include <algorithm>
#include <cmath>
#include <map>

DESCRIBE(QuenorWritersToolDataHandler)

namespace {

constexpr std::string_view panelPrefix = "ComicPanel_";
constexpr auto library = "WritersTool/SeriesData/SeriesLibrary";

// The comics around each act, and what they are called in its file.
struct ActComic { WritersToolSceneType scene; int act; const char* name; engine::Text IssueCharacterStoryEvent::*designed; };
const std::vector<ActComic>& actComics() {
    using enum WritersToolSceneType;
    constexpr auto intro = &IssueCharacterStoryEvent::IntroEvent, outro = &IssueCharacterStoryEvent::OutroEvent;
    static const std::vector<ActComic> all{{Issue1Intro, 0, "intro", intro}, {Issue1Outro, 0, "outro", outro}, {Issue2Intro, 1, "intro", intro},
        {Issue2Outro, 1, "outro", outro}, {Issue3Intro, 2, "intro", intro}, {Issue3Outro, 2, "outro", outro}};
    return all;
}

// ---- a panel as its file tells it

std::string joined(const List<engine::Text>& all) {
    std::string text;
    for (auto& one : all) if (!one.empty()) text += (text.empty() ? "" : ", ") + one.str();
    return text;
}

bool isCaption(const WritersToolSpeechBubble* bubble) { return bubble && nameOf(bubble->BubbleType).starts_with("Caption"); }

// What a place for words is called: a caption has the left one while nobody speaks there.
std::string lineAt(WritersToolScenePanel& panel, const WritersToolSpeechBubble& bubble) {
    auto said = [&](int row) {
        auto* there = panel.GetSpeechBubbleAtPosition(0, row);
        return there && !there->BubbleText.empty() ? there : nullptr;
    };
    if (bubble.ColumnID > 0) return "right";
    if (bubble.RowID > 0) return said(0) && !isCaption(said(0)) ? "tells" : "under";
    return isCaption(&bubble) ? "tells" : "left";
}

std::string facesOf(const WritersToolScenePanel& panel) {
    std::string faces;
    int last = -1;
    for (auto& [slot, face] : panel.FacialExp) if (!face.empty()) last = std::max(last, slot);
    for (int slot = 0; slot <= last; ++slot) {
        auto* face = panel.FacialExp.find(slot);
        faces += (slot ? ", " : "") + (face && !face->empty() ? std::string(nameOf(face->back().CharacterBlendShape)) : "");
    }
    return faces;
}

std::string rounded(Vector2 point) { return std::to_string(std::lround(point.x)) + " " + std::to_string(std::lround(point.y)); }

StoryPanel written(WritersToolScenePanel panel, const std::string& usualPlace) {
    auto who = joined(panel.Characters), as = panel.Kind().substr(panelPrefix.size());
    std::map<std::string, std::string> says;
    StoryPanel made;
    for (auto& bubble : panel.SpeechBubbles) {
        if (bubble.BubbleText.empty()) continue;
        auto line = lineAt(panel, bubble);
        auto usual = line == "left" || line == "right" ? QuenorSpeechBubbleType::Default : QuenorSpeechBubbleType::Caption;
        says[line] = bubble.BubbleText;
        if (bubble.BubbleType != usual) says[line + "As"] = nameOf(bubble.BubbleType);
        if (bubble.Tail.HasMoved) made.tails.push_back({{"of", line}, {"from", rounded(bubble.Tail.Position)}, {"to", rounded(bubble.Tail.Tip())}});
        for (auto& words : bubble.overriderTexts) {
            std::pair<std::string, std::string> hero("hero", nameOf(words.heroID));
            auto own = std::ranges::find(made.own, hero, [](auto& each) { return each.front(); });
            if (own == made.own.end()) own = made.own.insert(own, {hero});
            own->emplace_back(line, words.overriderText);
        }
    }
    auto add = [&](const char* name, const std::string& value) { if (!value.empty()) made.settings.emplace_back(name, value); };
    add("who", who);
    add("thing", QuenorWritersToolDataHandler::ThingIn(panel));
    add("as", as == (who.empty() ? "StarMiddle" : "Talk") ? "" : as);
    add("camera", panel.Camera());
    add("faces", facesOf(panel));
    add("place", panel.Background == usualPlace ? "" : panel.Background.str());
    for (std::string line : {"left", "right", "tells", "under"}) {
        add(line.c_str(), says[line]);
        add((line + "As").c_str(), says[line + "As"]);
    }
    return made;
}

std::string lookOf(const Series& series, const ActComic& comic) {
    return series.Issues.at(std::size_t(comic.act)).UniqueID.str() + (comic.name == std::string("intro") ? "Intro" : "Outro");
}

std::vector<StoryPanel> written(const Series& series, const ActComic& comic) {
    std::vector<StoryPanel> panels;
    auto look = lookOf(series, comic);
    int picture = 0;
    auto& act = series.Issues.at(std::size_t(comic.act));
    auto place = backdropFor(act.MapLocationID, act.MapTime);
    if (auto* scene = series.Scenes.find(comic.scene)) for (auto& [number, panel] : scene->ScenePanels) {
        panels.push_back(written(panel, place));
        int usual = picture + 1;
        picture = placeOfPicture(look, panel.Picture);
        if (picture != usual) panels.back().settings.emplace_back("picture", std::to_string(picture));
    }
    return panels;
}

// New panels get the picture that the game gives them.
void numberPictures(Series& series) {
    for (auto& comic : actComics()) {
        auto look = lookOf(series, comic);
        int picture = 0;
        if (series.Scenes.find(comic.scene)) for (auto& [number, panel] : series.Scenes[comic.scene].ScenePanels) {
            int known = placeOfPicture(look, panel.Picture);
            picture = known ? known : picture + 1;
            panel.Picture = pictureNumber(look, picture);
        }
    }
}

std::string contentOf(const std::string& path) {
    std::string text;
    if (!readResource(path, ".xml", text)) throw std::runtime_error("there is no " + path);
    return text;
}

std::string fileOf(const Guid& series) {
    for (auto& path : resourcesIn("Stories", ".xml"))
        if (storyGuid(std::atoi(StoryText(contentOf(path)).Get(0, "number").c_str()), 0) == series.str()) return path;
    throw std::runtime_error("no file in Stories/ tells the story " + series.str());
}

}

// ---- panels

WritersToolScenePanel QuenorWritersToolDataHandler::ConvertToScenePanel(const TheaterPanelOverride& from) {
    WritersToolScenePanel panel;
    panel.TheatrePanelID = from.PanelID;
    panel.Characters = from.Characters;
    panel.Background = from.Background;
    panel.FacialExp = from.FacialExp;
    panel.Picture = from.Picture;
    for (auto& line : from.Dialogue) panel.SpeechBubbles.push_back({line.Column, line.Row, line.Text, line.Type, line.Tail, line.overriderTexts});
    for (auto& id : from.Props) panel.Props.emplace_back(own<WritersToolProp>())->UniqueObjectID = id;
    return panel;
}

std::string QuenorWritersToolDataHandler::ThingIn(const WritersToolScenePanel& panel) {
    for (auto& prop : panel.Props) if (prop && !prop->UniqueObjectID.empty()) return prop->UniqueObjectID;
    return "";
}

// Where two people stand, the first place is taken by the second of them, unless it is given.
void QuenorWritersToolDataHandler::PutThing(WritersToolScenePanel& panel, const std::string& id) {
    panel.Props = EMPTY;
    if (id.empty()) return;
    if (panel.Characters.size() > 1 && panel.Kind() != "ComicPanel_Give") panel.Props.emplace_back(own<WritersToolProp>());
    panel.Props.emplace_back(own<WritersToolProp>())->UniqueObjectID = id;
}

// ---- the story

void QuenorWritersToolDataHandler::LoadSeries(const Guid& uniqueID) {
    auto played = ResourceContainer::GetISeries(uniqueID);
    if (!played || played->IsFreeRoam) return;
    auto file = fileOf(uniqueID);
    auto series = std::make_shared<Series>(*played);
    for (auto& act : played->IssuesList()) series->Issues.at(std::size_t(act->IssueNumber)) = *act;
    for (auto& comic : actComics()) {
        auto& heroes = series->Issues.at(std::size_t(comic.act)).CharacterStorys;
        auto designed = heroes.empty() ? nullptr : ResourceContainer::LoadHeroOverride(heroes[0].*comic.designed);
        if (designed) for (auto& panel : designed->Panels) {
            auto& panels = series->Scenes[comic.scene].ScenePanels;
            panels[int(panels.size())] = ConvertToScenePanel(panel);
        }
    }
    mFile = file;
    mText = contentOf(file);
    mSeries = mSaved = series;
    mHero = series->Hero;
    mAct = 0;
    mDone.clear();
    mUndone.clear();
    mProblem.clear();
    IssueLoad();
}

std::string QuenorWritersToolDataHandler::ActTitle(int act) const { return StoryText(contentOf(mFile)).Get(act + 1, "title"); }

void QuenorWritersToolDataHandler::SwitchAct(int act) {
    mAct = act;
    ActChanged();
}

void QuenorWritersToolDataHandler::TryHero(const std::string& heroId) {
    mHero = heroId;
    ActChanged();
}

void QuenorWritersToolDataHandler::Change(const std::function<void(Series&)>& how) {
    auto changed = std::make_shared<Series>(*mSeries);
    how(*changed);
    numberPictures(*changed);
    if (toXml(*changed) == toXml(*mSeries)) return;
    mDone.push_back(Now());
    mUndone.clear();
    mSeries = changed;
    SaveCurrentSeries();
}

void QuenorWritersToolDataHandler::GoBack(std::vector<Step>& from, std::vector<Step>& to) {
    if (from.empty()) return;
    to.push_back(Now());
    auto step = from.back();
    from.pop_back();
    mSeries = step.series;
    mAct = step.act;
    bool isOurs = contentOf(mFile) == mText;   // nobody else has written into it
    SaveCurrentSeries(isOurs ? step.text : "");
}

// ---- and its file

std::string QuenorWritersToolDataHandler::Told(const Series& now) const {
    StoryText text(contentOf(mFile));
    auto set = [&](int act, const char* name, const std::string& before, const std::string& after) { if (before != after) text.Set(act, name, after); };
    set(0, "title", mSaved->Title, now.Title);
    set(0, "about", mSaved->Synopsis, now.Synopsis);
    set(0, "lead", mSaved->Hero, now.Hero);
    set(0, "mastermind", mSaved->SelectedMastermind, now.SelectedMastermind);
    set(0, "helper", mSaved->SelectedHenchmen, now.SelectedHenchmen);
    set(0, "object", mSaved->MacGuffin, now.MacGuffin);
    for (std::size_t i = 0; i < now.Issues.size(); ++i) {
        auto &before = mSaved->Issues.at(i), &after = now.Issues[i];
        set(int(i) + 1, "about", before.IssueSynopsis, after.IssueSynopsis);
        set(int(i) + 1, "place", before.MapLocationID, after.MapLocationID);
        set(int(i) + 1, "time", before.MapTime, after.MapTime);
    }
    for (auto& comic : actComics()) text.SetPanels(comic.act + 1, comic.name, written(*mSaved, comic), written(now, comic));
    return text.str();
}

// All or nothing: what can't be told isn't written, and stays in the tool until it can.
void QuenorWritersToolDataHandler::SaveCurrentSeries(const std::string& known) {
    mProblem.clear();
    try {
        auto text = known.empty() ? Told(*mSeries) : known;
        std::map<std::string, std::string> made;
        auto read = [&](const std::string& path) { return path == mFile ? text : contentOf(path); };
        auto all = [](const std::string& folder) { return resourcesIn(folder, ".xml"); };
        auto write = [&](const std::string& path, const std::string& words) { made[path] = words; };
        tellStories({read, all, write});
        made[mFile] = text;
        for (auto& [path, words] : made) {
            std::string old;
            if (!readResource(path, ".xml", old) || old != words) writeResource(path, ".xml", words, path == mFile ? "" : library);
        }
        mSaved = mSeries;
        mText = text;
        SeriesCollection::Refresh();
        IssueCollection::Refresh();
    } catch (std::exception& e) {
        mProblem = e.what();
        logError("The story isn't saved: " + mProblem);
    }
    IssueSave();
}
