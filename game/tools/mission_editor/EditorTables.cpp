#include "game/tools/mission_editor/EditorTables.h"
#include "engine/core/Describe.h"
#include "engine/core/Settings.h"
#include "engine/resources/Resources.h"
#include "engine/system/Files.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "game/kernel/ListExtensions.h"
#include "game/tools/mission_editor/ActView.h"
#include "game/tools/mission_editor/Cast.h"
#include "game/tools/mission_editor/MissionManager.h"
#include "game/tools/writers/StoryFiles.h"
#include <algorithm>
#include <cctype>
#include <cstdio>
#include <filesystem>
#include <set>
#include <stdexcept>

using namespace Tarnwick::MissionSystem;

namespace {

template<auto Member> Ref<MissionTableBase> rows() { return &*((*MissionEngineDataManager::Get()).*Member); }

void* memberIn(const engine::Type& row, void*& record, const char* name, const std::type_info& kind) {
    if (!*name) return *row.id == kind ? record : nullptr;
    auto* member = engine::findMember(row, record, name);
    return member && *member->type().id == kind ? static_cast<char*>(record) + member->offset : nullptr;
}

// Makes an id from a name: LadyCrumbleSon from "Lady Crumble & Son".
std::string idFor(const std::string& name) {
    std::string id;
    bool startsWord = true;
    for (unsigned char c : name) {
        if (std::isalnum(c) && c < 128) id += char(std::exchange(startsWord, false) ? std::toupper(c) : c);
        else if (c != '\'') startsWord = true;
    }
    return id.empty() || std::isdigit(static_cast<unsigned char>(id[0])) ? "New" + id : id;
}

// Makes an id for a planned comic from the time since the tool's start. The title isn't used for it, because titles can change, and two
// comics can have the same one.
std::string idForComic() {
    char id[40];
    std::snprintf(id, sizeof id, "ComicUniqueID_%.7g", host().clock.now());
    return id;
}

// Adds a new person, whose look is mixed from people of the same table. If the table has no people, the look is mixed from two other
// people.
void addToCast(const std::string& id, const std::string& name, std::vector<std::string> others) {
    std::erase_if(others, [](auto& other) { return !Cast::Has(other); });
    if (others.empty()) others = {"Thief", "Gloop"};
    auto any = [&] { return RandomItem(others); };
    auto clothes = any(), head = any();
    if (head == clothes) head = others[0] == head ? others.back() : others[0];
    Cast::Settings look{{"name", name}};
    for (auto* setting : {"build", "clothes", "suit", "trim", "accent", "boots", "cape", "pattern", "emblem", "back"})
        look.emplace_back(setting, Cast::Get(clothes, setting));
    for (auto* setting : {"skin", "hair", "hairstyle", "mask", "maskColour", "extras"})
        look.emplace_back(setting, Cast::Get(head, setting));
    Cast::Add(id, look, others.back());
}

void addToLibrary(QuenorWritersToolTag role, const std::string& id, const std::string& name) {
    auto add = [&](auto actor) {
        actor.Availability = Availability::Available;
        ActorLibraryFile::AddActorToLibrary(role, actor);
    };
    switch (role) {
    case QuenorWritersToolTag::Mastermind: return add(Mastermind(id, name));
    case QuenorWritersToolTag::Villains: return add(Villain(id, name));
    case QuenorWritersToolTag::Henchmen: return add(Henchmen(id, name));
    case QuenorWritersToolTag::Ally: return add(Ally(id, name));
    case QuenorWritersToolTag::Location: return add(Location(id, name));
    default: return add(GenericActor(id, name));
    }
}

// Adds a new mastermind to those heroes who can already meet all other masterminds. So stories with the new mastermind are possible
// immediately.
void introduceToHeroes(const std::string& mastermind, const std::vector<std::string>& others) {
    auto heroes = MissionEngineDataManager::Get()->HeroData;
    for (auto hero : heroes->GetHeroData()) {
        bool knowsAll = std::ranges::all_of(others, [&](auto& other) { return std::ranges::count(hero.Masterminds, Text(other)) > 0; });
        if (!knowsAll) continue;
        hero.Masterminds.push_back(mastermind);
        heroes->AddOrUpdateHeroData(hero);
    }
}

// True if any XML file of the game contains the id. Ignores the tables of this editor, the lists of the cast, and the person's own
// templates.
bool isNamed(const std::string& id) {
    namespace fs = std::filesystem;
    std::error_code none;
    for (auto& folder : host().resourceFolders) {
        bool isBuilt = fs::exists(folder / "Figures/tovira.figure") && !fs::exists(folder / "Figures/Cast.xml");
        if (isBuilt) continue;                 // the build folder still contains the files of deleted stories for a while
        for (auto& entry : fs::recursive_directory_iterator(folder, none)) {
            auto& file = entry.path();
            if (file.extension() != ".xml" || file.parent_path().filename() == "MissionsEngine" || holdsWord(file.stem(), id)) continue;
            auto path = fs::path(file).lexically_relative(folder).replace_extension();
            bool isList = path == Cast::File || path == ActorLibraryFile::File || path == TheaterComicPanel3DAssestCollection::DataPath();
            if (!isList && holdsWord(readFile(file), id)) return true;
        }
    }
    return false;
}

}

// For a planned comic: ofHero returns the ids in a list of its hero, ofMastermind the ids of people who work for its mastermind, and
// tagsOfMastermind the tags of these people.
static const CommicBookIssueNew& comic(const void* row) { return *static_cast<const CommicBookIssueNew*>(row); }
template<List<Text> HeroOld::*Member> static std::vector<std::string> ofHero(const void* row) {
    auto* hero = static_cast<const HeroOld*>(MissionEngineDataManager::Get()->HeroData->FindRow(comic(row).HeroId));
    return hero ? std::vector<std::string>((hero->*Member).begin(), (hero->*Member).end()) : std::vector<std::string>();
}
template<auto Member> static std::vector<std::string> ofMastermind(const void* row) {
    return (*MissionEngineDataManager::Get().*Member)(comic(row).MasterMindId);
}

template<List<Text> MasterMindOld::*Member> static std::vector<std::string> tagsOfMastermind(const void* row) {
    auto* mastermind = MissionEngineDataManager::Get()->MasterMindData->GetMastermindFromUniqueName(comic(row).MasterMindId);
    return mastermind ? std::vector<std::string>((mastermind->*Member).begin(), (mastermind->*Member).end()) : std::vector<std::string>();
}

const std::vector<EditorTable>& EditorTables() {
    using enum IMissionEngineDataEditorRightHandPanelIds;
    using Field = EditorField;
    using M = MissionEngineDataManager;
    static const Field baddieTags{Field::Choices, "BadiePoolTags", "What they are like", {BaddieTagAddOrModifyData}};
    static const std::vector<EditorTable> all = {
        {HeroAddOrModifyData, HeroViewData, "Heroes", "hero: name", rows<&M::HeroData>, nullptr, QuenorWritersToolTag::Generic,
            {{Field::Choices, "Masterminds", "Has to do with", {MasterMindAddOrModifyData}},
                {Field::Choices, "Locations", "Is often at", {MissionLocationsAddOrModifyData}},
                {Field::Related, "Ally", "Best friend", {HeroAddOrModifyData}},
                {Field::Words, "AlterEgoName", "Alter Ego: who they are by day"},
                {Field::AlterEgo, "AlterEgoName", "Choose an Alter Ego"}}},
        {MasterMindAddOrModifyData, MasterMindViewData, "Masterminds", "mastermind: name", rows<&M::MasterMindData>, nullptr,
            QuenorWritersToolTag::Mastermind,
            {{Field::Choices, "BaddiePoolTagsForAssociatedVillains", "Villains who work for them: all with a tag, or by name",
                 {BaddieTagAddOrModifyData, VillainAddOrModifyData}},
                {Field::Choices, "BaddiePoolTagsForAssociatedHenchmens", "And henchmen",
                    {BaddieTagAddOrModifyData, HenchmenAddOrModifyData}},
                {Field::Choices, "AssociatedTheamedEventsId", "What they get up to", {ThemesEventsAddOrModifyData}}, baddieTags}},
        {VillainAddOrModifyData, VillainViewData, "Villains", "villain: name", rows<&M::VillainData>, nullptr,
            QuenorWritersToolTag::Villains, {baddieTags, {Field::Related, "Henchmen", "Who works for them", {HenchmenAddOrModifyData}}}},
        {HenchmenAddOrModifyData, HenchmenViewData, "Henchmen", "henchman: name", rows<&M::HenchmenData>, nullptr,
            QuenorWritersToolTag::Henchmen, {baddieTags}},
        {BystandersAddOrModifyData, BystandersViewData, "Passers-by", "passer-by: name", rows<&M::ByStandersData>, nullptr,
            QuenorWritersToolTag::Ally, {{Field::Choices, "BystanderPoolTags", "What they are like", {BystanderTagAddOrModifyData}}}},
        {MissionLocationsAddOrModifyData, MissionLocationsViewData, "Places", "place: name", rows<&M::LocationsData>, nullptr,
            QuenorWritersToolTag::Location, {}},
        {ThemesEventsAddOrModifyData, ThemesEventsViewData, "Themed events", "event: title", rows<&M::PlotThemedEventData>, "Title", {},
            {{Field::Words, "Title", "Title"}, {Field::Words, "Theme", "Theme"}, {Field::UsedTexts, "Theme", "Themes that there are"},
                {Field::Lines, "Description", "What happens"},
                {Field::Choices, "ValidByStanderPoolTags", "Who may pass by", {BystanderTagAddOrModifyData}}}},
        {GeneralEventsAddOrModifyData, GeneralEventsViewData, "Other events", "event: title", rows<&M::PlotGeneralEventData>, "Title", {},
            {{Field::Words, "Title", "Title"}, {Field::Lines, "Description", "What happens"},
                {Field::Choices, "ValidByStanderPoolTags", "Who may pass by", {BystanderTagAddOrModifyData}}}},
        {ComicBookAddOeModifyData, ComicBookViewData, "Planned comics", "comic: title", rows<&M::ComicBookData>, "Title", {},
            {{Field::Words, "Title", "Title"}, {Field::Lines, "Description", "What it is about"},
                {Field::Choice, "HeroId", "Who plays it", {HeroAddOrModifyData}},
                {Field::Choice, "MasterMindId", "Who thought of it", {MasterMindAddOrModifyData}, ofHero<&HeroOld::Masterminds>, "HeroId"},
                {Field::Choice, "Location", "Where", {MissionLocationsAddOrModifyData}},
                {Field::Acts, "Acts", "Acts"},
                {Field::Choices, "FixedVillains", "Villains who are always in it", {VillainAddOrModifyData}, ofMastermind<&M::VillainsOf>,
                    "MasterMindId"},
                {Field::Choices, "FixedHenchmens", "Henchmen who are always in it", {HenchmenAddOrModifyData},
                    ofMastermind<&M::HenchmenOf>, "MasterMindId"},
                {Field::Choices, "BaddiePoolTagsForRandomVillains", "More villains like these", {BaddieTagAddOrModifyData},
                    tagsOfMastermind<&MasterMindOld::BaddiePoolTagsForAssociatedVillains>, "MasterMindId"},
                {Field::Choices, "BaddiePoolTagsForRandomHenchmens", "More henchmen like these", {BaddieTagAddOrModifyData},
                    tagsOfMastermind<&MasterMindOld::BaddiePoolTagsForAssociatedHenchmens>, "MasterMindId"},
                {Field::Choices, "ByStanderPoolTags", "Who may pass by", {BystanderTagAddOrModifyData}}}},
        {BaddieTagAddOrModifyData, BaddieTagAddOrModifyData, "Villain tags", "tag", rows<&M::BaddieTagPoolData>, "", {},
            {{Field::Words, "", "What they have in common"}}},
        {BystanderTagAddOrModifyData, BystanderTagAddOrModifyData, "Passer-by tags", "tag", rows<&M::BystanderTagPoolData>, "", {},
            {{Field::Words, "", "What they have in common"}}},
    };
    return all;
}

const EditorTable& TableOf(EditorPanel panel) {
    auto& all = EditorTables();
    auto found = std::ranges::find_if(all, [=](auto& table) { return table.form == panel || table.view == panel; });
    if (found == all.end()) throw std::runtime_error("could not find panel Id " + std::string(nameOf(panel)));
    return *found;
}

std::string* TextIn(const engine::Type& row, void* record, const char* member) {
    if (auto* text = memberIn(row, record, member, typeid(Text))) return &static_cast<Text*>(text)->edit();
    return static_cast<std::string*>(memberIn(row, record, member, typeid(std::string)));
}

List<Text>* ListIn(const engine::Type& row, void* record, const char* member) {
    return static_cast<List<Text>*>(memberIn(row, record, member, typeid(List<Text>)));
}

List<IssueAct>* ActsIn(const engine::Type& row, void* record) {
    return static_cast<List<IssueAct>*>(memberIn(row, record, "Acts", typeid(List<IssueAct>)));
}

// ---- relations between actors

static QuenorWritersToolTag tagOf(const EditorField& field) {
    QuenorWritersToolTag tag{};
    valueOf(field.member, tag);
    return tag;
}

std::vector<std::string> EditorField::RelatedTo(const std::string& id) const {
    auto actor = kind == Related ? QuenorWritersToolActorLibrary::GetActor(id) : nullptr;
    if (!actor) return {};
    auto related = actor->GetRelatedActors(tagOf(*this));
    return {related.begin(), related.end()};
}

void EditorField::ToggleRelation(const std::string& id, const std::string& other, const std::vector<std::string>& order) const {
    ActorLibraryFile::ChangeActor(id, [&](Actor& actor) {
        auto& related = actor.RelatedActors[tagOf(*this)];
        if (std::erase(related, Text(other)) == 0) InsertInOrder(related, other, order);
    });
}

// ---- reading the tables

std::string EditorTable::TitleOf(const std::string& id) const {
    auto table = rows();
    auto* row = title ? table->FindRow(id) : nullptr;
    auto* text = row ? TextIn(table->RowType(), const_cast<void*>(row), title) : nullptr;
    return text && !text->empty() ? *text : heroName(id);
}

EditorOption EditorTable::OptionOf(const std::string& id) const {
    return {id, TitleOf(id), HasPeople() && hasResource("Figures/" + id, ".figure") ? id : ""};
}

std::vector<EditorOption> EditorTable::Options(const EditorField& field, const std::string& id) const {
    std::vector<EditorOption> all;
    for (auto& panel : field.from) {
        auto& other = TableOf(panel);
        for (auto& each : other.rows()->RowIds()) all.push_back(other.OptionOf(each));
    }
    if (field.kind == EditorField::AlterEgo)
        if (auto* people = QuenorWritersToolActorLibrary::GetActors(QuenorWritersToolTag::AlterEgo))
            for (auto& actor : *people) all.push_back({actor->Name, actor->Name, actor->UniqueID});
    if (field.kind == EditorField::UsedTexts) {
        auto table = rows();
        std::set<std::string> used;
        for (auto& each : table->RowIds())
            if (auto* text = TextIn(table->RowType(), const_cast<void*>(table->FindRow(each)), field.member); text && each != id)
                used.insert(*text);
        for (auto& text : used) if (!text.empty()) all.push_back({text, text, ""});
    }
    auto* row = field.offeredOptions ? const_cast<void*>(rows()->FindRow(id)) : nullptr;
    if (!row) return all;
    auto offered = field.offeredOptions(row);
    if (auto* chosen = ListIn(rows()->RowType(), row, field.member)) offered.insert(offered.end(), chosen->begin(), chosen->end());
    else if (auto* one = TextIn(rows()->RowType(), row, field.member)) offered.push_back(*one);
    std::erase_if(all, [&](auto& option) { return !std::ranges::count(offered, option.id); });
    return all;
}

std::vector<EditorOption> EditorTable::PeopleToAdd() const {
    std::vector<EditorOption> all;
    if (!HasPeople()) return all;
    bool hasHeroes = form == EditorPanel::HeroAddOrModifyData; // `role` isn't Hero in this table, because new heroes are generic actors
    bool isTrouble = role == QuenorWritersToolTag::Villains || role == QuenorWritersToolTag::Henchmen;
    auto table = rows();
    for (auto& [tag, actors] : QuenorWritersToolActorLibrary::Actors()) {
        bool fits = tag == role || (hasHeroes && tag == QuenorWritersToolTag::Hero)
            || (isTrouble && (tag == QuenorWritersToolTag::Villains || tag == QuenorWritersToolTag::Henchmen));
        if (fits) for (auto& actor : actors) if (!table->FindRow(actor->UniqueID)) all.push_back(OptionOf(actor->UniqueID));
    }
    return all;
}

// ---- changing the tables

std::string EditorTable::Add(const std::string& name) const {
    auto table = rows();
    bool isInCast = !title;
    // An id also counts as taken if any file contains it as an ordinary word. Otherwise, Remove() would mistake that word for a mention of
    // the person, and never remove the person from the cast.
    auto isTaken = [&](const std::string& id) {
        return table->FindRow(id) || (isInCast && (!Cast::IsFree(id) || !QuenorWritersToolActorLibrary::IsNewActor(id) || isNamed(id)));
    };
    auto id = freeId(form == EditorPanel::ComicBookAddOeModifyData ? idForComic() : idFor(name), isTaken);
    auto others = table->RowIds();
    table->PutRow(id, nullptr);
    if (HasPeople()) addToCast(id, name, others);
    if (isInCast) addToLibrary(role, id, name);
    if (role == QuenorWritersToolTag::Mastermind) introduceToHeroes(id, others);
    if (!title) return id;
    auto& type = table->RowType();
    std::unique_ptr<void, void (*)(void*)> row(type.make(), type.destroy);
    type.assign(row.get(), table->FindRow(id));
    *TextIn(type, row.get(), title) = name;
    if (auto* acts = ActsIn(type, row.get())) for (int i = 0; i < MissionManager::NUMBER_OF_ACTS; ++i) ActView::StartNewAct(*acts);
    table->PutRow(id, row.get());
    return id;
}

void EditorTable::Remove(const std::string& id) const {
    rows()->RemoveRow(id);
    for (auto& other : EditorTables()) for (auto& field : other.fields) {
        if (field.kind != EditorField::Related || !std::ranges::count(field.from, form)) continue;
        for (auto& row : other.rows()->RowIds()) if (std::ranges::count(field.RelatedTo(row), id)) field.ToggleRelation(row, id, {});
    }
    if (title) return;
    for (auto& other : EditorTables()) if (!other.title && other.rows()->FindRow(id)) return;
    if (std::dynamic_pointer_cast<const Hero>(QuenorWritersToolActorLibrary::GetActor(id)) || isNamed(id)) return;
    ActorLibraryFile::RemoveActorFromLibrary(id);
    if (HasPeople()) Cast::Remove(id);
}

std::vector<std::string> EditorTable::ReferringRows(const std::string& id) const {
    std::vector<std::string> titles;
    for (auto& other : EditorTables()) {
        auto table = other.rows();
        auto holds = [&](const std::string& row) {
            return std::ranges::any_of(other.fields, [&](auto& field) {
                if (!std::ranges::count(field.from, form)) return false;
                if (field.kind == EditorField::Related) return std::ranges::count(field.RelatedTo(row), id) > 0;
                auto* record = const_cast<void*>(table->FindRow(row));
                if (auto* list = ListIn(table->RowType(), record, field.member)) return std::ranges::count(*list, Text(id)) > 0;
                auto* text = TextIn(table->RowType(), record, field.member);
                return text && *text == id;
            });
        };
        for (auto& row : table->RowIds()) if (holds(row)) titles.push_back(other.TitleOf(row));
    }
    return titles;
}

std::vector<std::string> EditorTable::StoriesWith(const std::string& id) {
    std::vector<std::string> titles;
    for (auto* folder : {"Stories", "Rooms", "Encounters"}) for (auto& path : resourcesIn(folder, ".xml")) {
        std::string text;
        if (!readResource(path, ".xml", text) || !holdsWord(text, id)) continue;
        auto called = storySetting(text, "title");
        titles.push_back(called.empty() ? path : called);
    }
    return titles;
}
