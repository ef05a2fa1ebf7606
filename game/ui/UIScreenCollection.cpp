#include "game/ui/UIScreenCollection.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Lookup.h"
#include "game/ui/UIViewBase.h"

DESCRIBE(UIScreenSlot, BASE(TemplateSlot), MEMBER(ScreenPrefab_), MEMBER(HideScreenOnAwake_))

UIScreenCollection::UIScreenCollection(UIViewBase& view, EnumName defaultScreen) : mView(&view) {
    SetCurrentActive(defaultScreen);
    auto slots = view.object().findAllBelow<UIScreenSlot>(Find::All);
    for (auto& slot : slots) slot->LoadScreenOnRuntime();
    Gather(view);
    for (auto& [id, screen] : mScreensCollection)
        guarded("setting up the screen " + id.str(), [&screen, &view] {
            screen->Hide();
            screen->Construct(&view);
        });
    for (auto& slot : slots) slot->TryHideScreenOnAwake();
}

void UIScreenCollection::Gather(UIViewBase& view) {
    for (auto& screen : view.object().findAllBelow<UIScreenBase>(Find::All)) {
        auto id = screen->GetScreenId();
        if (mScreensCollection.contains(id)) {
            logError(view.object().path() + " has two screens " + id.str() + ", and so shows none.");
            mScreensCollection.clear();
            return;
        }
        mScreensCollection[id] = screen;
    }
}

void UIScreenCollection::SetCurrentActive(EnumName newActive) {
    mActiveScreenHistory.Push(newActive);
    mCurrentActiveId = newActive;
}

Ref<UIScreenBase> UIScreenCollection::Find(const EnumName& id) const {
    auto screen = GetScreen(id);
    if (screen) return screen;
    std::string screenIds;
    for (auto& [name, each] : mScreensCollection) screenIds += " " + name.str();
    logError(mView->object().path() + " has no screen " + id.str() + (screenIds.empty() ? "" : "; it has" + screenIds));
    return nullptr;
}

Ref<UIScreenBase> UIScreenCollection::GetScreen(const EnumName& id) const { return valueOr(mScreensCollection, id); }
