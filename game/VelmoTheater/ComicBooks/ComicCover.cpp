#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/content/SpriteResourceContainer.h"
#include <tuple>

DESCRIBE(CoverPicture, MEMBER(Title), MEMBER(Scene), MEMBER(Thing), MEMBER(Pose), MEMBER(Face))
DESCRIBE(SeriesPictures, MEMBER(Series), MEMBER(Issues))

namespace {

struct ScenePose { const char* scene; const char* pose; };
constexpr ScenePose scenePoses[] = {
    {"Finisher", "Cheer"}, {"Use", "Use"}, {"Happy", "Jump"}, {"Kind", "Wave"}, {"Loud", "Shout"}, {"Amazing", "Proud"}};

std::string ownCover(const Comic& comic) {
    auto series = comic.GetSeriesResourceId().str(), hero = comic.HeroID.str();
    return "Prefabs/UI/ComicViewer/SeriesCovers/" + series + "/" + hero + "/ComicViwerCoverPrefab_" + series + "_"
        + std::to_string(comic.IssueNumber) + "_" + hero;
}

void setText(Object& cover, const char* path, const std::string& words) {
    if (auto child = cover.find(path)) child->get<Label>()->text = words;
}

std::shared_ptr<const SeriesPictures> picturesOf(const Comic& comic) {
    auto path = "Data/Stories/" + comic.GetSeriesResourceId().str();
    return hasResource(path, ".xml") ? sharedRecord<SeriesPictures>(path) : nullptr;
}

CoverPicture defaultPicture(const Text& title) {               // the same title always gets the same picture
    auto& scenePose = scenePoses[std::hash<std::string>{}(title.str()) % std::size(scenePoses)];
    CoverPicture picture;
    picture.Scene = "Cards/Meanings/" + std::string(scenePose.scene);
    picture.Pose = scenePose.pose;
    return picture;
}

// Uses the issue's own drawings "Title", "Badge" and "Featuring", if there are any. The texts that they replace become transparent, but
// keep their size.
void useOwnSigns(Object& cover, const std::string& series, int issue) {
    using Pictures = SpriteResourceContainer;
    const std::tuple<const char*, const char*, Pictures::Sprite (*)(const std::string&, int)> signs[] = {
        {"Title", "Window/Name", Pictures::GetTitleForIssue}, {"Badge", "Number", Pictures::GetBadgeForIssue},
        {"Featuring", "Featuring", Pictures::GetFeaturingForIssue}};
    for (auto& [name, path, load] : signs) {
        auto sign = cover.find(path);
        if (!sign || !hasResource(series + "/" + name + std::to_string(issue), ".drawing")) continue;
        auto image = sign->get<Image>();
        image->drawing = load(series, issue);
        image->colour = Colour();
        if (auto words = sign->findBelow<Label>(Find::All)) words->colour = Colour::of("clear");
        sign->setActive(true);
    }
}

// Series and issues can have their own background, such as "TheCometCake/Background0". It replaces the scene, the thing and the drawn
// figure.
void useOwnBackground(Object& cover, const Comic& comic, bool isWholeSeries) {
    auto series = comic.GetSeriesResourceId().str();
    if (!isWholeSeries) useOwnSigns(cover, series, comic.IssueNumber);
    auto picture = cover.findBelow<CardPicture>(Find::All);
    if (!picture || !hasResource(series + (isWholeSeries ? "/SeriesBg" : "/Background" + std::to_string(comic.IssueNumber)), ".drawing"))
        return;
    picture->scene = isWholeSeries ? SpriteResourceContainer::GetBackgroundForSeries(series)
                                   : SpriteResourceContainer::GetBackgroundForIssue(series, comic.IssueNumber);
    picture->figure.clear();
    picture->thing = nullptr;
}

// A cover that is already on the screen can be dressed again, for another hero.
void updatePicture(Object& cover) { if (auto picture = cover.findBelow<CardPicture>(Find::All)) picture->Show(); }

// Heroes can have portraits: "Heroes/tovira/tovira1" to "tovira4". A portrait is shown instead of the drawn figure: the first one on the
// cover of a series, a random one on the covers of its issues.
void useOwnPortrait(Object& cover, const std::string& hero, bool isWholeSeries) {
    auto picture = cover.findBelow<CardPicture>(Find::All);
    if (!picture || !hasResource("Heroes/" + hero + "/" + hero + "1", ".drawing")) return;
    picture->figure.clear();
    picture->thing = isWholeSeries ? SpriteResourceContainer::GetHeroSprite(hero, 1) : SpriteResourceContainer::GetRandomHeroSprite(hero);
}

}

void dressCover(Object& cover, const std::string& heroId, const CoverPicture& design, const Text& title) {
    auto settings = HeroSettingsManager::Get() ? HeroSettingsManager::Get()->GetHeroSettingsByID(heroId) : nullptr;
    if (settings) cover.get<Image>()->colour = settings->UIColour;
    setText(cover, "Title", heroName(heroId));
    setText(cover, "Window/Name/Words", title);
    auto picture = cover.findBelow<CardPicture>(Find::All);
    if (!picture) return;
    picture->figure = heroId;
    picture->scene = Drawing::load(design.Scene);
    picture->thing = design.Thing.empty() ? nullptr : Drawing::load(design.Thing);
    picture->pose = design.Pose;
    picture->face = design.Face;
    // The hero stands beside the thing and doesn't hide it, because the thing shows which of the hero's stories this is. The title is below
    // both.
    bool hasThing = picture->thing != nullptr;
    picture->isMirrored = hasThing;
    picture->height = hasThing ? 220 : 250;
    picture->shift = hasThing ? Vector2{37, 56} : Vector2{0, 34};
    picture->thingShift = hasThing ? Vector2{-66, 14} : Vector2{};
}

std::string heroName(const std::string& heroId) {
    auto hero = QuenorWritersToolActorLibrary::GetActor(heroId);
    return hero && !hero->Name.empty() ? hero->Name.str() : heroId;
}

void dressComicCover(Object& cover, const Comic& comic) {
    auto pictures = picturesOf(comic);
    bool hasOwn = pictures && comic.IssueNumber >= 0 && std::size_t(comic.IssueNumber) < pictures->Issues.size();
    auto picture = hasOwn ? pictures->Issues[std::size_t(comic.IssueNumber)] : defaultPicture(comic.SeriesTitle);
    dressCover(cover, comic.HeroID.str(), picture, picture.Title.empty() ? comic.SeriesTitle : picture.Title);
    setText(cover, "Number/Words", std::to_string(comic.IssueNumber + 1));
    useOwnBackground(cover, comic, false);
    useOwnPortrait(cover, comic.HeroID.str(), false);
    updatePicture(cover);
}

std::shared_ptr<const Drawing> thingOnCover(const Text& seriesTitle) {
    Comic comic;
    comic.SeriesTitle = seriesTitle;
    auto pictures = picturesOf(comic);
    return Drawing::load(pictures && !pictures->Series.Thing.empty() ? pictures->Series.Thing : "UI/Icons/Storybook");
}

void dressSeriesCover(Object& cover, const Text& seriesTitle, const std::string& heroId) {
    Comic comic;
    comic.SeriesTitle = seriesTitle;
    auto pictures = picturesOf(comic);
    dressCover(cover, heroId, pictures ? pictures->Series : defaultPicture(seriesTitle), seriesTitle);
    if (auto number = cover.find("Number")) number->setActive(false);
    useOwnBackground(cover, comic, true);
    useOwnPortrait(cover, heroId, true);
    updatePicture(cover);
}

Ref<Object> makeComicCover(const Comic& comic, Ref<Object> parent) {
    if (auto own = ownCover(comic); hasResource(own, ".xml")) return instantiate(loadTemplate(own), parent);
    auto cover = copyObject(*loadTemplate("Prefabs/UI/Comics/Cover"));
    dressComicCover(*cover, comic);
    return &World::current().adopt(*parent, std::move(cover));
}
