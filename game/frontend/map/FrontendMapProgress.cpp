#include "game/frontend/map/FrontendMapProgress.h"
#include "engine/core/Describe.h"
#include "engine/screen/Slider.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/ui/UITween2DGroup.h"

DESCRIBE(FrontEndRunIcon, MEMBER(LockedIconRoot_), MEMBER(UnlockedIconRoot_), MEMBER(NewIconRoot_), MEMBER(IconAnimation_),
    OPERATION(OnClickSelect))
DESCRIBE(FrontendMapProgress, MEMBER(RunIcons), MEMBER(ProgressSlider_), MEMBER(Mastermind_))

void FrontEndRunIcon::SetprogressIcon(int, bool isLocked) { UnlockedIconRoot_->setActive(!isLocked); }

void FrontEndRunIcon::SetFinishedIcon(Ref<Object> newIcon, bool isNewUnlock) {
    ShowPicture(NewIconRoot_, newIcon);
    NewIconRoot_->setActive(true);
    if (isNewUnlock && IconAnimation_) IconAnimation_->PlayForward();
}

void FrontendMapProgress::InitialiseRunProgressBar(int currentProgress) {
    using namespace Tarnwick::NASPickACard::Controller;
    ProgressSlider_->setValue(float(currentProgress + 1));
    if (Mastermind_)
        ShowPicture(Mastermind_,
            FrontEndMapDataManager::GetMastermindFace(Tarnwick::NASPickACard::GamePlay::VARORARunManager::Get()->NextMastermind()));
    auto& finished = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get()->ActiveData.GeneralRunFinished;
    for (int i = 0; i < int(RunIcons.size()); ++i) {
        auto& icon = RunIcons[std::size_t(i)];
        icon->SetprogressIcon(currentProgress, i >= currentProgress);
        if (i >= int(finished.size())) continue;
        auto run = PickACardDesignerDataManager::Get()->RunCollection.GetRun(
            Tarnwick::NASPickACard::Model::RunType::General, finished[std::size_t(i)]);
        if (auto face = run ? FrontEndMapDataManager::GetRunFace(*run) : nullptr) icon->SetFinishedIcon(face, true);
    }
}
