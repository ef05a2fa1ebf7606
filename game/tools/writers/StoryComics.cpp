#include "game/tools/writers/StoryComics.h"
#include "engine/core/Parts.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "generators/Backdrops.h"
#include "generators/PictureNumber.h"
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

// ---- comics for a single hero

static Map<WritersToolSceneType, WritersToolScene>* ownScenes(Series& series, const std::string& hero) {
    auto own = std::ranges::find(series.HeroSequenceOverrides, Text(hero), &HeroSequenceOverride::HeroID);
    return own == series.HeroSequenceOverrides.end() ? nullptr : &own->Scenes;
}

const WritersToolScene* ownScene(const Series& series, WritersToolSceneType scene, const std::string& hero) {
    auto* own = ownScenes(const_cast<Series&>(series), hero);
    return own ? own->find(scene) : nullptr;
}

WritersToolScene& sceneFor(Series& series, WritersToolSceneType scene, const std::string& hero) {
    auto* own = ownScenes(series, hero);
    auto* there = own ? own->find(scene) : nullptr;
    return there ? *there : series.Scenes[scene];
}

void toggleOwnScene(Series& series, WritersToolSceneType scene, const std::string& hero) {
    auto* own = ownScenes(series, hero);
    if (!own) return;
    if (own->contains(scene)) own->erase(scene);
    else (*own)[scene] = series.Scenes[scene];
}

namespace {

constexpr std::string_view panelPrefix = "ComicPanel_";

bool isCaption(const WritersToolSpeechBubble* bubble) { return bubble && nameOf(bubble->BubbleType).starts_with("Caption"); }

// Returns the setting that contains the bubble's text in the story's file: left, right, tells or under. A caption takes the left place of
// the panel if nobody speaks there.
std::string lineSetting(WritersToolScenePanel& panel, const WritersToolSpeechBubble& bubble) {
    auto speechAt = [&](int row) {
        auto* there = panel.GetSpeechBubbleAtPosition(0, row);
        return there && !there->BubbleText.empty() ? there : nullptr;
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
        if (bubble.BubbleText.empty()) continue;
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
    add("thing", QuenorWritersToolDataHandler::ThingIn(panel));
    add("as", as == (who.empty() ? "StarMiddle" : "Talk") ? "" : as);
    add("camera", panel.Camera());
    add("faces", facesOf(panel));
    add("place", panel.Background == usualPlace ? "" : panel.Background.str());
    add("decal", panel.Decal.str());
    for (std::string line : {"left", "right", "tells", "under"}) {
        add(line.c_str(), says[line]);
        add((line + "As").c_str(), says[line + "As"]);
    }
    return result;
}

// Returns the act whose place the comic shows. For the comic after the whole story, this is the last act.
const SeriesIssue& issueOf(const Series& series, const ActComic& comic) {
    return comic.act < 0 ? series.Issues.back() : series.Issues.at(std::size_t(comic.act));
}

std::string pictureSeed(const Series& series, const ActComic& comic) {
    return (comic.act < 0 ? series.UniqueID : issueOf(series, comic).UniqueID).str() + comic.suffix;
}
}

std::vector<StoryPanel> panelsOf(const Series& series, const ActComic& comic, const std::string& hero) {
    std::vector<StoryPanel> panels;
    auto seed = pictureSeed(series, comic);
    int picture = 0;
    auto& act = issueOf(series, comic);
    auto backdrop = backdropFor(act.MapLocationID, act.MapTime);
    if (auto* scene = hero.empty() ? series.Scenes.find(comic.scene) : ownScene(series, comic.scene, hero))
        for (auto& [number, panel] : scene->ScenePanels) {
            panels.push_back(toStoryPanel(panel, backdrop));
            int usual = picture + 1;
            picture = placeOfPicture(seed, panel.Picture);
            if (picture != usual) panels.back().settings.emplace_back("picture", std::to_string(picture));
        }
    return panels;
}

static void numberPictures(WritersToolScene& scene, const std::string& seed) {
    int picture = 0;
    for (auto& [number, panel] : scene.ScenePanels) {
        int known = placeOfPicture(seed, panel.Picture);
        picture = known ? known : picture + 1;
        panel.Picture = pictureNumber(seed, picture);
    }
}

void numberPictures(Series& series) {
    for (auto& comic : comicsOf(series)) {
        if (series.Scenes.find(comic.scene)) numberPictures(series.Scenes[comic.scene], pictureSeed(series, comic));
        for (auto& own : series.HeroSequenceOverrides)
            if (auto* scene = own.Scenes.find(comic.scene)) numberPictures(*scene, pictureSeed(series, comic));
    }
}
