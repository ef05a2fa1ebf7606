// Plays several tweens together: those on its own object, on all of its descendants, or on a list of objects. All of them are started in
// the same frame, but each waits for its own delay. The group searches for its tweens only once: when it is created, or first used.
#pragma once
#include "game/ui/VelmoUITweenBase.h"
#include <optional>

class UITweenGroupBase : public Component {
public:
    void PlayForward() { Each(&IVelmoUITweenBase::AnimateForwardWithInspectorValues); }
    void PlayReverse() { Each(&IVelmoUITweenBase::AnimateReverseWithInspectorValues); }
    void PlayForwardFromCurrent() { Each(&IVelmoUITweenBase::AnimateForwardFromCurrentValue); }
    void PlayReverseFromCurrent() { Each(&IVelmoUITweenBase::AnimateReverseFromCurrentValue); }
    void ResetToBegining() { Each(&IVelmoUITweenBase::ResetToBegining); }
    void ResetToEnd() { Each(&IVelmoUITweenBase::ResetToEnd); }
    void StopAllTweenAnimations() { Each(&IVelmoUITweenBase::StopAllAnimations); }
    bool IsPlaying() const;                                            // true while one of the tweens animates
    void Initialize();

protected:
    using Tweens = std::vector<Ref<IVelmoUITweenBase>>;
    void Created() override { Initialize(); }
    virtual Tweens FindMembers() const = 0;

private:
    void Each(void (IVelmoUITweenBase::*operation)());

    std::optional<Tweens> mTweenBases;
    DESCRIBED(UITweenGroupBase);
};

class UITween2DGroup : public UITweenGroupBase {
    Tweens FindMembers() const override;
    bool ScanChildren = false;
    DESCRIBED(UITween2DGroup);
};

ENUM(TweenPreLoadMethod, ScanSelfOnly, ScanChildObjects, ScanGivenObjects)

class UITween2DGroupComplex : public UITweenGroupBase {
    void Enabled() override;
    Tweens FindMembers() const override;
    TweenPreLoadMethod PreLoadMethod = TweenPreLoadMethod::ScanSelfOnly;
    List<Ref<Object>> TweenHolders;                                    // objects whose tweens are played if ScanGivenObjects is chosen
    bool PlayOnEnable = false;
    DESCRIBED(UITween2DGroupComplex);
};
