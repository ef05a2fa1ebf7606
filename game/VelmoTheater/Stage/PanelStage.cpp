#include "game/VelmoTheater/Stage/PanelStage.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Stage/Acting.h"
#include "game/VelmoTheater/Stage/Entrance.h"
#include "game/VelmoTheater/Stage/SpeechBubble.h"

DESCRIBE(BubblePlace, MEMBER(column), MEMBER(row), MEMBER(speaker), MEMBER(hugs), MEMBER(sinks), MEMBER(gap))
DESCRIBE(PanelStage, MEMBER(Camera_))

using namespace Tarnwick::MissionSystem;

namespace {

void put(Ref<Object> places, const List<Text>& ids, const std::string& folder) {
    if (!places) return;
    for (std::size_t i = 0; i < places->childCount(); ++i) {
        std::string id = i < ids.size() ? std::string(ids[i]) : std::string();
        auto original = id.empty() ? nullptr : loadTemplate(folder + id);
        places->child(i).setActive(bool(original));
        if (original) instantiate(original, &places->child(i));
    }
}

}

Ref<Object> PanelStage::Find(const std::string& panelId) {
    for (auto* folder : {"VelmoTheater/ComicPanels/", "VelmoTheater/VelmoPACTheater/"})
        if (hasResource(folder + panelId, ".xml")) return loadTemplate(folder + panelId);
    return nullptr;
}

void PanelStage::Fill(const ComicPanel& panel) {
    put(object().find("Stage/Cast"), panel.Characters, "VelmoTheater/Characters/");
    put(object().find("Stage/Things"), panel.Props, "VelmoTheater/Props/");
    for (auto& line : panel.ComicPanelDialogCollection) Speak(line);
}

void PanelStage::Speak(const ComicPanelDialog& line) {
    for (auto& place : object().findAllBelow<BubblePlace>(Find::All)) {
        if (place->column != line.SetId || place->row != line.RowId) continue;
        auto original = loadTemplate("VelmoTheater/SpeechBubbles/TheaterSpeechBubble" + std::string(nameOf(line.Type)));
        if (!original) return;
        place->object().setActive(false);
        auto bubble = instantiate(original, &place->object())->findBelow<SpeechBubble>(Find::All);
        bubble->SetText(line.Text);
        bubble->hugs = place->hugs;
        bubble->sinks = place->sinks;
        bubble->gap = place->gap;
        for (auto* group : {"Stage/Things/", "Stage/Cast/"})   // people rather than things
            if (auto speaker = object().find(group + place->speaker); speaker && speaker->isSwitchedOn()) bubble->speaker = speaker;
        mBubbles.push_back(&place->object());
        return;
    }
    logWarning("the panel " + object().name + " has no place for a bubble in column " + std::to_string(line.SetId) + ", row " + std::to_string(line.RowId));
}

void PanelStage::Play() {
    for (auto& entrance : object().findAllBelow<Entrance>()) entrance->Play();
    for (auto& acting : object().findAllBelow<Acting>()) acting->Play();
}

void PanelStage::Rest() {
    for (auto& entrance : object().findAllBelow<Entrance>()) entrance->Rest();
    for (auto& acting : object().findAllBelow<Acting>()) acting->Rest();
    for (auto& puppet : object().findAllBelow<Puppet>()) puppet->settle();
}

void PanelStage::ShowBubbles(int count) {
    for (int i = 0; i < BubbleCount(); ++i) mBubbles[std::size_t(i)]->setActive(i < count);
}

std::shared_ptr<const Drawing> PanelStage::Photograph(int width, int height) {
    for (auto& puppet : object().findAllBelow<Puppet>()) puppet->settle();
    auto picture = Camera_->drawInto(width, height);
    Camera_->drawNow();
    return picture;
}
