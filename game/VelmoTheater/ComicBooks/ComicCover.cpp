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

struct Act { const char* scene; const char* pose; };
constexpr Act acts[] = {
    {"Finisher", "Cheer"}, {"Use", "Use"}, {"Happy", "Jump"}, {"Kind", "Wave"}, {"Loud", "Shout"}, {"Amazing", "Proud"}};

std::string ownCover(const Comic& comic) {
    auto series = comic.GetSeriesResourceId().str(), hero = comic.HeroID.str();
    return "Prefabs/UI/ComicViewer/SeriesCovers/" + series + "/" + hero + "/ComicViwerCoverPrefab_" + series + "_"
        + std::to_string(comic.IssueNumber) + "_" + hero;
}

void say(Object& cover, const char* where, const std::string& words) {
    if (auto place = cover.find(where)) place->get<Label>()->text = words;
}

std::shared_ptr<const SeriesPictures> picturesOf(const Comic& comic) {
    auto path = "Data/Stories/" + comic.GetSeriesResourceId().str();
    return hasResource(path, ".xml") ? sharedRecord<SeriesPictures>(path) : nullptr;
}

CoverPicture anyPicture(const Text& title) {   // always the same for the same title
    auto& act = acts[std::hash<std::string>{}(title.str()) % std::size(acts)];
    CoverPicture picture;
    picture.Scene = "Cards/Meanings/" + std::string(act.scene);
    picture.Pose = act.pose;
    return picture;
}

// The words of what has its own picture keep its room.
void preferOwnSigns(Object& cover, const std::string& series, int issue) {
    using Pictures = SpriteResourceContainer;
    const std::tuple<const char*, const char*, Pictures::Sprite (*)(const std::string&, int)> signs[] = {
        {"Title", "Window/Name", Pictures::GetTitleForIssue}, {"Badge", "Number", Pictures::GetBadgeForIssue},
        {"Featuring", "Featuring", Pictures::GetFeaturingForIssue}};
    for (auto& [name, where, load] : signs) {
        auto place = cover.find(where);
        if (!place || !hasResource(series + "/" + name + std::to_string(issue), ".drawing")) continue;
        auto image = place->get<Image>();
        image->drawing = load(series, issue);
        image->colour = Colour();
        if (auto words = place->findBelow<Label>(Find::All)) words->colour = Colour::of("clear");
        place->setActive(true);
    }
}

// "TheCometCake/Background0": a publisher's own pictures of a story, or of one of its parts, take the place of the drawn ones.
void preferOwn(Object& cover, const Comic& comic, bool isWholeSeries) {
    auto series = comic.GetSeriesResourceId().str();
    if (!isWholeSeries) preferOwnSigns(cover, series, comic.IssueNumber);
    auto picture = cover.findBelow<CardPicture>(Find::All);
    if (!picture || !hasResource(series + (isWholeSeries ? "/SeriesBg" : "/Background" + std::to_string(comic.IssueNumber)), ".drawing"))
        return;
    picture->scene = isWholeSeries ? SpriteResourceContainer::GetBackgroundForSeries(series)
                                   : SpriteResourceContainer::GetBackgroundForIssue(series, comic.IssueNumber);
    picture->figure.clear();
    picture->thing = nullptr;
}

// "Heroes/tovira/tovira1" to 4: a publisher's own portraits of a hero. The whole story has the first one, its books any of them.
void preferOwnHero(Object& cover, const std::string& hero, bool isWholeSeries) {
    auto picture = cover.findBelow<CardPicture>(Find::All);
    if (!picture || !hasResource("Heroes/" + hero + "/" + hero + "1", ".drawing")) return;
    picture->figure.clear();
    picture->thing = isWholeSeries ? SpriteResourceContainer::GetHeroSprite(hero, 1) : SpriteResourceContainer::GetRandomHeroSprite(hero);
}

}

void dressCover(Object& cover, const std::string& heroId, const CoverPicture& shown, const Text& title) {
    auto settings = HeroSettingsManager::Get() ? HeroSettingsManager::Get()->GetHeroSettingsByID(heroId) : nullptr;
    if (settings) cover.get<Image>()->colour = settings->UIColour;
    say(cover, "Title", heroName(heroId));
    say(cover, "Window/Name/Words", title);
    auto picture = cover.findBelow<CardPicture>(Find::All);
    if (!picture) return;
    picture->figure = heroId;
    picture->scene = Drawing::load(shown.Scene);
    picture->thing = shown.Thing.empty() ? nullptr : Drawing::load(shown.Thing);
    picture->pose = shown.Pose;
    picture->face = shown.Face;
    // Beside the thing, never behind it: it is what tells the stories of one hero apart, and the title lies below both.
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
    auto picture = hasOwn ? pictures->Issues[std::size_t(comic.IssueNumber)] : anyPicture(comic.SeriesTitle);
    dressCover(cover, comic.HeroID.str(), picture, picture.Title.empty() ? comic.SeriesTitle : picture.Title);
    say(cover, "Number/Words", std::to_string(comic.IssueNumber + 1));
    preferOwn(cover, comic, false);
    preferOwnHero(cover, comic.HeroID.str(), false);
}

void dressSeriesCover(Object& cover, const Text& seriesTitle, const std::string& heroId) {
    Comic comic;
    comic.SeriesTitle = seriesTitle;
    auto pictures = picturesOf(comic);
    dressCover(cover, heroId, pictures ? pictures->Series : anyPicture(seriesTitle), seriesTitle);
    if (auto number = cover.find("Number")) number->setActive(false);
    preferOwn(cover, comic, true);
    preferOwnHero(cover, heroId, true);
}

Ref<Object> makeComicCover(const Comic& comic, Ref<Object> parent) {
    if (auto own = ownCover(comic); hasResource(own, ".xml")) return instantiate(loadTemplate(own), parent);
    auto cover = copyObject(*loadTemplate("Prefabs/UI/Comics/Cover"));
    dressComicCover(*cover, comic);
    return &World::current().adopt(*parent, std::move(cover));
}
