#include "game/world/collectables/CollectableManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/DateTimeManager.h"
#include "game/kernel/IAchievements.h"
#include "game/kernel/IAnalytics.h"
#include "game/world/view/VelmoTraversalScreen.h"
#include <algorithm>

DESCRIBE(CollectableSpawnLocation)
DESCRIBE(CollectablesLocation)
DESCRIBE(CollectableObject, MEMBER(ComicCoverImage_))
DESCRIBE(CollectableManager, MEMBER(StartHour_), MEMBER(EndHour_))

using Data = CollectableDataManager;

void CollectablesLocation::Created() {
    if (auto covers = CollectableManager::Get()) covers->CollectSpawnLocations(object().findAllBelow<CollectableSpawnLocation>());
}

void CollectableObject::SetUpCollectable(const std::string& id) {
    mId = id;
    auto cover = ComicCoverImage_ && hasResource("Collectables/ComicBookCovers/" + id, ".xml")
        ? loadTemplate("Collectables/ComicBookCovers/" + id)
        : nullptr;
    if (cover) instantiate(cover, ComicCoverImage_);
}

void CollectableObject::ZoneEntered(Collider& other) {
    if (other.object().tag != "Player") return;
    object().setActive(false);
    CollectableManager::Get()->PickUpCollectable(mId);
    PlayFX(GameSFX::SFX::COLLECTABLE_COLLECTED);
}

void CollectableManager::InitialiseCollectables() {
    Data::LoadCollectableGroupsFromScriptables();
    Data::LoadCollectablesFromScriptables();
    Text today = DateTimeManager::GetDayOfWeek();
    mSpawnableCollectables.clear();
    for (auto& group : Data::GetAllCollectableGroups()) {
        if (group->GroupType != CollectableGroupType::HeroUnlockCollection || !std::ranges::count(group->SpawnDays, today)) continue;
        for (auto& id : group->Collectables) if (auto cover = Data::GetCollectableByID(id)) mSpawnableCollectables.push_back(cover);
    }
    HasInitialised = true;
}

bool CollectableManager::IsSpawnTime() const {
    auto today = DateTimeManager::Midnight();
    return DateTimeManager::IsTimeBetween(today + std::chrono::hours(StartHour_), today + std::chrono::hours(EndHour_));
}

void CollectableManager::SpawnCollectables() {
    if (!IsSpawnTime()) return;
    if (mSpawnableCollectables.empty()) return Data::ClearActiveCollectables();
    if (!Data::ShouldSpawnExistingDay()) SpawnNewDay();
    else for (auto& id : Data::GetActiveCollectables())
        if (std::ranges::any_of(mSpawnableCollectables, [&](auto& cover) { return cover->ID == id; })) SpawnCollectable(id);
    UpdateSlider();
}

// Chooses today's pieces at random from the missing pieces of the covers in mSpawnableCollectables. A piece without a free location counts
// as one of today's pieces, too, although the player can't find it during this walk.
void CollectableManager::SpawnNewDay() {
    std::vector<std::string> pool;
    for (auto& cover : mSpawnableCollectables)
        for (int i = Data::GetCollectableCurrentProgress(cover->ID); i < Data::TOTAL_COMIC_SECTIONS; ++i) pool.push_back(cover->ID);
    List<Text> chosenCovers;
    for (int i = 0; i < TOTAL_SPAWN_PER_DAY && !pool.empty(); ++i) {
        auto at = pool.begin() + host().chance.between(0, int(pool.size()));
        SpawnCollectable(*at);
        chosenCovers.push_back(*at);
        pool.erase(at);
    }
    Data::SetActiveCollectables(std::move(chosenCovers));
}

void CollectableManager::SpawnCollectable(const std::string& id) {
    std::erase_if(mSpawnLocations, [](auto& place) { return !place; }); // removes the locations that were destroyed together with their map
    if (mSpawnLocations.empty()) return;
    auto place = mSpawnLocations.begin() + host().chance.between(0, int(mSpawnLocations.size()));
    auto token = instantiate(loadTemplate("Collectables/CollectableTokens/ComicBookCoverToken"), Ref<Object>(&(*place)->object()));
    token->get<CollectableObject>()->SetUpCollectable(id);
    mSpawnLocations.erase(place);
}

void CollectableManager::PickUpCollectable(const std::string& id) {
    auto piece = Data::GetRandomCollectablePieceToAward(id);
    if (piece) ReportProgress(AchievementIDS::COLLECTED_TOKEN_5);
    if (piece && Data::GetCollectableCurrentProgress(id) == Data::TOTAL_COMIC_SECTIONS) {
        Data::SetCollectableIsNew(id, true);
        ReportEvent("SandBox_Comics_Unlocked", {{"ComicUnlocked_Param", id}});
    } else {
        Data::SaveCollectionData();
    }
    UpdateSlider();
}

void CollectableManager::UpdateSlider() const {
    auto screen = VelmoTraversalScreen::Current();
    if (screen && screen->HeroActionUnlockSlider())
        screen->HeroActionUnlockSlider()->SetComicCoverAmount(int(Data::GetActiveCollectables().size()));
}
