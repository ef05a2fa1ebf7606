#include "game/VelmoTheater/Panel/HeroInPicture.h"
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Rig.h"

DESCRIBE(HeroInPicture, MEMBER(role))

// In panels that show a thing, the first character is always the hero, who is in the picture of the thing.
void HeroInPicture::Enabled() {
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    bool isNamed = panel && !panel->PanelData().Props.empty() && !panel->PanelData().Characters.empty();
    std::string rig = isNamed ? panel->PanelData().Characters[0].str() : SequenceCreator::AddCharacters({role})[0].str();
    if (auto puppet = object().get<Puppet>()) puppet->figure = characterOfRig(rig);
}
