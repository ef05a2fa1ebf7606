#include "game/world/ambience/WorldComponents.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "engine/space/House.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/ListExtensions.h"

DESCRIBE(ActivateRandomObjectOnEnable, MEMBER(ObjectToToggle_), MEMBER(SuccessText_))
DESCRIBE(DestroyEmpty)
DESCRIBE(PaperRustle)

void ActivateRandomObjectOnEnable::Enabled() {
    for (auto& each : ObjectToToggle_) if (each) each->setActive(false);
    auto chosen = RandomItem(ObjectToToggle_);
    if (!chosen) return;
    auto data = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get();
    auto choice = GlobalData::Get();
    auto deck = SuccessText_ && data && choice ? data->HeroDecksCollection.GetNoneFTUHeroDeck(choice->ActiveSelectedHero) : nullptr;
    auto line = deck ? FreshItem(deck->VictoryText, &Text::str) : Text();
    auto label = chosen->findBelow<Label>(Find::All);
    if (label && !line.empty()) label->text = line;
    chosen->setActive(true);
}

void PaperRustle::Created() { House::OnFold.add(this, &PaperRustle::Rustle); }
void PaperRustle::Rustle() {
    auto sound = object().get<Sound>();
    if (sound && !sound->isPlaying()) PlayTake(*sound);
}
