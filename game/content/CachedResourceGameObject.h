// For screens that show one of many pictures, such as the icon of a hero. Creates the object for a picture from its template when it is
// first needed, and keeps it. If there is no template for a picture, uses a placeholder.
//
//   CachedResourceGameObject<QuenorHeroID> icons("Prefabs/HeroIcons/", *IconsRoot, "Unknown");
//   icons.HideAll();
//   icons.GetGameObject(QuenorHeroID::tovira)->setActive(true);
#pragma once
#include "engine/core/Template.h"
#include "game/kernel/VelmoUtils.h"

template<class TKey> class CachedResourceGameObject {
public:
    // Removes the children of `root`, which will be the parent of the new objects.
    CachedResourceGameObject(std::string pathPrefix, Object& root, std::string placeholder)
        : mPathPrefix(std::move(pathPrefix)), mPlaceholder(std::move(placeholder)), mObjectsRoot(&root) { ClearChildObjects(root); }

    Ref<Object> GetGameObject(const TKey& key) {               // returns null if the placeholder is missing, too
        if (auto* instance = Values.find(key); instance && *instance) return *instance;
        auto& design = mTemplates[key];
        if (!design) design = loadTemplate(mPathPrefix + text(key));
        if (!design) design = loadTemplate(mPathPrefix + mPlaceholder);
        if (!design) return nullptr;
        return Values[key] = instantiate(design, mObjectsRoot);
    }
    // Hides all children of the root object, also those that this class hasn't created.
    void HideAll() { for (auto& child : mObjectsRoot->children()) child->setActive(false); }
    void RemoveAndDestroy(const TKey& key) {
        if (auto* instance = Values.find(key); instance && *instance) (*instance)->destroy();
        Values.erase(key);
    }
    void Reset(bool resetTemplates) {
        if (resetTemplates) mTemplates.clear();
        Values.clear();
        ClearChildObjects(*mObjectsRoot);
    }

    Map<TKey, Ref<Object>> Values;

private:
    static std::string text(const TKey& key) {
        if constexpr (std::is_enum_v<TKey>) return std::string(nameOf(key)); else return std::string(key);
    }
    std::string mPathPrefix, mPlaceholder;
    Ref<Object> mObjectsRoot;
    Map<TKey, Ref<Object>> mTemplates;
};
