// The screens of one part of a view. They can be found by their id. The collection also stores which screen is shown, and which one was
// shown before.
#pragma once
#include "game/kernel/MaxStack.h"
#include "game/ui/TemplateSlot.h"
#include "game/ui/UIScreenBase.h"

// A slot in the template of a view. It is filled with a screen that has its own template.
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
    // Loads the screen of each slot. Then hides every screen in the view, and calls its Construct(). At the end, only the screens of slots
    // without HideScreenOnAwake are shown. If two screens have the same id, logs an error, and the collection stays empty.
    UIScreenCollection(UIViewBase& view, EnumName defaultScreen);

    void SetCurrentActive(EnumName newActive);             // only stores the id; doesn't show the screen or hide the old one
    Ref<UIScreenBase> GetCurrentActive() const { return GetScreen(mCurrentActiveId); }
    Ref<UIScreenBase> GetScreen(const EnumName& id) const; // returns null if there is no such screen
    Ref<UIScreenBase> Find(const EnumName& id) const;      // returns the same as GetScreen(), but logs an error if there is no such screen
    const MaxStack<EnumName>& ActiveScreenHistory() const { return mActiveScreenHistory; }

private:
    void Gather(UIViewBase& view);

    Ref<UIViewBase> mView;
    MaxStack<EnumName> mActiveScreenHistory{2};
    Map<EnumName, Ref<UIScreenBase>> mScreensCollection;
    EnumName mCurrentActiveId;
};
