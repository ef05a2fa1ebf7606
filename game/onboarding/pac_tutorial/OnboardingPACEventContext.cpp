// The mode in which a new player starts: a card run with a single encounter, which includes a tutorial.
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/World/PACRunContext.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include <stdexcept>

using namespace Tarnwick::NASPickACard;
using GamePlay::PACRunContext;
using GamePlay::VARORARunManager;

class OnboardingPACEventContext : public Tarnwick::NASPickACard::GamePlay::PACRunContext {
public:
    static constexpr auto RunId = "OnBoarding_PAC_01";

    Routine OnEnterContextIEnu() override {
        SetUpRun();
        co_await PACRunContext::OnEnterContextIEnu();
    }

    // Shows the comic after the run, unless the player leaves before the run's end.
    Routine OnExitContextIEnu(EnumName nextContext) override {
        auto runs = VARORARunManager::Get();
        if (runs->IsCompleted()) {
            // The loading page has to appear in the same frame in which the comic disappears. Otherwise, players would first see the bare
            // street.
            auto showLoadingPage = [] { if (auto page = LoadingScreen::Get()) page->Show(LOADING_SCREEN_TYPE::DEFAULT); };
            runs->LoadOutro({this, showLoadingPage});
            auto isOver = [runs] { return runs->FinishedIntroOutro; };
            co_await until(isOver);
        }
        co_await PACRunContext::OnExitContextIEnu(nextContext);
        if (auto audio = GameAudio()) audio->PlayNewsLetterMusic();
    }
    EnumName GetContextId() const override { return GameContextId::OnboardingPACEvent; }

private:
    void SetUpRun() {
        constexpr auto hero = QuenorHeroID::tovira;
        auto data = Controller::PickACardDesignerDataManager::Get();
        auto deck = data->HeroDecksCollection.GetFTUDeck(hero);
        auto run = data->RunCollection.GetRun(Model::RunType::General, RunId);
        if (!run) throw std::runtime_error("The tutorial run can't start: NASPickACardRunCollection.xml has no run " + std::string(RunId));
        if (!deck) throw std::runtime_error("The tutorial run can't start: HeroDecksCollection.xml has no tutorial deck for tovira");
        VARORARunManager::Get()->SetUpOnBordingRun(Model::RunType::General, RunId, hero, deck->UniqueDeckId);
    }
    void StartMusic() override { GameAudio()->PlayOnboardingMusic(); }
    DESCRIBED(OnboardingPACEventContext);
};

DESCRIBE(OnboardingPACEventContext, BASE(PACRunContext))
