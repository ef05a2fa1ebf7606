// Makes small pictures of comic panels, covers and heads, for pages that show many of them, and caches the pictures. Only a few panels are
// drawn at the same time, so that the page doesn't freeze, and only those that the writer has scrolled to. Panels look as they do in a comic
// when all animations have ended.
//
//   photographer->Show(SequenceCreator::GetComicPanel(panel), picture);
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include <deque>
#include <filesystem>
#include <map>

namespace engine { class Drawing; class FigureAtlas; class Image; }
class TheaterActiveComicPanel;
struct CoverPicture;

class PanelPhotographer : public Component {
public:
    using ComicPanel = Tarnwick::MissionSystem::ComicPanel;
    // Shows the panel in `where` once its picture is taken; until then, the old picture stays. Only the last call for an image counts.
    void Show(const ComicPanel& panel, Ref<Image> where);
    // Shows a head immediately. Hides the image if the figure is empty.
    void ShowHead(const std::string& figure, Ref<Image> where, const std::string& face = "Rest");
    void ShowCover(const CoverPicture& cover, const std::string& figure, const std::string& title, Ref<Image> where);
    void TakeScreenshot(const ComicPanel& panel, const std::filesystem::path& file);     // saves a PNG with 1920 x 1080 pixels
    Event<std::string> OnSaved;                // raised after each screenshot, with an error message; empty if the screenshot was saved

private:
    static constexpr std::size_t maxShots = 3, maxPictures = 300;
    struct Task { std::string key; ComicPanel panel; std::filesystem::path file = {}; };
    struct Shot { Task task; Ref<TheaterActiveComicPanel> panel; int frames = 0; };
    void Step(float) override;
    void Disabled() override;
    void ShootCovers();
    bool ShowIfCached(const std::string& key, Ref<Image> where); // false if the picture still has to be made; then `where` shows it later
    void ShowPicture(const std::string& key);
    void Finish(Shot& shot);

    std::map<std::string, std::shared_ptr<const Drawing>> mPictures;           // keys: XML of a panel or cover, or a figure and its face
    std::map<std::string, std::shared_ptr<const FigureAtlas>> mFigures;        // the figures from which the pictures of heads were made
    std::deque<Task> mWaitingTasks;
    std::vector<Shot> mShots;
    struct Cover { std::string key; Ref<Object> portrait; int frames = 0; };
    std::vector<Cover> mCovers;
    std::vector<std::pair<Ref<Image>, std::string>> mWaitingImages; // images that wait for a picture, each with the key of its picture
    DESCRIBED(PanelPhotographer);
};
