// Shows adults the developers' other games, on cards in the parents' corner. Each link opens after an age check. The list of games and
// their pictures come from a folder on the web (STORE_FRONT_URL, https). Development builds use makers/Samples/Games. Without a folder, or
// if the list has no valid link, there is no card. Somebody could have changed the list, so the game only opens links to the app stores
// that are named in Deployment.xml.
#pragma once
#include "game/services/net/Downloader.h"
#include "game/services/parents/ParentCornerLanding.h"

namespace engine { class Image; class Label; }

struct StoreItem {                             // one of the developers' games
    Text URLfor_iOS, URLfor_Android, URLfor_AltStore, AppTextureName, AppName, BannerText;
    DESCRIBED(StoreItem);
};

class StoreFrontDownloader : public Downloader {
public:
    // Address of the folder with the list: on the web or, in development builds, in the resources; can be empty.
    static std::string Folder();
    List<StoreItem> Items;
    Event<> OnDownloadCompleted;

private:
    void Created() override;
    void Step(float seconds) override;
    DESCRIBED(StoreFrontDownloader);
};

class StoreFront : public Component {          // belongs on the object of a StoreFrontDownloader
public:
    static constexpr auto EMPTY_BANNER_TEXT = "EMPTY";
    static std::string LinkOf(const StoreItem&);               // link to the game in an app store; empty if no allowed store has it
    void SetSelectedStoreItem(int slot);       // opens the game's link after an age check

private:
    void Created() override;
    void SetUp();
    void FollowLink();
    void OpenSelectedApp();
    void ShowIcon(const std::string& name, Ref<Image> where);

    List<Ref<Object>> Panels;                  // the cards in the parents' corner, with two games each
    List<Ref<Object>> SlotParents;
    std::vector<StoreItem> mOffered;           // the games that are shown, in the order of their slots on the cards
    StoreItem mSelectedStoreItem;
    DESCRIBED(StoreFront);
};
