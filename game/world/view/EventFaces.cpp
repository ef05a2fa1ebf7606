#include "game/world/view/EventFaces.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/kernel/Manager.h"

std::string SignName(EventClass kind, MissionEventType type) {
    return type == MissionEventType::StoryBeat ? "Story" : type == MissionEventType::AlterEgo ? "AlterEgo" : std::string(nameOf(kind));
}

Ref<Object> SpecialEventFace(MissionEventType type) {
    std::string character;
    if (type == MissionEventType::StoryBeat) {
        auto story = manager<IMissions>();
        auto series = story ? story->ActiveSeries() : nullptr;
        auto* cast = series ? series->Actors.find(story->ActiveHeroId()) : nullptr; // in some stories, heroes have their own villain
        if (series) character = cast ? cast->mastermind : series->SelectedMastermind;
    } else if (type == MissionEventType::AlterEgo) {
        auto hero = QuenorWritersToolActorLibrary::GetActor(QuenorWritersToolTag::Hero, HeroSettingsManager::Get()->GetActiveHeroID());
        auto others = hero ? hero->GetRelatedActors(QuenorWritersToolTag::AlterEgo) : List<Text>();
        if (!others.empty()) character = others.front();
    }
    auto path = "Prefabs/UI/PickACard/Icons/HeroIcons/" + character;
    return !character.empty() && hasResource(path, ".xml") ? loadTemplate(path) : nullptr;
}

void ShowFace(Ref<Object> face, Ref<Object> frame, float size) {
    auto copy = instantiate(face, frame);
    float scale = size / copy->transform.size().x;
    copy->transform.setScale({scale, scale, 1});
    copy->transform.setPosition(Vector2{});
}
