// Asks whether to start an act of a story from the beginning, or to continue it.
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; }

// Action 1 starts a new story, action 2 continues the saved one.
class FrontEndIssueSelectedPopup : public UIPopupBase, public IPopupWithTwoActions {
public:
    void SetUp(const Series& series, int actIndex, const std::string& heroId, bool isActSaved);
    void OnClickNewStory() { Answer(OnPressOption01Action); }
    void OnClickContinue() { Answer(OnPressOption02Action); }
    void OnClickCover();                       // does what the button beside the cover does
    void OnClickClose() { Hide(); }

private:
    Ref<Label> IssueName_, HeroNameText_, StoryContent_;
    Ref<Object> NewStoryRoot_, ContinueStoryRoot_, ActTemplateRoot_;
    DESCRIBED(FrontEndIssueSelectedPopup);
};

// Shows the popup, and then starts or continues the act, as the player has answered.
void AskHowToPlay(const Guid& seriesId, int actIndex, const std::string& heroId);
// Shows the same popup for an act for which the player hasn't chosen a hero. The act is then played by the hero who has just joined, or
// else by the current hero. If they can't play this series, the series' own hero plays.
void AskHowToPlay(const Guid& seriesId, int actIndex);
