#include "game/frontend/extras/Credits.h"
#include "engine/core/Describe.h"
#include "engine/resources/Records.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "game/Localisation/LocalizationModule.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/VelmoText.h"
#include <algorithm>

DESCRIBE(Credit, MEMBER(Type), MEMBER(Data), MEMBER(Data2))
DESCRIBE(CreditsList, MEMBER(Lines))
DESCRIBE(CreditLineInstance, REQUIRED(Fade_))
DESCRIBE(CreditsRoll, MEMBER(Speed), MEMBER(FadeTime), MEMBER(Templates), MEMBER(OnEnd))
DESCRIBE(CreditsHandler, OPERATION(OnClickBack))
DESCRIBE(ParentsCornerCredits, OPERATION(OnClick))

// ---- a line of the credits

// Returns the translation of a text. Texts without a translation, such as people's names, stay as they are.
static std::string Translated(const Text& words, Ref<LocalizationModule> texts) {
    return texts && texts->ContainKey(words.str()) ? texts->GetLocalizationText(words.str()) : words.str();
}

void CreditLineInstance::Go(Ref<CreditsRoll> roll, const Credit& credit) {
    mRoll = roll;
    Fade_->alpha = 0;
    const Text* words[] = {&credit.Data, &credit.Data2};
    auto lines = object().findAllBelow<VelmoText>(Find::All);
    auto texts = roll->object().findAbove<LocalizationModule>();
    for (std::size_t i = 0; i < std::min(lines.size(), std::size(words)); ++i) lines[i]->SetText(Translated(*words[i], texts));
    if (credit.Type == CreditType::Image) object().findBelow<Image>(Find::All)->drawing = Drawing::load(credit.Data.str());
    transform().setPosition(Vector2{0, -transform().size().y});
}

float CreditLineInstance::Opacity() const {
    constexpr float longestFade = 10;
    float fade = std::max(std::clamp(mRoll->FadeTime, 0.f, longestFade) * mRoll->Speed, 1.f), own = transform().size().y;
    return std::clamp(std::min(mDistance - own, mRoll->Height() - mDistance) / fade, 0.f, 1.f);
}

void CreditLineInstance::Step(float seconds) {
    mDistance += seconds * mRoll->Speed;
    transform().setPosition(Vector2{0, mDistance - transform().size().y});
    Fade_->alpha = Opacity();
    if (!nextLine && mDistance >= transform().size().y) {
        nextLine = true;
        mRoll->SpawnNext();
    }
    if (mDistance < mRoll->Height()) return;
    object().destroy();
    mRoll->LineHasGone();
}

// ---- all lines of the credits

float CreditsRoll::Height() const { return transform().rectangle().size.y; }

void CreditsRoll::Started() {
    mList = sharedRecord<CreditsList>("Data/Credits/Lines");
    SpawnNext();
}

void CreditsRoll::SpawnNext() {
    if (!mList || mNext >= mList->Lines.size()) return;
    auto& credit = mList->Lines[mNext++];
    auto line = copyHidden(Templates.at(std::size_t(credit.Type)), &object())->get<CreditLineInstance>();
    line->Go(this, credit);
    line->object().setActive(true);
    ++mVisibleLines;
}

void CreditsRoll::LineHasGone() { if (--mVisibleLines == 0) OnEnd(); }

// ---- the scene with the credits

void CreditsHandler::Open() { VelmoSceneManager::Get()->LoadSceneAdditivelyAsync(VelmoSceneManager::Credits); }
void CreditsHandler::Started() { if (auto audio = GameAudio()) audio->PlayAllPieces(); }
void CreditsHandler::Destroyed() { if (auto audio = GameAudio()) audio->EndAllPieces(); }
void CreditsHandler::OnClickBack() {
    // The scene is unloaded without VelmoSceneManager, which doesn't exist if a developer opens this scene alone.
    scenes().unload(VelmoSceneManager::Credits);
    input().ignoreSecondTouch();               // a second touch would press the back button of the page below
}

void ParentsCornerCredits::OnClick() {
    ReportEvent("GUC_Credits");
    CreditsHandler::Open();
}
