// The makers' other games, for grown-ups: a card in their corner, never before a child's eyes, and their gate before each way out. The
// list and its pictures come from a folder on the web (STORE_FRONT_URL, https), for development builds from makers/Samples/Games; without
// one, or while it is empty, there is no card. What it says is trusted with nothing: links lead to the shops that Deployment.xml names,
// and nowhere else.
#pragma once
#include "game/services/net/Downloader.h"
#include "game/services/parents/ParentCornerLanding.h"

namespace engine { class Image; class Label; }

struct StoreItem {                             // a game
    Text URLfor_iOS, URLfor_Android, URLfor_AltStore, AppTextureName, AppName, BannerText;
    DESCRIBED(StoreItem);
};

class StoreFrontDownloader : public Downloader {
public:
    static std::string Folder();               // empty: there is none
    List<StoreItem> Items = EMPTY;
    Event<> OnDownloadCompleted;

private:
    void Created() override;
    void Step(float seconds) override;
    DESCRIBED(StoreFrontDownloader);
};

class StoreFront : public Component {          // on the page, beside its downloader
public:
    static constexpr auto EMPTY_BANNER_TEXT = "EMPTY";
    static std::string LinkOf(const StoreItem&);               // to its page in this device's shop; empty: it isn't offered there
    void SetSelectedStoreItem(int slot);       // and follows its link, once a grown-up has said so

private:
    void Created() override;
    void SetUp();
    void FollowLink();
    void OpenSelectedApp();
    void ShowIcon(const std::string& name, Ref<Image> where);

    List<Ref<Object>> Panels;                  // cards, two games each
    List<Ref<Object>> SlotParents;
    std::vector<StoreItem> mOffered;           // by slot
    StoreItem mSelectedStoreItem;
    DESCRIBED(StoreFront);
};
