#include "game/nas/ui/CharactersThatCanPopUp.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"

namespace Tarnwick::NAS {

DESCRIBE(CharactersThatCanPopUp, BASE(UIPopupBase), REQUIRED(CharacterSlot_), REQUIRED(CharacterSlotParent_), OPERATION(OnClickCloseButton))

void CharactersThatCanPopUp::SetUpCharactersList(const std::vector<std::string>& heroIds) {
    for (auto& slot : mCharacterSlots) if (slot) slot->destroyNow();
    mCharacterSlots.clear();
    for (auto& id : heroIds) {
        auto slot = instantiate(CharacterSlot_, CharacterSlotParent_);
        auto figure = slot->findBelow<Puppet>(Find::All);
        figure->figure = id;
        auto settings = HeroSettingsManager::Get()->GetHeroSettingsByID(id);
        if (auto picture = settings ? settings->PopUpSlot() : nullptr) {       // is shown instead of the figure
            figure->setEnabled(false);
            auto image = figure->object().add<engine::Image>();
            image->drawing = picture;
            image->keepsShape = true;
        }
        slot->findBelow<engine::Label>(Find::All)->text = heroName(id);
        slot->setActive(true);
        mCharacterSlots.push_back(slot);
    }
}

}
