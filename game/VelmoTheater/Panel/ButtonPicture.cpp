#include "game/VelmoTheater/Panel/ButtonPicture.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Panel/Deed.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Rig.h"

DESCRIBE(ButtonPicture, MEMBER(thing), MEMBER(middle), MEMBER(size))

Ref<TheaterActiveComicPanel> ButtonPicture::LoadPanel(const std::string& verb, const std::string& hero, Ref<Object> parent) {
    Tarnwick::MissionSystem::ComicPanel data;
    data.TypeOfPanel = "ComicPanel_" + verb + "_1+1~Button";
    auto deed = Deed::Of(data.TypeOfPanel);
    if (!deed.Exists()) return nullptr;
    data.Characters.push_back(rigOf(hero));
    data.Props.push_back(loadTemplate(deed.TemplateFor(false, false))->get<ButtonPicture>()->thing);
    constexpr unsigned picture = 1;            // any fixed seed: every hero's picture shows the same
    auto panel = TheaterActiveComicPanel::Load(data, parent, false, picture);
    for (auto* part : {"Stage/Backdrop", "Stage/Frame"}) if (auto object = panel->object().find(part)) object->setActive(false);
    panel->MainCamera()->viewport = {};        // an empty viewport, so that the panel isn't drawn on the screen
    panel->object().setActive(true);
    panel->RefreshPanelWritersTool();
    return panel;
}

std::shared_ptr<const Drawing> ButtonPicture::Photograph(int pixels) {
    if (!gpu::isReady()) return nullptr;
    for (auto& puppet : object().findAllBelow<Puppet>()) puppet->settle();
    auto panelCamera = object().get<TheaterActiveComicPanel>()->MainCamera();
    auto& cast = object().find("Stage/Cast")->transform;
    auto& eye = world().adopt(object(), std::make_unique<Object>("Eye"));
    Vector2 at = cast.toWorld(Vector3(middle)).xy();
    eye.transform.setWorldPosition(Vector3(at, panelCamera->transform().worldPosition().z));
    auto camera = eye.add<Camera>();
    camera->isFlat = true;
    camera->stage = panelCamera->stage;
    camera->view = Vector2{size, size} * cast.worldScale().x;
    camera->background = Colour::of("sky");
    return camera->photograph(pixels, pixels);
}
