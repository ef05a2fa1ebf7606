#include "game/VelmoTheater/Stage/ComicShow.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "game/VelmoTheater/Stage/CardPanel.h"
#include "game/VelmoTheater/Stage/ComicPage.h"
#include "game/VelmoTheater/Stage/PanelStage.h"
#include <cmath>
#include <iterator>
#include <sstream>

DESCRIBE(ComicShow, MEMBER(panels), MEMBER(page), MEMBER(over), OPERATION(Play))
DESCRIBE(PanelPicture, MEMBER(panel))

Ref<PanelStage> makePanel(const std::string& words) {
    std::istringstream in(words);
    std::string id;
    in >> id;
    std::vector<std::string> actors{std::istream_iterator<std::string>(in), {}};
    auto panel = instantiate(PanelStage::Find(id));
    panel->setActive(false);
    auto stage = panel->get<PanelStage>();
    stage->Fill(cardPanel(id, actors));
    stage->ShowBubbles(0);
    return stage;
}

void ComicShow::Step(float) { if (input().wentUp()) mWasTapped = true; }

// From a stamp in the middle to the whole screen.
Routine ComicShow::Open(Ref<PanelStage> panel) {
    Rectangle now{{0.45f, 0.45f}, {0.05f, 0.05f}};
    panel->MainCamera()->viewport = now;
    panel->object().setActive(true);
    for (double left = 1; left > 0; left -= clock().frameSeconds()) {
        float part = 1 - std::exp(-5 * float(clock().frameSeconds()));
        now.min = now.min + (Vector2{} - now.min) * part;
        now.size = now.size + (Vector2{1, 1} - now.size) * part;
        panel->MainCamera()->viewport = now;
        co_await nextFrame();
    }
    panel->MainCamera()->viewport = {{0, 0}, {1, 1}};
}

void ComicShow::Play() {
    if (over) over->setActive(false);
    start(PlayAll());
}

Routine ComicShow::PlayAll() {
    for (std::size_t i = 0; i < panels.size(); ++i) {
        auto panel = makePanel(panels[i]);
        co_await Open(panel);
        if (i % ComicPage::MostPanels == 0) {                  // a new page, behind the panel
            page->object().setActive(true);
            page->Clear(std::min(int(panels.size() - i), ComicPage::MostPanels));
        }
        for (int bubble = 1; bubble <= panel->BubbleCount(); ++bubble) {
            panel->ShowBubbles(bubble);
            mWasTapped = false;
            while (!mWasTapped) co_await nextFrame();
        }
        page->Add(*panel);
        panel->object().destroy();
        if (!page->IsFull()) continue;
        mWasTapped = false;
        while (!mWasTapped) co_await nextFrame();              // the whole page, to look at
    }
    if (!over) {
        Play();
        co_return;
    }
    page->object().setActive(false);
    over->setActive(true);
}

Routine PanelPicture::Take() {
    auto stage = makePanel(panel);
    stage->MainCamera()->viewport = {};                        // not on the screen
    stage->object().setActive(true);
    stage->ShowBubbles(stage->BubbleCount());
    stage->Rest();
    co_await nextFrame();
    co_await nextFrame();
    object().get<Image>()->drawing = stage->Photograph(800, 450);
    stage->object().destroy();
}
