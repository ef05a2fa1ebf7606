#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/RecordXml.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "game/persistence/FilePaths.h"
#include "game/persistence/Serialization.h"
#include <algorithm>
#include <charconv>

DESCRIBE(TheaterCharacter, MEMBER(CharacterRigType), MEMBER(DefaultCharacter), MEMBER(DefaultAnimationEvent), MEMBER(SubStateId),
    MEMBER(AnimationClipName), MEMBER(TheaterComicPanelPoseTags), MEMBER(BlendShapeSettings))
DESCRIBE(TheaterPropLocation, MEMBER(ValidResourcesList))
DESCRIBE(TextDialog, BASE(TheaterDialog))
DESCRIBE(ParticalEffectDialog, BASE(TheaterDialog), MEMBER(AllowedParticalPanels))
DESCRIBE(TheaterDialog, MEMBER(UniqueSequenceId), MEMBER(DialogType), DERIVED(TextDialog), DERIVED(ParticalEffectDialog))
DESCRIBE(TheaterComicPanelDialogLocation, MEMBER(UniqueId), MEMBER(DialogSetId), MEMBER(AnchordPositionInPanel), MEMBER(AnchordMin),
    MEMBER(AnchordMax), MEMBER(PivotPosition), MEMBER(Width), MEMBER(Height))
DESCRIBE(TheaterComicPanelCharacterPosition, MEMBER(CharacterSlotId), MEMBER(AnchordPositionInPanel), MEMBER(AnchordMin),
    MEMBER(AnchordMax), MEMBER(PivotPosition))
DESCRIBE(TheaterComicPanelPropPosition, MEMBER(PropSlotId), MEMBER(AnchordPositionInPanel), MEMBER(AnchordMin), MEMBER(AnchordMax),
    MEMBER(PivotPosition))
DESCRIBE(TheaterComicPanelDialogLocationSetup, MEMBER(DialogPositions), MEMBER(CharacterPositions), MEMBER(PropPositions))
DESCRIBE(TheaterComicPanelDesignData, MEMBER(UniqueId), MEMBER(CharactersInPanel), MEMBER(PropsInPanel), MEMBER(PanelDialogs),
    MEMBER(TheaterComicPanelActionFlags), MEMBER(DialogLocationSetup))
DESCRIBE(TheaterComicPanelDesignDataCollection, MEMBER(DataVersionNuumber), MEMBER(TheaterPanels))
DESCRIBE(TheaterComicPanel3DAssestCollection, MEMBER(AvailableCharacters), MEMBER(AvailableProps), MEMBER(AvailableBackground))

int TheaterCharacter::GetSubStateId(const std::string& poseId) {
    auto bar = poseId.find('_');
    if (bar == poseId.npos || poseId.find('_', bar + 1) != poseId.npos) {
        logError("Animation id is in wrong format. returning early !!! " + poseId);
        return -1;
    }
    int variant = 0;
    auto* end = poseId.data() + poseId.size();
    if (std::from_chars(poseId.data() + bar + 1, end, variant).ptr == end && bar + 1 < poseId.size()) return variant;
    logError("Animation id is in wrong format. Sub state id parse error ! " + poseId);
    return -2;
}

void TheaterCharacter::SetAnimationClipName(const Text& poseId) {
    int variant = GetSubStateId(poseId);
    if (variant == -1) return;
    AnimationClipName = poseId;
    DefaultAnimationEvent = cAnimationTriggerNamePrefix + poseId.str().substr(0, poseId.str().find('_'));
    if (variant >= 0) SubStateId = variant;
}

std::string TheaterComicPanelDesignData::ScreenShotLocation() const { return "VelmoTheater/PanelsScreenShots/" + UniqueId.str(); }

void TheaterComicPanelDesignData::UpdateActionFlagList() {
    auto& flags = TheaterComicPanelActionFlags = {};
    for (auto& character : CharactersInPanel)
        for (auto& tag : character.TheaterComicPanelPoseTags) if (std::ranges::count(flags, tag) == 0) flags.push_back(tag);
}

std::string TheaterComicPanelDesignDataCollection::DataPath() {
    return std::string(FilePaths::THEATER_DESIGNER_DATA_ROOT) + FileNames::PANELS_DATA;
}
std::string TheaterComicPanelDesignDataCollection::GetIndividualDataPathRuntime(std::string_view panelId) {
    return FilePaths::THEATER_DESIGNER_DATA_PANEL_ROOT + std::string(panelId) + FileNames::PANEL_SUFFIX;
}
std::string TheaterComicPanel3DAssestCollection::DataPath() {
    return std::string(FilePaths::THEATER_DESIGNER_XML_ROOT) + FileNames::PANELS_ASSESTS_DATA;
}

std::optional<TheaterComicPanelDesignDataCollection> TheaterPanelsDataHandler::LoadPanelsDesignerData() {
    using Collection = TheaterComicPanelDesignDataCollection;
    auto all = SerializationResources::ReadFileFromXML<Collection>(Collection::DataPath());
    if (!all) return all;
    for (auto& path : resourcesIn(FilePaths::THEATER_DESIGNER_DATA_PANEL_ROOT, ".xml")) {
        auto panel = SerializationResources::ReadFileFromXML<TheaterComicPanelDesignData>(path);
        if (!panel || !path.ends_with(FileNames::PANEL_SUFFIX)) continue;
        for (auto& character : panel->CharactersInPanel)
            if (!character.AnimationClipName.empty()) character.SetAnimationClipName(character.AnimationClipName);
        if (panel->TheaterComicPanelActionFlags.empty()) panel->UpdateActionFlagList();
        all->TheaterPanels[panel->UniqueId] = std::make_shared<const TheaterComicPanelDesignData>(*panel);
    }
    return all;
}

// ---- what writers can choose in the writers tool

namespace {
struct Assests {
    explicit Assests(World&) {}
    std::optional<TheaterComicPanel3DAssestCollection> all;
};
}

const TheaterComicPanel3DAssestCollection& Theater3DAssestsDataHandler::Get3DAssests() {
    using Collection = TheaterComicPanel3DAssestCollection;
    auto& known = World::current().part<Assests>().all;
    if (!known) known = SerializationResources::ReadFileFromXML<Collection>(Collection::DataPath()).value_or(Collection());
    return *known;
}

void Theater3DAssestsDataHandler::Set3DAssests(TheaterComicPanel3DAssestCollection all) {
    auto path = TheaterComicPanel3DAssestCollection::DataPath();
    writeResource(path, ".xml", toXml(all), path);
    World::current().part<Assests>().all = std::move(all);
}
