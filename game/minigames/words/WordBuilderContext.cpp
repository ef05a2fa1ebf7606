#include "game/minigames/words/WordBuilderContext.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/LoadingScreen.h"

DESCRIBE(WordBuilderContext, BASE(ViewContext))

Routine WordBuilderContext::OnEnterContextIEnu() {
    auto heroes = HeroSettingsManager::Get();
    auto cover = LoadingScreen::Get();
    if (cover && heroes->GetActiveHero()) cover->ShowHeroSpecificScreen(heroes->GetActiveHeroID());
    co_await ViewContext::OnEnterContextIEnu();
    if (auto audio = GameAudio()) audio->PlayDictionaryMusic();
    if (cover) cover->Hide();
}
