#include "game/services/storefront/StoreFront.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/system/Background.h"
#include "engine/system/Files.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/services/cloud/VelmoCloudStorageClient.h"
#include "game/services/parents/AgeVerificationPopup.h"
#include "game/ui/UIPopupCollection.h"
#include <algorithm>

DESCRIBE(StoreItem, MEMBER(URLfor_iOS), MEMBER(URLfor_Android), MEMBER(URLfor_AltStore), MEMBER(AppTextureName), MEMBER(AppName),
    MEMBER(BannerText))
DESCRIBE(StoreFrontDownloader, BASE(Downloader))
DESCRIBE(StoreFront, REQUIRED(Panels), REQUIRED(SlotParents), OPERATION_WITH(SetSelectedStoreItem, int))

// ---- the list of games

std::string StoreFrontDownloader::Folder() {
    auto& services = ApplicationSpecific::Get();
    return host().isDevelopment() ? services.STORE_FRONT_URL_DEV : services.STORE_FRONT_URL;
}

void StoreFrontDownloader::Created() { if (!Folder().empty()) mURL = Folder() + "/store_front_en.xml"; }

void StoreFrontDownloader::Step(float seconds) {
    Downloader::Step(seconds);
    auto items = ParseDownloadIfAvailable<List<StoreItem>>();
    if (!items) return;
    Items = std::move(*items);
    OnDownloadCompleted();
}

// ---- the cards in the parents' corner

// Returns the server of an https address: "apps.example" for "https://apps.example/tarnwick". Empty for addresses that may hide their real
// server behind an @ or a backslash.
static std::string HostOf(const std::string& address) {
    constexpr std::string_view secure = "https://";
    if (!address.starts_with(secure) || address.find_first_of("@\\") != address.npos) return {};
    return address.substr(secure.size(), address.find_first_of("/?#:", secure.size()) - secure.size());
}

std::string StoreFront::LinkOf(const StoreItem& item) {
#ifdef __ANDROID__
    std::string link = item.URLfor_Android;
#else
    std::string link = item.URLfor_iOS;
#endif
    return std::ranges::count(ApplicationSpecific::Get().STORE_HOSTS, Text(HostOf(link))) ? link : "";
}

void StoreFront::Created() {
    for (auto& card : Panels) card->setActive(false);
    if (auto list = object().get<StoreFrontDownloader>()) list->OnDownloadCompleted.add(this, &StoreFront::SetUp);
}

void StoreFront::SetUp() {
    mOffered.clear();
    for (auto& item : object().get<StoreFrontDownloader>()->Items)
        if (!LinkOf(item).empty() && mOffered.size() < SlotParents.size()) mOffered.push_back(item);
    constexpr std::size_t gamesPerCard = 2;
    for (std::size_t i = 0; i < Panels.size(); ++i) Panels[i]->setActive(mOffered.size() > i * gamesPerCard);
    for (std::size_t i = 0; i < SlotParents.size(); ++i) {
        SlotParents[i]->setActive(i < mOffered.size());
        if (i >= mOffered.size()) continue;
        auto& item = mOffered[i];
        SlotParents[i]->find("Caption")->get<Label>()->text = item.AppName;
        SlotParents[i]->find("Banner")->get<Label>()->text = item.BannerText == EMPTY_BANNER_TEXT ? "" : item.BannerText.str();
        ShowIcon(item.AppTextureName, SlotParents[i]->find("Icon")->get<Image>());
    }
}

void StoreFront::ShowIcon(const std::string& name, Ref<Image> where) {
    constexpr int maxSize = 1024;              // maximum width and height of a game's picture, in pixels
    if (!isPlainFileName(name)) return;
    auto show = [where](const Pixels& pixels) { if (pixels.width) where->drawing = Drawing::of(pixels); };
    auto onReply = [where, show](const Reply& reply) {
        if (reply.isFine())
            inBackground([bytes = reply.body] { return readPng(bytesOf(bytes), maxSize); }, ActionOf<const Pixels&>(where.get(), show));
    };
    VelmoCloudStorageClient::Fetch({.address = StoreFrontDownloader::Folder() + "/" + name + ".png", .bytesAtMost = 1 << 20},
        ActionOf<const Reply&>(where.get(), onReply));
}

void StoreFront::SetSelectedStoreItem(int slot) {
    if (slot < 0 || slot >= int(mOffered.size())) return;
    mSelectedStoreItem = mOffered[std::size_t(slot)];
    FollowLink();
}

void StoreFront::FollowLink() {
    auto gate = FindPopup<AgeVerificationPopup>(GlobalPopUps::AgeVerificationPopup);
    if (gate) gate->ShowPopup({this, &StoreFront::OpenSelectedApp});
}

void StoreFront::OpenSelectedApp() { openAddress(LinkOf(mSelectedStoreItem)); }
