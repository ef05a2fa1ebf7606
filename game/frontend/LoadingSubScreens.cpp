#include "game/frontend/LoadingSubScreens.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/World.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include <algorithm>

DESCRIBE(LoadingSubScreenGeneric)
DESCRIBE(LoadingSubScreenInitialLoading, MEMBER(TextField_))
DESCRIBE(LoadingBar, MEMBER(InnerLoadingImage_))
DESCRIBE(LoadingPageHero, MEMBER(Others_))
DESCRIBE(LoadingTipsAndHintsHandler, MEMBER(TipsHeader_), MEMBER(TipsBody_))

void LoadingSubScreenGeneric::Hide() {
    object().setActive(false);
    object().destroy();
}

void LoadingSubScreenInitialLoading::Show() {
    if (auto cover = LoadingScreen::Get()) cover->OnUpdateText = {this, &LoadingSubScreenInitialLoading::OnUpdateText};
    object().setActive(true);
}

void LoadingSubScreenInitialLoading::Hide() {
    auto cover = LoadingScreen::Get();
    if (cover && cover->OnUpdateText.owner() == this) cover->OnUpdateText = {};
    object().setActive(false);
    object().destroy();
}

void LoadingSubScreenInitialLoading::OnUpdateText(std::string message) { if (TextField_) TextField_->text = message; }

void LoadingBar::Enabled() { if (auto cover = LoadingScreen::Get()) cover->OnUpdatProgress = {this, &LoadingBar::Follow}; }

void LoadingBar::Follow(float progress) {
    mHasReport = true;
    UpdateLoadingBarProgress(std::max(InnerLoadingImage_->fill, progress));    // the bar doesn't move back to a lower reported value
}

void LoadingBar::Step(float seconds) {
    constexpr float almostFull = 0.95f;
    constexpr float minimumSeconds = LoadingScreen::DONT_WAIT_IF_LOADING_IS_MORE_THAN;
    if (!mHasReport) UpdateLoadingBarProgress(std::min(InnerLoadingImage_->fill + seconds / minimumSeconds, almostFull));
}

void LoadingBar::UpdateLoadingBarProgress(float progress) { InnerLoadingImage_->fill = std::clamp(progress, 0.f, 1.f); }

// Chooses the pose by the frame number, so that this choice doesn't change the next results of host().chance.
void LoadingPageHero::Enabled() {
    auto figure = object().findBelow<Puppet>(Find::All);
    auto variant = std::size_t(world().frame()) % (Others_.size() + 1);
    if (!figure || variant == 0) return;
    auto& words = Others_[variant - 1];
    auto space = words.find(' ');
    figure->setPose(words.substr(0, space));
    figure->setFace(words.substr(space + 1));
}

namespace {

using namespace Tarnwick::NASPickACard;

Model::LoadingScreenTip HeroFact(const Controller::PickACardDesignerDataManager& data) {
    auto save = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    auto deck = data.HeroDecksCollection.GetNoneFTUHeroDeck(save->CurrentHero());
    return deck ? deck->GetRandomFact() : data.LoadingTipsCollection.GetRandomTip();
}

}

void LoadingTipsAndHintsHandler::Enabled() {
    auto data = Controller::PickACardDesignerDataManager::Get();
    if (!data) return;
    bool isAboutHero = host().chance.between(0, 2) == 0;
    auto tip = isAboutHero ? HeroFact(*data) : data->LoadingTipsCollection.GetRandomTip();
    if (tip.Body.empty() || tip.Body == "no data") return;
    TipsHeader_->text = tip.Header.str();
    TipsBody_->text = tip.Body.str();
}
