// Pictures of comic panels and of heads, for pages that show many: each is taken once. Panels are shown as the theater shows them at rest;
// they come one after the other, while the page goes on.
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
    // The last one that is asked for counts; until it is there, the old one stays
    void Show(const ComicPanel& panel, Ref<Image> where);
    void ShowHead(const std::string& figure, Ref<Image> where, const std::string& face = "Rest");              // at once; nobody's is empty
    void ShowCover(const CoverPicture& cover, const std::string& figure, const std::string& title, Ref<Image> where);
    void TakeScreenshot(const ComicPanel& panel, const std::filesystem::path& file);     // as a PNG, in the size of a screen
    Event<std::string> OnSaved;                // each of them; not empty: why it isn't

private:
    static constexpr std::size_t mostOnStage = 3, mostKept = 300;
    struct Task { std::string key; ComicPanel panel; std::filesystem::path file = {}; };
    struct Shot { Task task; Ref<TheaterActiveComicPanel> panel; int frames = 0; };
    void Step(float) override;
    void Disabled() override;
    void ShootCovers();
    bool IsThere(const std::string& key, Ref<Image> where);    // or hangs there as soon as it is
    void Hang(const std::string& key);
    void Finish(Shot& shot);

    std::map<std::string, std::shared_ptr<const Drawing>> mPictures;           // by what the panel says
    std::map<std::string, std::shared_ptr<const FigureAtlas>> mFigures;        // whose heads were photographed
    std::deque<Task> mWaiting;
    std::vector<Shot> mOnStage;
    struct Cover { std::string key; Ref<Object> portrait; int frames = 0; };
    std::vector<Cover> mCovers;
    std::vector<std::pair<Ref<Image>, std::string>> mPlaces;   // that wait for one
    DESCRIBED(PanelPhotographer);
};
