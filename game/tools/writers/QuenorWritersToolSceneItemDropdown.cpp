#include "game/tools/writers/QuenorWritersToolSceneItemDropdown.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/TextField.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/Panel/DialogLocation.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/Manager.h"
#include "game/nas/room/RoomThing.h"
#include "game/tools/tables/Cast.h"
#include "game/tools/writers/PanelPhotographer.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include <algorithm>
#include <cctype>
#include <map>
#include <set>

DESCRIBE(QuenorWritersToolSceneItemDropdown, REQUIRED(ListRoot_), REQUIRED(Person_), REQUIRED(Picture_), REQUIRED(SpeechBubble_), REQUIRED(Variants_), REQUIRED(Variant_), REQUIRED(Header_), REQUIRED(TextSearch_),
    REQUIRED(Photographer_), REQUIRED(Kinds_))

namespace {

struct Row { const char* id; const char* text; };
constexpr Row roles[] = {{"HERO", "Hero"}, {"Ally", "Ally"}, {"Mastermind", "Mastermind"}, {"Henchmen", "Helper"}, {"Villains", "Villain"}, {"AlterEgo", "By day"}};
constexpr Row meetings[] = {{"Talk", "Talk"}, {"Thanks", "Thanks"}, {"Trouble", "Trouble"}, {"Quarrel", "Quarrel"}, {"Give", "Give"}, {"Hooray", "Hooray"}};
constexpr Row stars[] = {{"StarSmall", "A small thing"}, {"StarMiddle", "A thing"}, {"StarLarge", "A large thing"}, {"StarHuge", "A huge thing"}};
constexpr Row onTheWay[] = {{"Ahead", "On the way"}};          // to a thing
constexpr Row styles[] = {{"Default", "Says"}, {"Whisper", "Whispers"}, {"Thought", "Thinks"}, {"Wavy", "Sings"}, {"DoubleOutline", "Calls"}, {"Double", "Goes on"}, {"Rough", "A noise"},
    {"Electric", "A machine"}, {"Radio", "On the radio"}, {"RadioElectric", "On the phone"}, {"Caption", "Told"}, {"CaptionSmall", "Told, small"}, {"CaptionThought", "Remembered"},
    {"CaptionBubbles", "Told by them"}};
constexpr Row faces[] = {{"Happy", "Happy"}, {"Joy", "Laughing"}, {"Thinking", "Thinking"}, {"Determined", "Firm"}, {"Eyebrows", "Curious"}, {"Shocked", "Amazed"}, {"Sad", "Sad"},
    {"Fear", "Afraid"}, {"Angry", "Cross"}, {"Blink", "Asleep"}};
constexpr Row cameras[] = {{"Near", "From near"}, {"Middle", "Usual"}, {"Far", "From far"}, {"Low", "From below"}, {"High", "From above"}};

// What can become of the things in the act's own events: "CASTLE_Empty". A comic after them shows it.
std::vector<std::string> whatBecomesOfThings() {
    std::vector<std::string> all;
    std::set<std::string> things;
    auto story = QuenorWritersToolDataHandler::Get();
    auto events = story->OwnEvents(story->CurrentAct());
    for (auto& end : story->CurrentIssue().StoryEvents) events.push_back(end);
    for (auto& id : events) {
        auto event = ResourceContainer::GetEvent(id);
        auto room = event && !event->SceneName.empty() && hasResource("Events/" + event->SceneName.str(), ".xml") ? loadTemplate("Events/" + event->SceneName.str()) : nullptr;
        if (room) for (auto& thing : room->findAllBelow<RoomThing>(Find::All)) if (drawingOf(thing->id + "_Default")) things.insert(thing->id);       // neither people nor what never changes
    }
    for (auto& path : resourcesIn("VelmoTheater/Props", ".xml")) {
        auto name = path.substr(path.rfind('/') + 1);
        auto state = name.rfind('_');
        if (state != name.npos && things.contains(name.substr(0, state))) all.push_back(name);
    }
    return all;
}

bool isSeenFrom(const std::string& kind, const std::string& camera) { return hasResource("VelmoTheater/ComicPanels/" + kind + "~" + camera, ".xml"); }

}

std::string lower(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return text;
}

std::string readable(const std::string& id) {
    std::string text;
    for (std::size_t i = 0; i < id.size(); ++i) {
        bool startsWord = i > 0 && std::isupper(static_cast<unsigned char>(id[i])) && std::islower(static_cast<unsigned char>(id[i - 1]));
        if (startsWord) text += ' ';
        text += id[i] == '_' ? ' ' : i == 0 ? id[i] : char(std::tolower(static_cast<unsigned char>(id[i])));
    }
    return text;
}

std::shared_ptr<const Drawing> drawingOf(const std::string& thing) {
    auto prop = thing.empty() ? nullptr : loadTemplate("VelmoTheater/Props/" + thing);
    auto body = prop ? prop->find("Body") : nullptr;
    auto look = body ? body->findBelow<Image>(Find::All) : nullptr;
    return look ? look->drawing : nullptr;
}

void drawThing(const std::string& id, Ref<Image> where) {
    where->drawing = drawingOf(id);
    where->setEnabled(bool(where->drawing));
}

CastMember::CastMember(const std::string& id) : name("Nobody") {
    if (id.empty()) return;
    figure = SequenceCreator::FigureOf(id);
    auto role = std::ranges::find(roles, id, [](auto& row) { return std::string(row.id); });
    name = role == std::end(roles) ? heroName(id) : role->text;
}

void QuenorWritersToolSceneItemDropdown::Started() { TextSearch_->OnChange.add(this, &QuenorWritersToolSceneItemDropdown::Fill); }

std::vector<QuenorWritersToolSceneItemDropdown::Option> QuenorWritersToolSceneItemDropdown::Options() const {
    std::vector<Option> all;
    auto add = [&](auto& rows, const std::string& prefix = "") { for (auto& [id, text] : rows) all.push_back({text, prefix + id}); };
    auto eachIn = [](const char* folder, const char* kind, auto take) { for (auto& path : resourcesIn(folder, kind)) take(path.substr(path.rfind('/') + 1)); };
    auto byName = [](auto& option) { return lower(option.text); };
    switch (mType) {
    case SceneItemDropdownType::Character:
        for (auto& [id, text] : roles) if (!SequenceCreator::GetCharacterFromTag(id).empty()) all.push_back({text, id});
        all.push_back({"Nobody", ""});
        for (auto& id : Cast::All("id")) if (hasResource("VelmoTheater/Characters/" + id + "_Theatre_Rig", ".xml")) all.push_back({heroName(id), id});
        std::ranges::sort(std::ranges::find(all, "", &Option::UniqueID) + 1, all.end(), {}, byName);
        break;
    case SceneItemDropdownType::Hero:
        for (auto& hero : QuenorWritersToolActorLibrary::GetHeroes()) all.push_back({hero->Name, hero->UniqueID});
        break;
    case SceneItemDropdownType::Prop:
        all.push_back({"Nothing", ""});
        for (auto& id : {Chosen(), manager<IStoryInPlay>()->MacGuffinId()})                // what is there, and what the story is about
            if (!id.empty() && id != all.back().UniqueID) all.push_back({readable(id), id});
        for (auto& id : whatBecomesOfThings()) if (id != Chosen()) all.push_back({readable(id), id});
        eachIn("Things", ".drawing", [&](const std::string& id) { if (id != Chosen() && hasResource("VelmoTheater/Props/" + id, ".xml")) all.push_back({readable(id), id}); });
        break;
    case SceneItemDropdownType::Background:
        eachIn("VelmoTheater/Places", ".xml", [&](const std::string& id) { if (!id.starts_with("Flash") && id != "Houses") all.push_back({readable(id), id}); });
        break;
    case SceneItemDropdownType::Panel:
        if (mPanel.Characters.empty()) add(stars, "ComicPanel_"); else add(meetings, "ComicPanel_");
        if (!mPanel.Characters.empty() && !QuenorWritersToolDataHandler::ThingIn(mPanel).empty()) add(onTheWay, "ComicPanel_");
        break;
    case SceneItemDropdownType::SpeechBubble: if (Bubble()) add(styles); break;
    }
    auto chosen = Chosen();                    // whatever somebody wrote into the file: it can be seen here, and stays
    if (!chosen.empty() && std::ranges::find(all, chosen, &Option::UniqueID) == all.end()) all.insert(all.begin(), {readable(chosen.substr(chosen.find('_') + 1)), chosen});
    return all;
}

const WritersToolSpeechBubble* QuenorWritersToolSceneItemDropdown::Bubble() const {
    auto found = std::ranges::find_if(mPanel.SpeechBubbles, [&](auto& bubble) { return BubbleAt(bubble.ColumnID, bubble.RowID) == mSlot; });
    return found == mPanel.SpeechBubbles.end() ? nullptr : &*found;
}

std::string QuenorWritersToolSceneItemDropdown::Chosen() const {
    auto story = manager<IStoryInPlay>();
    switch (mType) {
    case SceneItemDropdownType::Character: return mSlot < int(mPanel.Characters.size()) ? mPanel.Characters[std::size_t(mSlot)].str() : "";
    case SceneItemDropdownType::Hero: return story ? story->ActiveHeroId() : "";
    case SceneItemDropdownType::Prop: return QuenorWritersToolDataHandler::ThingIn(mPanel);
    case SceneItemDropdownType::Background: return mPanel.Background;
    case SceneItemDropdownType::SpeechBubble: return Bubble() ? std::string(nameOf(Bubble()->BubbleType)) : "";
    default: return mPanel.Kind();
    }
}

void QuenorWritersToolSceneItemDropdown::SetDropDownValues(SceneItemDropdownType kind, const WritersToolScenePanel& panel, int slot) {
    mType = kind;
    mPanel = panel;
    mSlot = slot;
    static const std::map<SceneItemDropdownType, const char*> questions{{SceneItemDropdownType::Hero, "Who plays the story?"},
        {SceneItemDropdownType::Prop, "With which thing?"}, {SceneItemDropdownType::Background, "Where is it?"}, {SceneItemDropdownType::Panel, "What happens?"},
        {SceneItemDropdownType::SpeechBubble, "How is it said?"}};
    auto question = questions.find(kind);
    mQuestion = question != questions.end() ? question->second : slot == 0 ? "Who stands on the left?" : "Who stands on the right?";
    if (kind == SceneItemDropdownType::SpeechBubble && !Bubble()) mQuestion = "Nobody speaks yet";
    if (TextSearch_->text().empty()) Header_->text = mQuestion;
    for (auto& tab : Kinds_->children()) tab->get<Image>()->colour = Colour::of(tab->name == nameOf(kind) ? "sun" : "paper");

    bool showsAll = ShowsPanels() || kind == SceneItemDropdownType::SpeechBubble;
    auto offered = std::string(nameOf(kind)) + Chosen() + ChosenVariant() + std::to_string(slot) + CastMember("HERO").figure + (showsAll ? toXml(SequenceCreator::GetComicPanel(panel)) : "");
    if (std::exchange(mOffered, offered) == offered) return;
    TextSearch_->object().setActive(!showsAll);
    FillVariants();
    if (TextSearch_->text().empty()) Fill(""); else TextSearch_->setText("");
}

void QuenorWritersToolSceneItemDropdown::Fill(std::string words) {
    constexpr int most = 80;
    auto grid = ListRoot_->get<GridLayout>();
    grid->cell = Person_->transform.rectangle().size;
    bool isBubble = mType == SceneItemDropdownType::SpeechBubble;
    if (ShowsPanels() || isBubble) {           // two beside each other, however narrow it is
        constexpr float frame = 8, name = 36;
        float width = (ListRoot_->transform.rectangle().size.x - grid->spacing) / 2;
        grid->cell = {width - 1, isBubble ? SpeechBubble_->transform.rectangle().size.y : (width - frame) * 9 / 16 + name};
    }
    auto chosen = Chosen();
    int count = 0;
    auto options = Options();
    std::erase_if(options, [&](auto& option) {
        bool fits = lower(option.text).find(lower(words)) != std::string::npos;
        return !fits || (++count > most && option.UniqueID != chosen);
    });
    Header_->text = options.empty() && !words.empty() ? "Nothing is called that" : mQuestion;
    fill(ListRoot_, isBubble ? SpeechBubble_ : ShowsPanels() ? Picture_ : Person_, options, [&](Object& item, const Option& option) { FillItem(item, option, option.UniqueID == chosen); });
}

void QuenorWritersToolSceneItemDropdown::FillItem(Object& item, const Option& option, bool isChosen) {
    item.name = option.text;
    item.find("Name")->get<Label>()->text = option.text;
    item.find("Chosen")->setActive(isChosen);
    item.get<Button>()->OnClick.add(this, [this, id = option.UniqueID] { ValueChanged(id); });
    if (mType == SceneItemDropdownType::SpeechBubble) {
        QuenorSpeechBubbleType style{};
        valueOf(option.UniqueID, style);
        auto place = item.findBelow<DialogLocation>(Find::All);
        auto lines = SequenceCreator::GetComicPanel(mPanel).ComicPanelDialogCollection;        // as this hero says it
        auto line = std::ranges::find_if(lines, [&](auto& each) { return BubbleAt(each.SetId, each.RowId) == mSlot; });
        float scale = ListRoot_->get<GridLayout>()->cell.x / 700;              // with room beside the largest
        place->transform().setScale({scale, scale, 1});
        place->Construct(line == lines.end() ? "..." : line->Text.str(), style, nullptr);
        return place->SetDialogBoxActive(true);
    }
    auto picture = item.find("Picture")->get<Image>();
    if (ShowsPanels()) {
        auto panel = mPanel;
        if (mType == SceneItemDropdownType::Panel) panel.SetKind(option.UniqueID, isSeenFrom(option.UniqueID, panel.Camera()) ? panel.Camera() : "");
        else panel.Background = option.UniqueID;
        Photographer_->Show(SequenceCreator::GetComicPanel(panel), picture);
    } else if (mType == SceneItemDropdownType::Prop) {
        drawThing(option.UniqueID, picture);
    } else {
        Photographer_->ShowHead(CastMember(option.UniqueID).figure, picture);
    }
}

// ---- in which way

std::vector<QuenorWritersToolSceneItemDropdown::Option> QuenorWritersToolSceneItemDropdown::Variants() const {
    std::vector<Option> all;
    if (mType == SceneItemDropdownType::Character && !Chosen().empty()) for (auto& [id, text] : faces) all.push_back({text, id});
    if (mType == SceneItemDropdownType::Panel) for (auto& [id, text] : cameras) if (isSeenFrom(mPanel.Kind(), id)) all.push_back({text, id});
    return all;
}

std::string QuenorWritersToolSceneItemDropdown::ChosenVariant() const {
    if (mType == SceneItemDropdownType::Panel) return mPanel.Camera();
    auto* face = mType == SceneItemDropdownType::Character ? mPanel.FacialExp.find(mSlot) : nullptr;
    return face && !face->empty() ? std::string(nameOf(face->back().CharacterBlendShape)) : "";
}

void QuenorWritersToolSceneItemDropdown::FillVariants() {
    auto variants = Variants();
    auto grid = Variants_->get<GridLayout>();
    bool isPerson = mType == SceneItemDropdownType::Character;
    std::size_t across = isPerson ? 5 : 3, rows = (variants.size() + across - 1) / across;
    float width = (Variants_->transform.rectangle().size.x + grid->spacing) / float(across) - grid->spacing - 0.5f;
    constexpr float name = 30;
    grid->cell = {width, (isPerson ? width * 0.8f : (width - 8) * 9 / 16) + name};
    auto chosen = ChosenVariant(), figure = CastMember(Chosen()).figure;
    fill(Variants_, Variant_, variants, [&](Object& item, const Option& option) {
        bool isChosen = option.UniqueID == chosen;
        item.name = option.text;
        item.find("Name")->get<Label>()->text = option.text;
        item.find("Chosen")->setActive(isChosen);
        item.get<Button>()->OnClick.add(this, [this, id = isChosen ? "" : option.UniqueID] { VariantChanged(id); });
        auto picture = item.find("Picture")->get<Image>();
        auto panel = mPanel;
        panel.SetKind(panel.Kind(), option.UniqueID);
        if (isPerson) Photographer_->ShowHead(figure, picture, option.UniqueID == "Blink" ? "Asleep" : option.UniqueID);
        else Photographer_->Show(SequenceCreator::GetComicPanel(panel), picture);
    });
    float below = TextSearch_->object().isSwitchedOn() ? 66 : 12;              // the list takes what is left
    Variants_->transform.setPosition(Vector2{0, below});
    auto& list = ListRoot_->parent()->transform;
    list.setOffsetMin({list.offsetMin().x, below + float(rows) * (grid->cell.y + grid->spacing)});
}
