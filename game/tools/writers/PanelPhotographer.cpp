#include "game/tools/writers/PanelPhotographer.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Template.h"
#include "engine/screen/Camera.h"
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "engine/system/Files.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/kernel/HiddenCopy.h"
#include <algorithm>

DESCRIBE(PanelPhotographer)

void PanelPhotographer::Show(const ComicPanel& panel, Ref<Image> where) {
    auto key = toXml(panel);
    if (IsThere(key, where)) return;
    bool isComing = std::ranges::count(mWaiting, key, &Task::key)
        || std::ranges::count(mOnStage, key, [](auto& shot) { return shot.task.key; });
    if (!isComing) mWaiting.push_back({key, panel});
}

void PanelPhotographer::TakeScreenshot(const ComicPanel& panel, const std::filesystem::path& file) {
    mWaiting.push_back({"", panel, file});
}

void PanelPhotographer::ShowHead(const std::string& figure, Ref<Image> where, const std::string& face) {
    auto atlas = FigureAtlas::load(figure);    // another one, once somebody looks different
    if (std::exchange(mFigures[figure], atlas) != atlas)
        std::erase_if(mPictures, [&](auto& head) { return head.first.starts_with(figure + " "); });
    auto& picture = mPictures[figure.empty() ? "" : figure + " " + face];
    if (!picture && !figure.empty() && gpu::isReady()) {
        auto portrait = instantiate(loadTemplate("Prefabs/Makers/Portrait"));
        auto puppet = portrait->findBelow<Puppet>();
        puppet->figure = figure;
        puppet->face = face;
        puppet->settle();
        picture = portrait->findBelow<Camera>()->photograph(192, 180);
        portrait->destroyNow();
    }
    where->drawing = picture;
    where->setEnabled(bool(picture));
}

void PanelPhotographer::ShowCover(const CoverPicture& cover, const std::string& figure, const std::string& title, Ref<Image> where) {
    auto key = toXml(cover) + figure + " " + title;
    if (IsThere(key, where) || std::ranges::count(mCovers, key, &Cover::key)) return;
    auto portrait = copyHidden(loadTemplate("Prefabs/Makers/CoverPortrait"));
    auto book = portrait->find("Stage/Cover");
    dressCover(*book, figure, cover, title);
    if (auto number = book->find("Number")) number->setActive(false);
    portrait->setActive(true);
    portrait->findBelow<Puppet>()->settle();
    mCovers.push_back({key, portrait});
}

// Its words find their places in the first frame.
void PanelPhotographer::ShootCovers() {
    for (auto& cover : mCovers) {
        if (!cover.portrait || cover.frames++ < 1) continue;
        if (gpu::isReady()) mPictures[cover.key] = cover.portrait->findBelow<Camera>()->photograph(316, 446);
        cover.portrait->destroy();
        cover.portrait = nullptr;
        Hang(cover.key);
    }
    std::erase_if(mCovers, [](auto& cover) { return !cover.portrait; });
}

bool PanelPhotographer::IsThere(const std::string& key, Ref<Image> where) {
    std::erase_if(mPlaces, [&](auto& place) { return place.first == where || !place.first; });
    mPlaces.emplace_back(where, key);
    bool isThere = mPictures.contains(key);
    if (isThere) Hang(key);
    return isThere;
}

void PanelPhotographer::Hang(const std::string& key) {
    for (auto& [place, wanted] : mPlaces) {
        if (wanted != key || !place) continue;
        place->drawing = mPictures[key];
        place->colour = {};
    }
    std::erase_if(mPlaces, [&](auto& place) { return place.second == key; });
}

void PanelPhotographer::Finish(Shot& shot) {
    auto& task = shot.task;
    if (task.file.empty()) {
        if (mPictures.size() > mostKept) mPictures.clear();
        mPictures[task.key] = shot.panel->Photograph(512, 288);
        return Hang(task.key);
    }
    std::string problem;
    auto beside = task.file;                   // the old one stays whole until the new one is
    beside += ".new";
    try {
        constexpr int width = 1920, height = 1080;
        if (!shot.panel->Photograph(width, height)) throw std::runtime_error("pictures need a window");
        makeFolder(task.file.parent_path());
        writePng(beside, {width, height, shot.panel->MainCamera()->surface()->pixels()});
        std::filesystem::rename(beside, task.file);
    } catch (std::exception& e) {
        problem = e.what();
        std::error_code ignored;
        std::filesystem::remove(beside, ignored);
    }
    OnSaved(problem);
}

// Bubbles and what is held find their places within two frames.
void PanelPhotographer::Step(float) {
    ShootCovers();
    for (auto& shot : mOnStage) {
        if (!shot.panel) continue;
        shot.panel->Rest();
        if (++shot.frames < 3) continue;
        Finish(shot);
        shot.panel->object().destroy();
        shot.panel = nullptr;
    }
    std::erase_if(mOnStage, [](auto& shot) { return !shot.panel; });
    std::erase_if(mWaiting, [&](auto& task) {
        return task.file.empty() && std::ranges::none_of(mPlaces, [&](auto& place) { return place.first && place.second == task.key; });
    });
    if (mWaiting.empty() || mOnStage.size() >= mostOnStage) return;
    auto next = mWaiting.front();
    mWaiting.pop_front();
    auto panel = TheaterActiveComicPanel::Load(next.panel, nullptr);
    panel->MainCamera()->viewport = {};        // it isn't on the screen
    panel->object().setActive(true);
    panel->RefreshPanelWritersTool();
    panel->GetDialogHandler().ShowAllDialogue();
    panel->Rest();
    mOnStage.push_back({next, panel});
}

void PanelPhotographer::Disabled() {
    for (auto& shot : mOnStage) {
        if (shot.panel) shot.panel->object().destroy();
        if (!shot.task.file.empty()) mWaiting.push_front(shot.task);           // later, then
    }
    mOnStage.clear();
    for (auto& cover : mCovers) if (cover.portrait) cover.portrait->destroy();
    mCovers.clear();
}
