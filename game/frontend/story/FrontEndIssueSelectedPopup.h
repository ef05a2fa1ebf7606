// Begin an act anew, or go on where it was left? Each answer is given once.
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; }

class FrontEndIssueSelectedPopup : public UIPopupBase, public IPopupWithTwoActions {       // 1 a new story, 2 go on
public:
    EnumName GetPopupId() const override { return FrontEndUIViewPopups::FrontEndIssueSelectedPopup; }
    void SetUp(const Series& series, int actIndex, const std::string& heroId, bool isActSaved);
    void OnClickNewStory() { Answer(OnPressOption01Action); }
    void OnClickContinue() { Answer(OnPressOption02Action); }
    void OnClickClose() { Hide(); }

private:
    void Answer(const Event<>& chosen);

    Ref<Label> IssueName_, HeroNameText_, StoryContent_;
    Ref<Object> NewStoryRoot_, ContinueStoryRoot_, ActTemplateRoot_;
    DESCRIBED(FrontEndIssueSelectedPopup);
};

void AskHowToPlay(const Guid& seriesId, int actIndex, const std::string& heroId);         // and begins the story as the player says
void AskHowToPlay(const Guid& seriesId, int actIndex);         // with whoever plays, or the story's own hero where they can't
