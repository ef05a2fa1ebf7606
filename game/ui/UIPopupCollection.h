// The popups of a view. They can be found by their id.
#pragma once
#include "game/ui/TemplateSlot.h"
#include "game/ui/UIPopupBase.h"

class UIViewBase;

class UIPopupSlot : public TemplateSlot {
public:
    void LoadPopupOnRuntime() { Fill(PopUpPrefab_, "in PopUpPrefab"); }

private:
    Ref<Object> PopUpPrefab_;
    DESCRIBED(UIPopupSlot);
};

class UIPopupCollection {
public:
    // Fills the slots of the view with their popups, hides all popups, and calls their Construct(). Throws an exception if two popups have
    // the same id.
    explicit UIPopupCollection(UIViewBase& view);

    Ref<UIPopupBase> GetPopUp(const EnumName& id) const;   // returns null if the view has no such popup
    template<class T> Ref<T> GetPopUp(const EnumName& id) const { return GetPopUp(id).template as<T>(); }
    bool ContainPopup(const EnumName& id) const { return mPopUpCollection.contains(id); }

private:
    Map<EnumName, Ref<UIPopupBase>> mPopUpCollection;
};

// Returns a popup of the active view; null if the view doesn't have it.
Ref<UIPopupBase> FindPopup(const EnumName& id);
template<class T> Ref<T> FindPopup(const EnumName& id) { return FindPopup(id).template as<T>(); }
