// For a screen that shows one of many pictures at a time: makes an instance for each key when it is first asked for. Keys without
// a template of their own get the placeholder's.
//
//   CachedResourceGameObject<QuenorHeroID> icons("Prefabs/HeroIcons/", *IconsRoot, "Unknown");
//   icons.HideAll();
//   icons.GetGameObject(QuenorHeroID::tovira)->setActive(true);
#pragma once
#include "engine/core/Template.h"
#include "game/kernel/VelmoUtils.h"

template<class TKey> class CachedResourceGameObject {
public:
    CachedResourceGameObject(std::string pathPrefix, Object& root, std::string placeholder)
        : mPathPrefix(std::move(pathPrefix)), mPlaceholder(std::move(placeholder)), mObjectsRoot(&root) { ClearChildObjects(root); }

    Ref<Object> GetGameObject(const TKey& key) {               // none without a placeholder
        if (auto* instance = Values.find(key); instance && *instance) return *instance;
        auto& design = mTemplates[key];
        if (!design) design = loadTemplate(mPathPrefix + text(key));
        if (!design) design = loadTemplate(mPathPrefix + mPlaceholder);
        if (!design) return nullptr;
        return Values[key] = instantiate(design, mObjectsRoot);
    }
    void HideAll() { for (auto& child : mObjectsRoot->children()) child->setActive(false); }       // others that stand there too
    void RemoveAndDestroy(const TKey& key) {
        if (auto* instance = Values.find(key); instance && *instance) (*instance)->destroy();
        Values.erase(key);
    }
    void Reset(bool resetTemplates) {
        if (resetTemplates) mTemplates.clear();
        Values.clear();
        ClearChildObjects(*mObjectsRoot);
    }

    Map<TKey, Ref<Object>> Values = EMPTY;

private:
    static std::string text(const TKey& key) {
        if constexpr (std::is_enum_v<TKey>) return std::string(nameOf(key)); else return std::string(key);
    }
    std::string mPathPrefix, mPlaceholder;
    Ref<Object> mObjectsRoot;
    Map<TKey, Ref<Object>> mTemplates = EMPTY;
};
