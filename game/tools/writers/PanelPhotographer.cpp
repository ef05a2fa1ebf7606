#include "game/tools/writers/PanelPhotographer.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Template.h"
#include "engine/screen/Camera.h"
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/ScrollList.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/kernel/HiddenCopy.h"
#include <algorithm>

DESCRIBE(PanelPhotographer)

void PanelPhotographer::Show(const ComicPanel& panel, Ref<Image> where) {
    auto key = toXml(panel);
    if (ShowIfCached(key, where)) return;
    bool isComing = std::ranges::count(mWaitingTasks, key, &Task::key)
        || std::ranges::count(mShots, key, [](auto& shot) { return shot.task.key; });
    if (!isComing) mWaitingTasks.push_back({key, panel});
}

void PanelPhotographer::TakeScreenshot(const ComicPanel& panel, const std::filesystem::path& file) {
    mWaitingTasks.push_back({"", panel, file});
}

void PanelPhotographer::ShowHead(const std::string& figure, Ref<Image> where, const std::string& face) {
    auto atlas = FigureAtlas::load(figure);    // a different atlas than before if the person's look has changed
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
    if (ShowIfCached(key, where) || std::ranges::count(mCovers, key, &Cover::key)) return;
    auto portrait = copyHidden(loadTemplate("Prefabs/Makers/CoverPortrait"));
    auto book = portrait->find("Stage/Cover");
    dressCover(*book, figure, cover, title);
    if (auto number = book->find("Number")) number->setActive(false);
    portrait->setActive(true);
    portrait->findBelow<Puppet>()->settle();
    mCovers.push_back({key, portrait});
}

// Takes the picture of a cover one frame after the cover was made, because its texts need one frame to reach their places.
void PanelPhotographer::ShootCovers() {
    for (auto& cover : mCovers) {
        if (!cover.portrait || cover.frames++ < 1) continue;
        if (gpu::isReady()) mPictures[cover.key] = cover.portrait->findBelow<Camera>()->photograph(316, 446);
        cover.portrait->destroy();
        cover.portrait = nullptr;
        ShowPicture(cover.key);
    }
    std::erase_if(mCovers, [](auto& cover) { return !cover.portrait; });
}

bool PanelPhotographer::ShowIfCached(const std::string& key, Ref<Image> where) {
    std::erase_if(mWaitingImages, [&](auto& image) { return image.first == where || !image.first; });
    mWaitingImages.emplace_back(where, key);
    bool isThere = mPictures.contains(key);
    if (isThere) ShowPicture(key);
    return isThere;
}

void PanelPhotographer::ShowPicture(const std::string& key) {
    for (auto& [image, imageKey] : mWaitingImages) {
        if (imageKey != key || !image) continue;
        image->drawing = mPictures[key];
        image->colour = {};
    }
    std::erase_if(mWaitingImages, [&](auto& image) { return image.second == key; });
}

void PanelPhotographer::Finish(Shot& shot) {
    auto& task = shot.task;
    if (task.file.empty()) {
        if (mPictures.size() > maxPictures) mPictures.clear();
        mPictures[task.key] = shot.panel->Photograph(512, 288);
        return ShowPicture(task.key);
    }
    std::string problem;
    auto temporaryFile = task.file;            // the picture is written here first, so that the old file stays if writing fails
    temporaryFile += ".new";
    try {
        constexpr int width = 1920, height = 1080;
        if (!shot.panel->Photograph(width, height)) throw std::runtime_error("pictures need a window");
        std::filesystem::create_directories(task.file.parent_path());
        writePng(temporaryFile, {width, height, shot.panel->MainCamera()->surface()->pixels()});
        std::filesystem::rename(temporaryFile, task.file);
    } catch (std::exception& e) {
        problem = e.what();
        std::error_code ignored;
        std::filesystem::remove(temporaryFile, ignored);
    }
    OnSaved(problem);
}

// False if the image is in a part of a list that can't be seen at the moment. Such pictures are taken when the writer scrolls to them.
static bool isInSight(const Image& image) {
    auto list = image.object().findAbove<ScrollList>();
    if (!list) return true;
    auto window = list->transform().rectangle();
    auto corners = image.transform().worldCorners();
    Vector2 one = list->transform().toLocal(corners[0]).xy(), other = list->transform().toLocal(corners[2]).xy();
    return std::max(one.x, other.x) > window.min.x && std::min(one.x, other.x) < window.max().x && std::max(one.y, other.y) > window.min.y
        && std::min(one.y, other.y) < window.max().y;
}

// Takes the picture of a panel three frames after the panel was made, because bubbles and held things need two frames to reach their
// places.
void PanelPhotographer::Step(float) {
    ShootCovers();
    for (auto& shot : mShots) {
        if (!shot.panel) continue;
        shot.panel->SkipToEnd();
        if (++shot.frames < 3) continue;
        Finish(shot);
        shot.panel->object().destroy();
        shot.panel = nullptr;
    }
    std::erase_if(mShots, [](auto& shot) { return !shot.panel; });
    auto isWaitedFor = [&](const Task& task, bool (*isMeant)(const Image&)) {
        return !task.file.empty()
            || std::ranges::any_of(
                mWaitingImages, [&](auto& image) { return image.first && image.second == task.key && isMeant(*image.first); });
    };
    std::erase_if(mWaitingTasks, [&](auto& task) { return !isWaitedFor(task, [](const Image&) { return true; }); });
    auto found = std::ranges::find_if(mWaitingTasks, [&](auto& task) { return isWaitedFor(task, isInSight); });
    if (found == mWaitingTasks.end() || mShots.size() >= maxShots) return;
    auto next = *found;
    mWaitingTasks.erase(found);
    auto panel = TheaterActiveComicPanel::Load(next.panel, nullptr);
    panel->MainCamera()->viewport = {};        // an empty viewport: the panel isn't shown on the screen
    panel->object().setActive(true);
    panel->RefreshPanelWritersTool();
    panel->GetDialogHandler().ShowAllDialogue();
    panel->SkipToEnd();
    mShots.push_back({next, panel});
}

void PanelPhotographer::Disabled() {
    for (auto& shot : mShots) {
        if (shot.panel) shot.panel->object().destroy();
        if (!shot.task.file.empty()) mWaitingTasks.push_front(shot.task); // the screenshot is taken when this component is enabled again
    }
    mShots.clear();
    for (auto& cover : mCovers) if (cover.portrait) cover.portrait->destroy();
    mCovers.clear();
}
