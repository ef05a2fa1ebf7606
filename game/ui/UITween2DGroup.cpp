#include "game/ui/UITween2DGroup.h"
#include "engine/core/Describe.h"
#include <algorithm>

DESCRIBE(UITweenGroupBase, OPERATION(PlayForward), OPERATION(PlayReverse), OPERATION(PlayForwardFromCurrent),
    OPERATION(PlayReverseFromCurrent), OPERATION(ResetToBegining), OPERATION(ResetToEnd), OPERATION(StopAllTweenAnimations))
DESCRIBE(UITween2DGroup, BASE(UITweenGroupBase), MEMBER(ScanChildren))
DESCRIBE(UITween2DGroupComplex, BASE(UITweenGroupBase), MEMBER(PreLoadMethod), MEMBER(TweenHolders), MEMBER(PlayOnEnable))

namespace {

void AddTweensOf(const Object& object, std::vector<Ref<IVelmoUITweenBase>>& all) {
    for (auto& component : object.components())
        if (auto* tween = dynamic_cast<IVelmoUITweenBase*>(component.get())) all.push_back(tween);
}

}

void UITweenGroupBase::Initialize() {
    if (!mTweenBases) mTweenBases = FindMembers();
}

void UITweenGroupBase::Each(void (IVelmoUITweenBase::*operation)()) {
    Initialize();
    for (auto& tween : Tweens(*mTweenBases)) if (tween) ((*tween).*operation)();
}

bool UITweenGroupBase::IsPlaying() const {
    return mTweenBases && std::any_of(mTweenBases->begin(), mTweenBases->end(), [](auto& tween) { return tween && tween->IsAnimating(); });
}

UITweenGroupBase::Tweens UITween2DGroup::FindMembers() const {
    if (ScanChildren) return object().findAllBelow<IVelmoUITweenBase>(Find::All);
    Tweens own;
    AddTweensOf(object(), own);
    return own;
}

UITweenGroupBase::Tweens UITween2DGroupComplex::FindMembers() const {
    if (PreLoadMethod == TweenPreLoadMethod::ScanChildObjects) return object().findAllBelow<IVelmoUITweenBase>(Find::All);
    Tweens all;
    if (PreLoadMethod == TweenPreLoadMethod::ScanSelfOnly) AddTweensOf(object(), all);
    else for (auto& holder : TweenHolders) AddTweensOf(*holder, all);
    return all;
}

void UITween2DGroupComplex::Enabled() {
    if (PlayOnEnable) PlayForward();
}
