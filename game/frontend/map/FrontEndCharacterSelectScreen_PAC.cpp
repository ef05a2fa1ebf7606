#include "game/frontend/map/FrontEndCharacterSelectScreen_PAC.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/frontend/map/FrontEndHeroButtons.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/StringExtensions.h"

DESCRIBE(FrontEndCharacterSelectScreen_PAC, BASE(HubScreen), REQUIRED(HeroText_), REQUIRED(About_), REQUIRED(HeroIcon_),
    REQUIRED(StartButton_), REQUIRED(PadLock_), OPERATION(OnClickStart))

using Lookups = FrontEndMapDataManager;

static auto Buttons(const Object& screen) { return screen.findAllBelow<FrontEndCharacterSelectButton_PAC>(Find::All); }

void FrontEndCharacterSelectScreen_PAC::Show() {
    HubScreen::Show();
    for (auto& button : Buttons(object()))
        button->Initialise(!Lookups::IsHeroUnlocked(button->HeroID), {this, &FrontEndCharacterSelectScreen_PAC::OnSelectCharacter});
    OnSelectCharacter(GlobalData::Get()->ActiveSelectedHero);
}

void FrontEndCharacterSelectScreen_PAC::OnSelectCharacter(QuenorHeroID hero) {
    mSelectedHero = hero;
    std::string id(nameOf(hero));
    bool hasJoined = Lookups::IsHeroUnlocked(hero), canJoin = Lookups::CanJoinNow(hero);
    auto record = std::dynamic_pointer_cast<const Hero>(QuenorWritersToolActorLibrary::GetActor(QuenorWritersToolTag::Hero, id));
    HeroText_->text = StringExtensions::ToUpper(id);
    About_->text = hasJoined && record        ? record->Description.str()
        : canJoin                             ? "Wants to join you right now!"
        : hero == QuenorHeroID::kestro        ? "Hasn't joined yet. Help somebody on the map, and he comes!"
        : Lookups::ComesWithMasterminds(hero) ? "Hasn't joined yet. Defeat masterminds, and new heroes come!"
                                              : "Hasn't joined yet. There is a story in Halcyre Tower!";
    HeroIcon_->object().setActive(false);      // switched off and on again, to restart the animation with which the hero appears
    HeroIcon_->figure = id;
    HeroIcon_->colour = hasJoined || canJoin ? Colour() : Colour::of("#9a8fc0");
    HeroIcon_->object().setActive(true);
    PadLock_->setActive(!hasJoined && !canJoin);
    StartButton_->isInteractable = hasJoined || canJoin;
    for (auto& button : Buttons(object())) button->OnHeroSelect(button->HeroID == hero);
}

void FrontEndCharacterSelectScreen_PAC::OnClickStart() {
    ShowPage(FrontEndUIViewScreens::MapScreen);
    if (auto map = Map()) map->ChooseHero(mSelectedHero);
}

Ref<Object> FrontEndCharacterSelectScreen_PAC::HintTarget() const {
    return StartButton_->isInteractable ? Ref<Object>(&StartButton_->object()) : HubScreen::HintTarget();
}
