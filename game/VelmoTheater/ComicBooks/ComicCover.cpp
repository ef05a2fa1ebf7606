#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"

namespace {

struct Act { const char* scene; const char* pose; };
constexpr Act acts[] = {{"Finisher", "Cheer"}, {"Use", "Use"}, {"Happy", "Jump"}, {"Kind", "Wave"}, {"Loud", "Shout"}, {"Amazing", "Proud"}};

std::string ownCover(const Comic& comic) {
    auto series = comic.GetSeriesResourceId().str(), hero = comic.HeroID.str();
    return "Prefabs/UI/ComicViewer/SeriesCovers/" + series + "/" + hero + "/ComicViwerCoverPrefab_" + series + "_" + std::to_string(comic.IssueNumber) + "_" + hero;
}

void say(Object& cover, const char* where, const std::string& words) { if (auto place = cover.find(where)) place->get<Label>()->text = words; }

}

std::string heroName(const std::string& heroId) {
    auto hero = QuenorWritersToolActorLibrary::GetActor(heroId);
    return hero && !hero->Name.empty() ? hero->Name.str() : heroId;
}

void dressComicCover(Object& cover, const Comic& comic) {
    auto settings = HeroSettingsManager::Get() ? HeroSettingsManager::Get()->GetHeroSettingsByID(comic.HeroID.str()) : nullptr;
    if (settings) cover.get<Image>()->colour = settings->UIColour;
    say(cover, "Title", heroName(comic.HeroID));
    say(cover, "Window/Name/Words", comic.SeriesTitle);
    say(cover, "Number/Words", std::to_string(comic.IssueNumber + 1));
    if (auto picture = cover.findBelow<CardPicture>(Find::All)) {
        auto& act = acts[std::hash<std::string>{}(comic.SeriesTitle.str()) % std::size(acts)];
        picture->figure = comic.HeroID.str();
        picture->scene = Drawing::load("Cards/Meanings/" + std::string(act.scene));
        picture->pose = act.pose;
    }
}

Ref<Object> makeComicCover(const Comic& comic, Ref<Object> parent) {
    if (auto own = ownCover(comic); hasResource(own, ".xml")) return instantiate(loadTemplate(own), parent);
    auto cover = copyObject(*loadTemplate("Prefabs/UI/Comics/Cover"));
    dressComicCover(*cover, comic);
    return &World::current().adopt(*parent, std::move(cover));
}
