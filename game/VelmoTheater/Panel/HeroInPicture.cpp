#include "game/VelmoTheater/Panel/HeroInPicture.h"
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Rig.h"

DESCRIBE(HeroInPicture, MEMBER(role))

// A "ComicPanel_Star" shows none of its character slots. If its data names a character all the same, this is the hero to show in the
// picture.
void HeroInPicture::Enabled() {
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    bool isNamed = panel && panel->ComicPanelId().starts_with("ComicPanel_Star") && !panel->PanelData().Characters.empty();
    std::string rig = isNamed ? panel->PanelData().Characters[0].str() : SequenceCreator::AddCharacters({role})[0].str();
    if (auto puppet = object().get<Puppet>()) puppet->figure = characterOfRig(rig);
}
