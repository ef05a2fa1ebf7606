#include "game/NAS_PickACard/View/Decks/HeroDeckTabs.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/StringExtensions.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(HeroDeckTab, MEMBER(NewLabel), MEMBER(IsDictionary), MEMBER(TabType_), OPERATION(OnClickButton))
DESCRIBE(HeroDeckTabHandler, MEMBER(AvailableTabs), REQUIRED(NewLabelsRoot))
DESCRIBE(HeroDeckDictionaryKeyItem, MEMBER(Key_), OPERATION(OnClickButton))
DESCRIBE(HeroDeckDictionaryKey, MEMBER(KeyParent_))

void HeroDeckTab::CheckNewLabelState() {
    auto& dictionary = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get()->ActiveData.DictionaryProgressData;
    auto deck = Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection.GetNoneFTUHeroDeck(
        GlobalData::Get()->ActiveSelectedHero);
    NewLabel->setActive(IsDictionary ? dictionary.CheckIfCardAnyNewCardInCardCollection(TabType_)
                                     : dictionary.CheckIfCardAnyNewCardInCardCollectionByHero(TabType_, deck));
}

void HeroDeckTab::ChangeNewLabelParent(Ref<Object> parent) {
    if (NewLabel->parent() != parent) NewLabel->setParent(parent, Object::Keep::World);
}

void HeroDeckTabHandler::SetUp(ActionOf<HesoDecksScreenTab> action) {
    CleanUp();
    for (auto& tab : AvailableTabs) {
        tab->OnUserClickAction.add(action);
        tab->CheckNewLabelState();
        tab->ChangeNewLabelParent(NewLabelsRoot);
    }
}

void HeroDeckTabHandler::ForceCheckNewLabelState(HesoDecksScreenTab selectedTab) {
    for (auto& tab : AvailableTabs) if (tab->GetTabType() == selectedTab) return tab->CheckNewLabelState();
}

void HeroDeckDictionaryKeyItem::SetKeyItem(const std::string& key) { Key_->text = key; }

void HeroDeckDictionaryKeyItem::OnClickButton() {
    ActionOnClickButton(Key_->text);
    PlayFX(GameSFX::SFX::SFX_UI_WordCardSelect);
}

void HeroDeckDictionaryKey::SpawnDictionary(ActionOf<std::string> snapTo, const std::vector<Ref<VARORACard>>& cardsOnScreen) {
    std::string initials;
    for (auto& card : cardsOnScreen) initials += StringExtensions::ToUpper(card->CardRunTimeData->CardName()).substr(0, 1);
    for (std::size_t i = 0; i < LetterAlphaBectical.size(); ++i) {
        auto key = KeyParent_->child(i).get<HeroDeckDictionaryKeyItem>();
        bool isUsed = initials.find(LetterAlphaBectical[i]) != initials.npos;
        key->SetKeyItem(std::string(1, LetterAlphaBectical[i]));
        key->ActionOnClickButton = isUsed ? snapTo : ActionOf<std::string>();
        key->object().get<Button>()->isInteractable = isUsed;
    }
}

}
