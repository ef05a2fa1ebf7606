#include "game/minigames/words/WordGameLevelCompletePopUp.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/kernel/VelmoUtils.h"
#include "game/minigames/MeaningPicture.h"
#include "game/nas/ui/WordKindColour.h"

DESCRIBE(WordGameLevelCompletePopUp, BASE(UIPopupBase), REQUIRED(LevelCompleteText_),
    REQUIRED(UnlockedWord_), REQUIRED(UnlockedWordParent_), REQUIRED(Hero_))

void WordGameLevelCompletePopUp::Show() {
    auto saves = UserSaveDataManager::Get();
    auto series = saves->ActiveUserSeriesData();
    auto act = saves->ActiveUserActData();
    if (!series || !act || act->WordsWon.empty()) return;
    LevelCompleteText_->text = "LEVEL " + std::to_string(series->ActiveAct + 1) + " COMPLETED";
    ShowUnlockedWords(act->WordsWon);
    UIPopupBase::Show();
}

void WordGameLevelCompletePopUp::ShowUnlockedWords(const List<Text>& unlockedWords) {
    constexpr std::size_t maxWords = 12;       // only the latest words are shown
    ClearChildObjectsImmidiate(*UnlockedWordParent_);
    ShowHero(*Hero_);
    for (auto i = unlockedWords.size() > maxWords ? unlockedWords.size() - maxWords : 0; i < unlockedWords.size(); ++i) {
        auto line = instantiate(UnlockedWord_, UnlockedWordParent_);
        line->findBelow<Label>(Find::All)->text = LowerFirstLetter(unlockedWords[i]);
        auto core = GetCoreWord(unlockedWords[i].str());
        if (!core) continue;
        line->get<Tarnwick::NAS::WordKindColour>()->SetKindAndDrawing(core->Type);
        ActOut(*Hero_, *core);
    }
}
