// The popups of a view, by the name of their id.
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
    explicit UIPopupCollection(UIViewBase& view);          // fills the slots, hides and constructs all; throws when two have one id

    Ref<UIPopupBase> GetPopUp(const EnumName& id) const;   // or none
    template<class T> Ref<T> GetPopUp(const EnumName& id) const { return GetPopUp(id).template as<T>(); }
    bool ContainPopup(const EnumName& id) const { return mPopUpCollection.contains(id); }

private:
    Map<EnumName, Ref<UIPopupBase>> mPopUpCollection;
};

// In the view that the player sees; none when it has no such popup.
Ref<UIPopupBase> FindPopup(const EnumName& id);
template<class T> Ref<T> FindPopup(const EnumName& id) { return FindPopup(id).template as<T>(); }
