#include "game/tools/writers/PanelPhotographer.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Template.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include <algorithm>

DESCRIBE(PanelPhotographer)

void PanelPhotographer::Show(const ComicPanel& panel, Ref<Image> where) {
    auto key = toXml(panel);
    std::erase_if(mPlaces, [&](auto& place) { return place.first == where || !place.first; });
    mPlaces.emplace_back(where, key);
    if (mPictures.contains(key)) return Hang(key);
    bool isComing = std::ranges::count(mWaiting, key, &Task::key) || std::ranges::count(mOnStage, key, &Shot::key);
    if (!isComing) mWaiting.push_back({key, panel});
}

void PanelPhotographer::ShowHead(const std::string& figure, Ref<Image> where) {
    auto& picture = mPictures[figure];
    if (!picture && !figure.empty() && gpu::isReady()) {
        auto portrait = instantiate(loadTemplate("Prefabs/Makers/Portrait"));
        auto puppet = portrait->findBelow<Puppet>();
        puppet->figure = figure;
        puppet->settle();
        auto camera = portrait->findBelow<Camera>();
        picture = camera->drawInto(192, 180);
        camera->drawNow();
        portrait->destroyNow();
    }
    where->drawing = picture;
    where->setEnabled(bool(picture));
}

void PanelPhotographer::Hang(const std::string& key) {
    for (auto& [place, wanted] : mPlaces) {
        if (wanted != key || !place) continue;
        place->drawing = mPictures[key];
        place->colour = {};
    }
    std::erase_if(mPlaces, [&](auto& place) { return place.second == key; });
}

// Bubbles and what is held find their places within two frames.
void PanelPhotographer::Step(float) {
    for (auto& shot : mOnStage) {
        if (!shot.panel) continue;
        shot.panel->Rest();
        if (++shot.frames < 3) continue;
        if (mPictures.size() > mostKept) mPictures.clear();
        mPictures[shot.key] = shot.panel->Photograph(512, 288);
        shot.panel->object().destroy();
        shot.panel = nullptr;
        Hang(shot.key);
    }
    std::erase_if(mOnStage, [](auto& shot) { return !shot.panel; });
    std::erase_if(mWaiting, [&](auto& task) { return std::ranges::none_of(mPlaces, [&](auto& place) { return place.first && place.second == task.key; }); });
    if (mWaiting.empty() || mOnStage.size() >= mostOnStage) return;
    auto next = mWaiting.front();
    mWaiting.pop_front();
    auto panel = TheaterActiveComicPanel::Load(next.panel, nullptr);
    panel->MainCamera()->viewport = {};        // it isn't on the screen
    panel->object().setActive(true);
    panel->RefreshPanelWritersTool();
    panel->GetDialogHandler().ShowAllDialogue();
    panel->Rest();
    mOnStage.push_back({next.key, panel});
}

void PanelPhotographer::Disabled() {
    for (auto& shot : mOnStage) if (shot.panel) shot.panel->object().destroy();
    mOnStage.clear();
}
