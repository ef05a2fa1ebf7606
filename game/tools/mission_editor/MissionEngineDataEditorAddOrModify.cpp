#include "game/tools/mission_editor/MissionEngineDataEditorAddOrModify.h"
#include "engine/core/Describe.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Button.h"
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/TextField.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/mission_editor/ActView.h"
#include "game/tools/mission_editor/Cast.h"
#include <algorithm>

DESCRIBE(MissionEngineDataEditorAddOrModify, REQUIRED(Content_), REQUIRED(Header_), REQUIRED(Words_), REQUIRED(Lines_), REQUIRED(Choices_),
    REQUIRED(Acts_), REQUIRED(Footer_), REQUIRED(Name_), REQUIRED(About_), REQUIRED(Figure_), REQUIRED(Look_), REQUIRED(References_),
    OPERATION(OnClickDeleteItem))

static constexpr float pageWidth = 636;         // same width as the form's page

void MissionEngineDataEditorAddOrModify::Started() {
    Name_->OnEnd.add(this, [this](const std::string& name) { if (!name.empty()) ChangePerson("name", name); });
    About_->OnEnd.add(this, [this](const std::string& about) { ChangePerson("about", about); });
}

// ---- showing a row in the form

void MissionEngineDataEditorAddOrModify::UpdatePanelWithGivenId(const EditorTable& table, const std::string& id) {
    object().setActive(!id.empty());
    if (id.empty()) return;
    mId = id;
    if (std::exchange(mTable, &table) != &table) MakeFields();
    ShowPerson();
    for (std::size_t i = 0; i < mFields.size(); ++i) ShowField(table.fields[i], *mFields[i]);
    ShowReferences();
}

void MissionEngineDataEditorAddOrModify::MakeFields() {
    for (auto& old : mFields) old->destroy();
    mFields.clear();
    for (auto& field : mTable->fields) {
        auto design = field.kind == EditorField::Words ? Words_
            : field.kind == EditorField::Lines         ? Lines_
            : field.kind == EditorField::Acts          ? Acts_
                                                       : Choices_;
        auto entry = copyHidden(design, Content_);
        entry->name = *field.member ? field.member : "Text";
        entry->find("Label")->get<Label>()->text = field.label;
        if (auto acts = entry->get<ActView>())
            acts->OnChange.add(this, [this](const std::function<void(ActView::Acts&)>& how) {
                ChangeRow([&](auto& type, void* row) { how(*ActsIn(type, row)); });
            });
        else if (auto tiles = entry->findBelow<EditorTiles>(Find::All))
            tiles->OnPress.add(this, [this, &field](const std::string& option) { Press(field, option); });
        else entry->findBelow<TextField>(Find::All)->OnEnd.add(this, [this, &field](const std::string& words) { SetWords(field, words); });
        entry->setActive(true);
        mFields.push_back(entry);
    }
    Footer_->setSiblingIndex(int(Content_->childCount()));
}

void MissionEngineDataEditorAddOrModify::ShowField(const EditorField& field, Object& shown) {
    auto table = mTable->rows();
    auto& type = table->RowType();
    auto* row = const_cast<void*>(table->FindRow(mId));
    if (!row) return;
    if (auto field = shown.get<ActView>()) {
        auto& acts = *ActsIn(type, row);
        shown.find("Label")->get<Label>()->text = acts.size() < 3 ? "Acts: a comic needs three" : "Acts";
        return field->Show(acts);
    }
    auto* text = TextIn(type, row, field.member);
    auto* list = ListIn(type, row, field.member);
    if (text && field.member == std::string_view("HeroId"))
        shown.find("Label")->get<Label>()->text = field.label + std::string(text->empty() ? ": without one it is never dealt" : "");
    if (auto words = shown.findBelow<TextField>()) {
        if (!words->isSelected()) words->setQuietly(text ? *text : "");
        return;
    }
    auto options = mTable->Options(field, mId);
    std::erase_if(options, [&](auto& option) { return option.id == mId; });
    auto* needed = *field.needed ? TextIn(type, row, field.needed) : nullptr;
    bool isTooEarly = needed && needed->empty();
    std::string person = field.needed == std::string_view("HeroId") ? "hero" : "mastermind";
    if (needed) shown.find("Label")->get<Label>()->text = field.label + (isTooEarly ? ": choose a " + person + " first" : "");
    shown.setActive(!options.empty() || isTooEarly);
    shown.findBelow<EditorTiles>(Find::All)->Show(options, [&, related = field.RelatedTo(mId)](const std::string& id) {
        return field.kind == EditorField::Related ? std::ranges::count(related, id) > 0
            : list                                ? std::ranges::count(*list, Text(id)) > 0
                                                  : text && *text == id;
    });
}

void MissionEngineDataEditorAddOrModify::ShowPerson() {
    Header_->setActive(!mTable->title);
    if (mTable->title) return;
    auto figure = mTable->OptionOf(mId).figure;
    bool isSomebody = !figure.empty();
    Header_->transform.setSize({pageWidth, isSomebody ? 310.f : 52.f});
    Name_->transform().setSize({isSomebody ? 410.f : pageWidth, 52});
    Figure_->object().parent()->setActive(isSomebody);
    // If the figure's file has changed, a new Puppet is needed, because a Puppet doesn't load its file again.
    if (auto atlas = FigureAtlas::load(figure); std::exchange(mAtlas, atlas) != atlas) {
        auto newFigure = copyHidden(&Figure_->object(), Figure_->object().parent());
        Figure_->object().destroy();
        Figure_ = newFigure->get<Puppet>();
        Figure_->figure = figure;
        newFigure->setActive(true);
    }
    // The file of a figure is found even if upper and lower case differ, but Cast::Has needs the exact id.
    Look_->setActive(isSomebody && Cast::Has(mId));
    About_->object().setActive(isSomebody);
    if (!Name_->isSelected()) Name_->setQuietly(mTable->TitleOf(mId));
    if (!About_->isSelected()) About_->setQuietly(Cast::Get(mId, "about"));
}

void MissionEngineDataEditorAddOrModify::ShowReferences() {
    auto listed = [](const std::vector<std::string>& all) {
        std::string text;
        for (std::size_t i = 0; i < std::min<std::size_t>(all.size(), 3); ++i)
            text += (i == 0 ? "" : i + 1 == all.size() ? " and " : ", ") + all[i];
        return all.size() > 3 ? text + " and " + std::to_string(all.size() - 3) + " more" : text;
    };
    auto tables = mTable->ReferringRows(mId), stories = mTable->title ? std::vector<std::string>() : EditorTable::StoriesWith(mId);
    std::string text = "Id: " + mId + ". ";
    text += tables.empty() ? "Nothing else in the tables names this." : listed(tables) + " would forget this.";
    if (!stories.empty()) text += "\nNamed in " + listed(stories) + ", and stays there.";
    bool isHero = std::dynamic_pointer_cast<const Hero>(QuenorWritersToolActorLibrary::GetActor(mId)) != nullptr;
    if (mTable->form == EditorPanel::HeroAddOrModifyData && !isHero)
        text += "\nCan't be played yet: docs/figures.md tells what a hero needs.";
    if (mTable->form == EditorPanel::MissionLocationsAddOrModifyData && !hasResource("Prefabs/Places/" + mId, ".xml"))
        text += "\nNo story can play there yet: docs/space.md tells what a place needs.";
    using enum IMissionEngineDataEditorRightHandPanelIds;
    for (auto idea : {ThemesEventsAddOrModifyData, GeneralEventsAddOrModifyData, ComicBookAddOeModifyData})
        if (mTable->form == idea) text += "\nAn idea, for \"Deal a story\". Players meet what the writers' tool makes of it.";
    References_->text = text;
}

// ---- changing the row

void MissionEngineDataEditorAddOrModify::ChangeRow(const std::function<void(const engine::Type&, void*)>& how) {
    MissionTables()->Change([&] {
        auto table = mTable->rows();
        auto* stored = table->FindRow(mId);
        if (!stored) throw std::runtime_error(mTable->TitleOf(mId) + " isn't in the table any more");
        auto& type = table->RowType();
        std::unique_ptr<void, void (*)(void*)> row(type.make(), type.destroy);
        type.assign(row.get(), stored);        // copies all members, because `how` changes only some of them
        how(type, row.get());
        table->PutRow(mId, row.get());
    });
}

static void UpdateAlterEgo(const EditorField& field, void* row) {
    if (field.member != std::string_view("AlterEgoName")) return;
    auto& hero = *static_cast<Tarnwick::MissionSystem::HeroOld*>(row);
    hero.HaveAlterEgo = !hero.AlterEgoName.empty();
}

void MissionEngineDataEditorAddOrModify::SetWords(const EditorField& field, const std::string& words) {
    // A title can't be empty: OnChange() makes the form show the old title again.
    if (words.empty() && (field.member == std::string_view(mTable->title ? mTable->title : ""))) return MissionTables()->OnChange();
    ChangeRow([&](auto& type, void* row) {
        *TextIn(type, row, field.member) = words;
        UpdateAlterEgo(field, row);
    });
}

void MissionEngineDataEditorAddOrModify::Press(const EditorField& field, const std::string& option) {
    std::vector<std::string> order;
    for (auto& other : mTable->Options(field, mId)) order.push_back(other.id);
    if (field.kind == EditorField::Related) return MissionTables()->Change([&] { field.ToggleRelation(mId, option, order); });
    ChangeRow([&](auto& type, void* row) {
        if (auto* list = ListIn(type, row, field.member)) {
            if (std::erase(*list, Text(option)) > 0) return;
            return InsertInOrder(*list, option, order);
        }
        auto* text = TextIn(type, row, field.member);
        *text = *text == option ? "" : option;
        UpdateAlterEgo(field, row);
    });
}

void MissionEngineDataEditorAddOrModify::ChangePerson(const char* setting, const std::string& value) {
    MissionTables()->Change([&] {
        if (Cast::Has(mId)) Cast::Set(mId, setting, value);
        if (!QuenorWritersToolActorLibrary::IsNewActor(mId)) ActorLibraryFile::ChangeActor(mId, [&](Actor& actor) {
            if (setting == std::string_view("name")) actor.Name = value;
            else if (auto* hero = dynamic_cast<Hero*>(&actor)) hero->Description = value;
        });
    });
}

void MissionEngineDataEditorAddOrModify::OnClickDeleteItem() {
    MissionTables()->Change([&] { mTable->Remove(mId); });
}
