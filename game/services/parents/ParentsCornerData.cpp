// In the parents' corner: tells parents what is stored on this device, and lets them delete it.
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/content/SavedComics.h"
#include "game/kernel/IAnalytics.h"
#include "game/persistence/AllData.h"
#include "game/services/parents/ParentCornerLanding.h"
#include "game/services/parents/ParentsCornerSettings.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupCollection.h"

// Returns what the child has collected, such as "2 stories, 1 comic, 3 heroes and 140 words". Empty if there is nothing yet.
static std::string CollectedItems() {
    int comics = 0;
    for (auto& folder : SavedComics::GetAllComicFolders()) comics += SavedComics::GetNumComicsOfTitle(folder);
    auto& profile = UserSaveDataManager::Get()->ActiveProfile();
    auto& cards = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get()->ActiveData;
    int stories = int(profile.PlayedIssues.size()), words = int(profile.UnlockedSynonyms.size()), heroes = 0;
    for (auto& [hero, isUnlocked] : cards.HeroUnlockedStatus) heroes += isUnlocked;
    auto& met = cards.DictionaryProgressData;
    for (auto* seen : {&met.ActionCardsSeen, &met.AdverbCardsSeen, &met.NounCardsSeen, &met.AdjectiveCardsSeen}) words += int(seen->size());
    if (heroes == 1) heroes = 0;               // every player has the first hero from the start
    struct Kind { int count; const char *one, *many; };
    std::vector<std::string> parts;
    Kind kinds[] = {{stories, "story", "stories"}, {comics, "comic", "comics"}, {heroes, "hero", "heroes"}, {words, "word", "words"}};
    for (auto& kind : kinds)
        if (kind.count) parts.push_back(std::to_string(kind.count) + " " + (kind.count == 1 ? kind.one : kind.many));
    std::string text;
    for (std::size_t i = 0; i < parts.size(); ++i) text += (i == 0 ? "" : i + 1 == parts.size() ? " and " : ", ") + parts[i];
    return text;
}

ENUM(DeleteDataPopups, ConfirmDeleteDataPopup)

// Asks for confirmation before something is deleted for good. The player has to hold the button that confirms.
class FrontEndDeleteDataPopup : public UIPopupBase, public IPopupWithSingleAction {
public:
    void SetText(const std::string& text) { MainText_->text = text; }
    // Does nothing if there is no action to confirm.
    void OnClickConfirm() {
        if (OnPressOption01Action.hasListeners()) Answer(OnPressOption01Action);
    }
    void OnClickClose() { Hide(); }

private:
    Ref<Label> MainText_;
    DESCRIBED(FrontEndDeleteDataPopup);
};

class ParentsCornerData : public ParentsCornerSectionBase {
public:
    void OnActive() override {
        auto collected = CollectedItems();
        Summary->text = "What your child does stays on this device" + (collected.empty() ? "." : ": " + collected + ".")
            + " Nobody else can see it.";
    }

    void OnClickDelete() {
        auto popup = FindPopup<FrontEndDeleteDataPopup>(DeleteDataPopups::ConfirmDeleteDataPopup);
        if (!popup) return;
        auto collected = CollectedItems();
        bool getsLetters = !ParentsCornerSaveDataManager::Get()->Settings.EmailAddress.empty();
        popup->SetText((collected.empty() ? "" : "Your child has collected " + collected + ". ")
            + "Everything goes for good, and so does what you have chosen here. It can't be brought back."
            + (getsLetters ? " Our letters go on: a link in each stops them." : ""));
        popup->SetUpActions({this, [] {
            ReportEvent("GUC_DeleteData");
            AllData::Delete();
        }});
        popup->Show();
    }

private:
    Ref<Label> Summary;                        // tells what is stored
    DESCRIBED(ParentsCornerData);
};

DESCRIBE(FrontEndDeleteDataPopup, BASE(UIPopupBase), REQUIRED(MainText_), OPERATION(OnClickConfirm), OPERATION(OnClickClose))
DESCRIBE(ParentsCornerData, BASE(ParentsCornerSectionBase), REQUIRED(Summary), OPERATION(OnClickDelete))
