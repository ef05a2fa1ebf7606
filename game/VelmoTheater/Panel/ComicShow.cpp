#include "game/VelmoTheater/Panel/ComicShow.h"
#include "engine/core/Describe.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Image.h"
#include "game/VelmoTheater/Panel/CardPanel.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include <iterator>
#include <sstream>

DESCRIBE(ComicShow, MEMBER(panels), MEMBER(over), OPERATION(Play))
DESCRIBE(PanelPicture, MEMBER(panel))

namespace {

Tarnwick::MissionSystem::ComicPanel panelOf(const std::string& words) {
    std::istringstream in(words);
    std::string id;
    in >> id;
    return cardPanel(id, {std::istream_iterator<std::string>(in), {}});
}

}

void ComicShow::Play() {
    if (over) over->setActive(false);
    auto strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>();
    for (auto& panel : panels) strip->ComicPanels.push_back(panelOf(panel));
    auto theater = TheaterSession::Get() ? TheaterSession::Get() : object().add<TheaterSession>();
    theater->Play({.strip = strip}, {this, &ComicShow::OnFinish});
}

void ComicShow::OnFinish() {
    if (over) over->setActive(true);
    else Play();
}

Routine PanelPicture::Take() {
    auto stage = TheaterActiveComicPanel::Load(panelOf(panel), nullptr);
    stage->MainCamera()->viewport = {};                        // not on the screen
    stage->object().setActive(true);
    stage->RefreshPanelWritersTool();
    stage->GetDialogHandler().ShowAllDialogue();
    stage->Rest();
    co_await nextFrame();
    co_await nextFrame();
    object().get<Image>()->drawing = stage->Photograph(800, 450);
    stage->object().destroy();
}
