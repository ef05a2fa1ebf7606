// The screens of one part of a view: by id, which one is current, and which two were current last.
#pragma once
#include "game/kernel/MaxStack.h"
#include "game/ui/TemplateSlot.h"
#include "game/ui/UIScreenBase.h"

// A screen with a template of its own.
class UIScreenSlot : public TemplateSlot {
public:
    void LoadScreenOnRuntime() { Fill(ScreenPrefab_, "in ScreenPrefab"); }
    void TryHideScreenOnAwake() { ShowContent(!HideScreenOnAwake_); }

private:
    Ref<Object> ScreenPrefab_;
    bool HideScreenOnAwake_ = false;
    DESCRIBED(UIScreenSlot);
};

class UIScreenCollection {
public:
    // Fills the slots of the view, hides all its screens and constructs them. Two screens of one id leave the collection empty.
    UIScreenCollection(UIViewBase& view, EnumName defaultScreen);

    void SetCurrentActive(EnumName newActive);             // shows and hides nothing
    Ref<UIScreenBase> GetCurrentActive() const { return GetScreen(mCurrentActiveId); }
    Ref<UIScreenBase> GetScreen(const EnumName& id) const; // or none
    Ref<UIScreenBase> Find(const EnumName& id) const;      // the same, for who expects it: the log tells when there is none
    const MaxStack<EnumName>& ActiveScreenHistory() const { return mActiveScreenHistory; }

private:
    void Gather(UIViewBase& view);

    Ref<UIViewBase> mView;
    MaxStack<EnumName> mActiveScreenHistory{2};
    Map<EnumName, Ref<UIScreenBase>> mScreensCollection;
    EnumName mCurrentActiveId;
};
