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
DESCRIBE(NPCAnimationSetter, MEMBER(AnimationTrigger_), MEMBER(AnimatorSubStateId_), MEMBER(IsUsingGameResAnimator_))
DESCRIBE(PaperRustle)

void ActivateRandomObjectOnEnable::Enabled() {
    for (auto& each : ObjectToToggle_) if (each) each->setActive(false);
    auto chosen = RandomItem(ObjectToToggle_);
    if (!chosen) return;
    auto& decks = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection;
    auto deck = SuccessText_ ? decks.GetNoneFTUHeroDeck(GlobalData::Get()->ActiveSelectedHero) : nullptr;
    auto line = deck ? FreshItem(deck->VictoryText) : Text();
    auto label = chosen->findBelow<Label>(Find::All);
    if (label && !line.empty()) label->text = line;
    chosen->setActive(true);
}

void NPCAnimationSetter::SetAnimation(const std::string& trigger, int subStateId) {
    auto animator = CharacterAnimator();
    if (!animator) return;
    animator->setTrigger("Trigger_Exit_Generic");
    animator->setTrigger(trigger);
    animator->setInt("SubStateId", subStateId);
}

void NPCAnimationSetter::Enabled() {
    if (!IsUsingGameResAnimator_) return SetAnimation(AnimationTrigger_, AnimatorSubStateId_);
    if (auto animator = CharacterAnimator()) animator->setBool("Thief_Idle", true);
}

void NPCAnimationSetter::Run(bool isRunning) {
    auto animator = CharacterAnimator();
    if (animator && IsUsingGameResAnimator_) animator->setBool("Thief_Run", isRunning);
}

void PaperRustle::Created() { House::OnFold.add(this, &PaperRustle::Rustle); }
void PaperRustle::Rustle() {
    auto sound = object().get<Sound>();
    if (sound && !sound->isPlaying()) PlayTake(*sound);
}
