#include "game/tools/writers/SceneItemKinds.h"
#include "engine/core/Letters.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/Panel/Deed.h"
#include "game/VelmoTheater/Panel/DialogLocation.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/VelmoTheater/Rig.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/Manager.h"
#include "game/kernel/StringExtensions.h"
#include "game/nas/room/RoomThing.h"
#include "game/tools/mission_editor/Cast.h"
#include "game/tools/writers/CastAndThings.h"
#include "game/tools/writers/PanelPhotographer.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include <algorithm>
#include <map>
#include <set>

namespace {

using Panel = SceneItemKind::Panel;
using Options = SceneItemKind::Options;

bool isAmong(const Options& all, const std::string& id) {
    return std::ranges::find(all, id, &WritersToolOptionData::UniqueID) != all.end();
}

const TheaterComicPanel3DAssestCollection& Assests() { return Theater3DAssestsDataHandler::Get3DAssests(); }
Ref<Image> pictureOf(Object& item) { return item.find("Picture")->get<Image>(); }
std::string fileOf(const std::string& panel) { return "VelmoTheater/ComicPanels/" + panel; }
bool isSeenFrom(const std::string& kind, const std::string& camera) { return hasResource(fileOf(kind + "~" + camera), ".xml"); }

constexpr auto starPanel = "ComicPanel_Star";  // shows a thing without people

// ---- characters

// True if the character in this slot says what is in the bubble. Always false for captions and voices on the radio.
bool isSaidBy(const Panel& panel, const WritersToolSpeechBubble& bubble, int slot) {
    auto style = nameOf(bubble.BubbleType);
    bool isElsewhere = style.starts_with("Caption") || style.starts_with("Radio");
    if (isElsewhere) return false;
    auto design = loadTemplate(hasResource(fileOf(panel.Kind()), ".xml") ? fileOf(panel.Kind()) : "VelmoTheater/Layouts/Deed");
    if (!design) return false;
    std::string speaker;
    for (auto& location : design->findAllBelow<DialogLocation>(Find::All))
        if (location->GetSetId() == bubble.ColumnID && location->UniqueDialogId() == bubble.RowID) speaker = location->speaker;
    auto isTheirs = [&](auto& each) { return each->SlotId_ == slot && each->object().name == speaker; };
    return std::ranges::any_of(design->findAllBelow<TheaterComicCharacterSlot>(Find::All), isTheirs);
}

// Removes the character in this slot, and everything that they say. The next character moves into the slot, and keeps their own face and
// words.
void removeCharacter(Panel& panel, int slot) {
    if (slot >= int(panel.Characters.size())) return;
    panel.Characters.erase(panel.Characters.begin() + slot);
    auto faces = std::exchange(panel.FacialExp, {});
    for (auto& [from, face] : faces) if (from != slot) panel.FacialExp[from > slot ? from - 1 : from] = face;

    std::erase_if(panel.SpeechBubbles, [&](auto& bubble) {
        return (bubble.BubbleText.empty() && bubble.overriderTexts.empty()) || isSaidBy(panel, bubble, slot);
    });
    if (slot >= int(panel.Characters.size())) return;          // no character moves; the next bubble may belong to a thing
    auto next = std::ranges::find_if(panel.SpeechBubbles, [&](auto& bubble) { return isSaidBy(panel, bubble, slot + 1); });
    if (next == panel.SpeechBubbles.end()) return;
    if (auto* caption = panel.GetSpeechBubbleAtPosition(slot, 0)) { // a caption in the place for speech moves to the next row if it can
        if (panel.GetSpeechBubbleAtPosition(slot, 1)) return;
        caption->RowID = 1;
    }
    next->ColumnID = slot;
    next->Tail = {};
}

// Choices between people, who are shown by their heads.
struct ShownByHeads : SceneItemKind {
    void Draw(Object& item, const Panel&, int, const std::string& id, PanelPhotographer& photographer) const override {
        photographer.ShowHead(CastMember(id).figure, pictureOf(item));
    }
};

struct CharacterKind final : ShownByHeads {
    std::string Question(const Panel&, int slot) const override {
        return std::string("Who stands on the ") + (slot == 0 ? "left?" : "right?");
    }
    std::string ChosenOption(const Panel& panel, int slot) const override {
        return slot < int(panel.Characters.size()) ? panel.Characters[std::size_t(slot)].str() : "";
    }
    Options All(const Panel&, int) const override {
        Options all, people;
        for (auto& [id, text] : castRoles()) if (!SequenceCreator::GetCharacterFromTag(id).empty()) all.push_back({text, id});
        all.push_back({"<None>", ""});
        for (auto& id : Cast::All("id"))
            if (std::ranges::count(Assests().AvailableCharacters, engine::Text(rigOf(id)))) people.push_back({heroName(id), id});
        std::ranges::sort(people, {}, [](auto& option) { return lowerCase(option.text); });
        all.insert(all.end(), people.begin(), people.end());
        return all;
    }
    void Choose(Panel& panel, int slot, const std::string& id) const override {
        if (id.empty()) return removeCharacter(panel, slot);
        if (panel.Kind() == starPanel) panel.SetKind("ComicPanel_Talk", "");
        while (int(panel.Characters.size()) <= slot) panel.Characters.push_back("");
        panel.Characters[std::size_t(slot)] = id;
        std::erase(panel.Characters, engine::Text(""));
    }

    Options Variants(const Panel& panel, int slot) const override {
        if (ChosenOption(panel, slot).empty()) return {};
        return {{"Happy", "Happy"}, {"Laughing", "Joy"}, {"Thinking", "Thinking"}, {"Firm", "Determined"}, {"Curious", "Eyebrows"},
            {"Amazed", "Shocked"}, {"Sad", "Sad"}, {"Afraid", "Fear"}, {"Cross", "Angry"}, {"Asleep", "Blink"}};
    }
    std::string ChosenVariant(const Panel& panel, int slot) const override {
        auto* face = panel.FacialExp.find(slot);
        return face && !face->empty() ? std::string(nameOf(face->back().CharacterBlendShape)) : "";
    }
    void ChooseVariant(Panel& panel, int slot, const std::string& id) const override {
        BlendShapeSetting face{.Value = 1};
        std::map<int, List<BlendShapeSetting>> faces;          // the characters' faces; keys: slots
        for (auto& [each, old] : panel.FacialExp) faces[each] = old;
        faces.erase(slot);
        if (valueOf(id, face.CharacterBlendShape)) faces[slot] = {face};
        panel.FacialExp = {};
        for (auto& [each, now] : faces) panel.FacialExp[each] = now;
    }
    void DrawVariant(Ref<Image> where, const Panel& panel, int slot, const std::string& id, PanelPhotographer& photographer)
        const override {
        photographer.ShowHead(CastMember(ChosenOption(panel, slot)).figure, where, id == "Blink" ? "Asleep" : id);
    }
    float Strength(const Panel& panel, int slot) const override {
        return ChosenVariant(panel, slot).empty() ? 0 : panel.FacialExp.find(slot)->back().Value;
    }
    void SetStrength(Panel& panel, int slot, float strength) const override {
        // If the character no longer has a chosen face, there is nothing to set.
        if (!ChosenVariant(panel, slot).empty()) panel.FacialExp.find(slot)->back().Value = strength;
    }
};

// The hero whose version of the story the writer sees. This choice changes no panel.
struct HeroKind final : ShownByHeads {
    std::string Question(const Panel&, int) const override { return "Who plays the story?"; }
    std::string ChosenOption(const Panel&, int) const override { return QuenorWritersToolDataHandler::Get()->ActiveHeroId(); }
    Options All(const Panel&, int) const override {
        Options all;
        for (auto& hero : QuenorWritersToolDataHandler::Get()->Players()) all.push_back({hero->Name, hero->UniqueID});
        return all;
    }
};

// ---- things

// Returns the things in the rooms of the act's own events, in all their states, such as "CASTLE_Empty".
std::vector<std::string> thingStatesInAct() {
    std::vector<std::string> all;
    std::set<std::string> things;
    auto story = QuenorWritersToolDataHandler::Get();
    auto events = story->OwnEvents(story->CurrentAct());
    for (auto& end : story->CurrentIssue().StoryEvents) events.push_back(end);
    for (auto& id : events) {
        auto event = ResourceContainer::GetEvent(id);
        auto file = event ? "Events/" + event->SceneName.str() : "";
        auto room = hasResource(file, ".xml") ? loadTemplate(file) : nullptr;
        if (room) for (auto& thing : room->findAllBelow<RoomThing>(Find::All))
            // If there is no "Default" state, it is a person or a thing that never changes, and is left out.
            if (drawingOf(thing->id + "_Default")) things.insert(thing->id);
    }
    for (auto& path : resourcesIn("VelmoTheater/Props", ".xml")) {
        auto name = path.substr(path.rfind('/') + 1);
        auto state = name.rfind('_');
        if (state != name.npos && things.contains(name.substr(0, state))) all.push_back(name);
    }
    return all;
}

struct PropKind final : SceneItemKind {
    std::string Question(const Panel& panel, int slot) const override {
        return ChosenOption(panel, slot).empty() ? "Select Prop" : "With which thing?";
    }
    std::string ChosenOption(const Panel& panel, int number) const override {
        auto things = QuenorWritersToolDataHandler::ThingsIn(panel);
        return number < int(things.size()) ? things[std::size_t(number)] : "";
    }
    Options All(const Panel& panel, int slot) const override {
        Options all{{"<None>", ""}};
        auto chosen = ChosenOption(panel, slot);
        auto add = [&](const std::string& id) { if (!isAmong(all, id)) all.push_back({readable(id), id}); };
        if (!chosen.empty()) add(chosen);      // first the panel's current thing, and the thing that the story is about
        add(manager<IMissions>()->MacGuffinId());
        for (auto& id : thingStatesInAct()) add(id);
        for (auto& id : Assests().AvailableProps) add(id.str());
        return all;
    }
    // Searches the things of all events, in all their states.
    Options More(const Panel&, const std::string& words) const override {
        Options all;
        for (auto& path : resourcesIn("VelmoTheater/Props", ".xml"))
            if (auto id = path.substr(path.rfind('/') + 1); StringExtensions::ContainsString(readable(id), words, true) && drawingOf(id))
                all.push_back({readable(id), id});
        return all;
    }
    void Choose(Panel& panel, int number, const std::string& id) const override {
        auto things = QuenorWritersToolDataHandler::ThingsIn(panel);
        things.resize(std::max(things.size(), std::size_t(number) + 1));
        things[std::size_t(number)] = id;
        QuenorWritersToolDataHandler::PutThings(panel, things);
    }
    void Draw(Object& item, const Panel&, int, const std::string& id, PanelPhotographer&) const override { drawThing(id, pictureOf(item)); }
};

// ---- actions and places

struct ShownByPanels : SceneItemKind {
    Tile Look() const override { return Tile::Picture; }
    void Draw(Object& item, const Panel& panel, int slot, const std::string& id, PanelPhotographer& photographer) const override {
        auto changed = panel;
        changed.SpeechBubbles = {};            // so the pictures needn't be taken again when the writer changes the words
        Choose(changed, slot, id);
        QuenorWritersToolDataHandler::PutThings(changed, QuenorWritersToolDataHandler::ThingsIn(changed));
        photographer.Show(SequenceCreator::GetComicPanel(changed), pictureOf(item));
    }
};

struct BackgroundKind final : ShownByPanels {
    std::string Question(const Panel&, int) const override { return "Where is it?"; }
    std::string ChosenOption(const Panel& panel, int) const override { return panel.Background; }
    Options All(const Panel&, int) const override {
        Options all;
        for (auto& id : Assests().AvailableBackground) all.push_back({readable(id.str()), id.str()});
        return all;
    }
    void Choose(Panel& panel, int, const std::string& id) const override { panel.Background = id; }
};

struct PanelKind final : ShownByPanels {
    static constexpr std::string_view prefix = "ComicPanel_";
    std::string Question(const Panel&, int) const override { return "What happens?"; }
    std::string ChosenOption(const Panel& panel, int) const override { return panel.Kind(); }
    static std::string NameOf(const std::string& id) {
        return id == "Star" ? "A thing" : id == "Ahead" ? "On the way" : readable(id);     // Ahead shows the panel's thing from afar
    }
    // Offers all designed panels: first the current one, unless it is a usual one. Then come the usual ones, and those that have a place for
    // everything in this panel.
    Options All(const Panel& panel, int) const override {
        auto people = panel.Characters.size(), things = QuenorWritersToolDataHandler::ThingsIn(panel).size();
        Options all, fitting, others;
        auto addUsual = [&](const char* id) { all.push_back({NameOf(id), std::string(prefix) + id}); };
        if (people == 0) addUsual("Star"); else for (auto* id : {"Talk", "Thanks", "Trouble", "Quarrel", "Give", "Hooray"}) addUsual(id);
        if (people && things) addUsual("Ahead");
        auto chosen = panel.Kind();            // empty if the comic has no panels
        if (!chosen.empty() && !isAmong(all, chosen)) all.insert(all.begin(), {NameOf(chosen.substr(prefix.size())), chosen});

        auto designed = ResourceContainer::GetPanelDesignData();
        if (designed) for (auto& [id, design] : designed->TheaterPanels) {
            if (!id.starts_with(prefix) || id.find('~') != id.npos || id == "ComicPanel_Blank_Panel" || id == "ComicPanel_Trip") continue;
            // The panels for sentences end with the numbers of their characters and things: "Push_1+2". Stories name a deed without them.
            auto name = id.substr(prefix.size());
            if (name.find('+') != name.npos) name.resize(name.rfind('_'));
            auto deed = Deed::Of(id);
            // Without a template for a second thing, there is little room for three.
            bool isFull = deed.Exists() && people + things > 2 && !deed.Has("Second");
            bool fits = id == starPanel ? people == 0
                                   : !isFull && design->CharactersInPanel.size() == people && design->PropsInPanel.size() >= things;
            (fits ? fitting : others).push_back({NameOf(name), deed.Exists() ? std::string(prefix) + name : id});
        }
        for (auto* more : {&fitting, &others})
            for (auto& option : *more)
                if (std::ranges::none_of(all, [&](auto& each) { return each.text == option.text || each.UniqueID == option.UniqueID; }))
                    all.push_back(option);
        return all;
    }
    bool CanBeSearched() const override { return true; }
    void Choose(Panel& panel, int, const std::string& id) const override {
        while (id == starPanel && !panel.Characters.empty()) removeCharacter(panel, int(panel.Characters.size()) - 1);
        panel.SetKind(id, isSeenFrom(id, panel.Camera()) ? panel.Camera() : "");
    }

    Options Variants(const Panel& panel, int) const override {
        Options all{{"From near", "Near"}, {"Usual", "Mid"}, {"From far", "Far"}, {"From far below", "Low"}, {"From below", "MidLow"},
            {"From above", "High"}, {"From the roofs", "ExHigh"}};
        std::erase_if(all, [&](auto& camera) { return !isSeenFrom(panel.Kind(), camera.UniqueID); });
        return all;
    }
    std::string ChosenVariant(const Panel& panel, int) const override { return panel.Camera(); }
    void ChooseVariant(Panel& panel, int, const std::string& id) const override { panel.SetKind(panel.Kind(), id); }
    void DrawVariant(Ref<Image> where, const Panel& panel, int slot, const std::string& id, PanelPhotographer& photographer)
        const override {
        auto changed = panel;
        ChooseVariant(changed, slot, id);
        photographer.Show(SequenceCreator::GetComicPanel(changed), where);
    }
};

// Offers the comics of all stories and of the card game, so that the writer can start with the panels of another comic. The picture of a
// comic is its first panel. The comics of this story come first.
struct ComicKind final : SceneItemKind {
    std::string Question(const Panel&, int) const override { return "Select a sequence for the story"; }
    std::string ChosenOption(const Panel&, int) const override { return ""; }
    Options All(const Panel&, int) const override {
        Options all;
        for (auto& path : resourcesIn("VelmoTheater/HeroOverrides", ".xml")) {
            auto id = path.substr(path.rfind('/') + 1);
            all.push_back({readable(id), id});
        }
        auto own = QuenorWritersToolDataHandler::Get()->CurrentSeries()->GetResourceId().str() + "_";
        std::ranges::stable_partition(all, [&](auto& comic) { return comic.UniqueID.starts_with(own); });
        return all;
    }
    Tile Look() const override { return Tile::Picture; }
    bool CanBeSearched() const override { return true; }
    void Draw(Object& item, const Panel&, int, const std::string& id, PanelPhotographer& photographer) const override {
        auto comic = ResourceContainer::LoadHeroOverride(id);
        if (comic && !comic->Panels.empty())
            photographer.Show(SequenceCreator::GetSequenceFromTheaterPanelSequence(*comic).ComicPanels.at(0), pictureOf(item));
    }
};

// ---- styles of speech bubbles

// Styles of speech bubbles that have a name for the writers. allStyles() adds the other styles, except for those that only place the tail.
const std::vector<std::pair<QuenorSpeechBubbleType, const char*>>& styleNames() {
    using enum QuenorSpeechBubbleType;
    static const std::vector<std::pair<QuenorSpeechBubbleType, const char*>> all{{Default, "Says"}, {Whisper, "Whispers"},
        {Thought, "Thinks"}, {Wavy, "Sings"}, {DoubleOutline, "Calls"}, {Double, "Goes on"}, {Rough, "A noise"}, {Electric, "A machine"},
        {Radio, "On the radio"}, {RadioElectric, "On the phone"}, {Caption, "Told"}, {CaptionSmall, "Told, small"},
        {CaptionThought, "Remembered"}, {CaptionBubbles, "Told by them"}};
    return all;
}

Options allStyles() {
    Options all;
    for (auto& [style, name] : styleNames()) all.push_back({name, std::string(nameOf(style))});
    for (auto style : valuesOf<QuenorSpeechBubbleType>()) {
        std::string id(nameOf(style));
        // True for styles that differ from the usual one only in their tail, which writers place by hand.
        bool isCorner = id.starts_with("Default");
        if (!isCorner && !isAmong(all, id)) all.push_back({readable(id), id});
    }
    return all;
}

struct SpeechBubbleKind final : SceneItemKind {
    static const WritersToolSpeechBubble* BubbleIn(const Panel& panel, int slot) {
        auto isMeant = [&](auto& bubble) { return BubbleAt(bubble.ColumnID, bubble.RowID) == slot; };
        auto found = std::ranges::find_if(panel.SpeechBubbles, isMeant);
        return found == panel.SpeechBubbles.end() ? nullptr : &*found;
    }
    std::string Question(const Panel& panel, int slot) const override {
        return BubbleIn(panel, slot) ? "How is it said?" : "Select an Item in the scene";
    }
    std::string ChosenOption(const Panel& panel, int slot) const override {
        return BubbleIn(panel, slot) ? std::string(nameOf(BubbleIn(panel, slot)->BubbleType)) : "";
    }
    // If the text is long, offers only captions, because it doesn't fit into other bubbles.
    Options All(const Panel& panel, int slot) const override {
        constexpr std::size_t maxLength = 55;
        auto* bubble = BubbleIn(panel, slot);
        auto all = bubble ? allStyles() : Options();
        if (bubble && countCharacters(bubble->BubbleText) > maxLength)
            std::erase_if(all, [](auto& style) { return !style.UniqueID.starts_with("Caption"); });
        return all;
    }
    void Choose(Panel& panel, int slot, const std::string& id) const override {
        for (auto& bubble : panel.SpeechBubbles) if (BubbleAt(bubble.ColumnID, bubble.RowID) == slot) valueOf(id, bubble.BubbleType);
    }
    Tile Look() const override { return Tile::SpeechBubble; }
    void Draw(Object& item, const Panel& panel, int slot, const std::string& id, PanelPhotographer&) const override {
        QuenorSpeechBubbleType style{};
        valueOf(id, style);
        auto lines = SequenceCreator::GetComicPanel(panel).ComicPanelDialogCollection; // the lines as the current hero's player reads them
        auto line = std::ranges::find_if(lines, [&](auto& each) { return BubbleAt(each.SetId, each.RowId) == slot; });
        auto location = item.findBelow<DialogLocation>(Find::All);
        location->Construct(line == lines.end() ? "..." : line->Text.str(), style, nullptr);
        location->SetDialogBoxActive(true);
    }
};

}

const SceneItemKind& SceneItemKind::Of(SceneItemDropdownType type) {
    static const CharacterKind character;
    static const PropKind prop;
    static const BackgroundKind background;
    static const SpeechBubbleKind speechBubble;
    static const PanelKind panel;
    static const HeroKind hero;
    static const ComicKind comic;
    using enum SceneItemDropdownType;
    static const std::map<SceneItemDropdownType, const SceneItemKind*> all{{Character, &character}, {Prop, &prop},
        {Background, &background}, {SpeechBubble, &speechBubble}, {SceneItemDropdownType::Panel, &panel}, {Hero, &hero}, {Comic, &comic}};
    return *all.at(type);
}

SceneItemKind::Options SceneItemKind::More(const Panel&, const std::string&) const { return {}; }

SceneItemKind::Options SceneItemKind::OfferedOptions(const Panel& panel, int slot, const std::string& words) const {
    auto all = All(panel, slot);
    if (!words.empty()) {
        std::erase_if(all, [&](auto& option) { return !StringExtensions::ContainsString(option.text, words, true); });
        for (auto& each : More(panel, words)) if (!isAmong(all, each.UniqueID)) all.push_back(each);
        return all;
    }
    auto chosen = ChosenOption(panel, slot);
    if (!chosen.empty() && !isAmong(all, chosen)) all.insert(all.begin(), {readable(chosen.substr(chosen.find('_') + 1)), chosen});
    return all;
}
