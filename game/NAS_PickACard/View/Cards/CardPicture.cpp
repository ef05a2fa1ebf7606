#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "engine/core/Describe.h"
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/kernel/QuenorHeroID.h"

DESCRIBE(CardPicture, MEMBER(scene), MEMBER(figure), MEMBER(pose), MEMBER(face), MEMBER(thing), MEMBER(thingShift), MEMBER(height),
    MEMBER(shift), MEMBER(isMirrored), MEMBER(Scene_), MEMBER(SmallThing_), MEMBER(LargeThing_), MEMBER(Actor_))

namespace {

// Returns the active hero. In an encounter, this can be a friend who has replaced the player's own hero.
QuenorHeroID ActiveHero() {
    auto encounter = Tarnwick::NASPickACard::GamePlay::VARORAEventManager::Get();
    if (encounter && encounter->Event()) return encounter->Event()->ActiveHeroId;
    auto player = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    return player ? player->CurrentHero() : QuenorHeroID::tovira;
}

}

void CardPicture::Show() {
    Scene_->drawing = scene;

    bool hasFigure = !figure.empty();
    Actor_->object().setActive(hasFigure);
    Actor_->figure = figure == "hero" ? std::string(nameOf(ActiveHero())) : figure;
    Actor_->setPose(pose);
    Actor_->setFace(face);
    Actor_->isMirrored = isMirrored;
    auto& actorTransform = Actor_->transform();
    auto body = hasFigure ? FigureAtlas::load(Actor_->figure) : nullptr;
    float enlargement = body ? body->enlargement() : 1, figureHeight = height * enlargement;
    actorTransform.setSize({figureHeight / 2, figureHeight});
    // Moves the figure down, because the picture shows it only down to the hips. Enlarged figures stand higher: otherwise, the stars of a
    // card's level would cover their mouths.
    actorTransform.setPosition(Vector2{0, (enlargement > 1 ? -0.34f : -0.42f) * height} + shift);

    SmallThing_->drawing = LargeThing_->drawing = thing;
    SmallThing_->object().setActive(thing && hasFigure);
    LargeThing_->object().setActive(thing && !hasFigure);
    SmallThing_->transform().setPosition(Vector2{0, 2} + shift + thingShift);
}

void CardPicture::CopySettingsFrom(const CardPicture& other) {
    scene = other.scene;
    figure = other.figure;
    pose = other.pose;
    face = other.face;
    thing = other.thing;
    thingShift = other.thingShift;
    height = other.height;
    shift = other.shift;
    isMirrored = other.isMirrored;
}
