#include "game/minigames/VerbPictures.h"
#include "engine/core/Describe.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Gpu.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/VelmoTheater/Panel/ButtonPicture.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include <algorithm>

DESCRIBE(VerbPictures)

static void fill(CardPicture& card, std::shared_ptr<const Drawing> picture) {
    card.figure.clear();
    card.thing = nullptr;
    card.scene = std::move(picture);
    card.Show();
}

void VerbPictures::Show(const std::string& verb, const std::string& hero, Ref<CardPicture> where) {
    std::erase_if(mWaiting, [&](auto& each) { return each.second == where; });
    Key key{verb, hero};
    auto known = std::ranges::find(mPictures, key, &Taken::key);
    bool isKnown = known != mPictures.end();
    fill(*where, isKnown ? known->picture : nullptr);
    ForgetOldest();
    if (isKnown || !gpu::isReady()) return;
    mWaiting.emplace_back(key, where);
    if (!mTaking) mTaking = start(TakePictures());
}

Routine VerbPictures::TakePictures() {
    constexpr int pixels = 320;                // the largest pictures, in word games, are 268 units wide
    // Cameras of streets see everything in space, so the panels must be far away from there.
    transform().setPosition(Vector3(0, -1e5f, 0));
    while (!mWaiting.empty()) {
        auto key = mWaiting.front().first;
        std::shared_ptr<const Drawing> picture;
        if (auto panel = ButtonPicture::LoadPanel(key.verb, key.hero, &object())) {
            auto resting = panel->ComeToRest();
            co_await std::move(resting);
            picture = panel->object().get<ButtonPicture>()->Photograph(pixels);
            panel->object().destroy();
        }
        std::erase_if(mWaiting, [&](auto& each) {
            if (each.first == key && each.second) fill(*each.second, picture);
            return each.first == key || !each.second;
        });
        mPictures.push_back({key, std::move(picture)});
        ForgetOldest();
    }
}

// Keeps all pictures that are shown now, and those that were shown most recently.
void VerbPictures::ForgetOldest() {
    constexpr std::ptrdiff_t maxHidden = 40;
    auto shown = std::ranges::stable_partition(mPictures, [](auto& each) { return each.picture.use_count() <= 1; }).begin();
    if (auto hidden = shown - mPictures.begin(); hidden > maxHidden) mPictures.erase(mPictures.begin(), shown - maxHidden);
}
