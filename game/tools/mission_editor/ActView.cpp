#include "game/tools/mission_editor/ActView.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Form.h"
#include "engine/screen/Label.h"
#include "engine/screen/TextField.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/mission_editor/EditorTables.h"
#include <algorithm>

DESCRIBE(ActView, REQUIRED(Rows_), REQUIRED(Row_), REQUIRED(Add_))

using Tarnwick::MissionSystem::IssueAct;

// Returns the next value of the enumeration; after the last one, the first.
template<class E> static E next(E value) {
    auto all = valuesOf<E>();
    return all[std::size_t(std::ranges::find(all, value) - all.begin() + 1) % all.size()];
}

void ActView::Started() {
    Add_->get<Button>()->OnClick.add(this, [this] { OnChange(StartNewAct); });
}

// Uses the act's title as its id. If another act has this id, a number is appended.
static void nameByTitle(ActView::Acts& acts, IssueAct& act) {
    if (act.Title.empty()) return;
    act.UniqueActId = freeId(act.Title, [&](const std::string& id) {
        return std::ranges::any_of(acts, [&](auto& other) { return &other != &act && other.UniqueActId == id; });
    });
}

void ActView::StartNewAct(Acts& acts) {
    IssueAct act;
    act.Title = "Act " + std::to_string(acts.size() + 1);
    nameByTitle(acts, act);
    act.Description = "";
    act.ActIndex = int(acts.size());
    act.StoryBeatThreshold = 12;
    acts.push_back(act);
}

void ActView::Show(const Acts& acts) {
    if (std::exchange(mCount, int(acts.size())) != mCount) {
        std::vector<std::size_t> numbers;
        for (std::size_t i = 0; i < acts.size(); ++i) numbers.push_back(i);
        fill(Rows_, Row_, numbers, [this](Object& row, std::size_t number) {
            for (auto& field : row.findAllBelow<TextField>(Find::All))
                field->OnEnd.add(this, [this, number, line = Ref<Object>(&row)](const std::string&) {
                    OnChange([=](Acts& acts) {
                        auto& act = acts.at(number);
                        auto title = act.Title;
                        readForm(*line, act);
                        if (act.Title != title) nameByTitle(acts, act);
                    });
                });
            auto press = [&](const char* name, std::function<void(Acts&)> change) {
                row.find(name)->get<Button>()->OnClick.add(this, [this, change] { OnChange(change); });
            };
            press("TimeOfDay", [number](Acts& acts) { acts.at(number).TimeOfDay = next(acts[number].TimeOfDay); });
            press("Weather", [number](Acts& acts) { acts.at(number).Weather = next(acts[number].Weather); });
            press("Remove", [number](Acts& acts) { acts.erase(acts.begin() + std::ptrdiff_t(number)); });
        });
    }
    auto rows = Rows_->children();
    for (std::size_t i = 0; i < acts.size(); ++i) {
        auto& row = *rows[rows.size() - acts.size() + i];
        auto fields = row.findAllBelow<TextField>(Find::All);
        if (std::ranges::none_of(fields, [](auto& field) { return field->isSelected(); })) fillForm(row, acts[i]);
        row.find("TimeOfDay")->findBelow<Label>(Find::All)->text = std::string(nameOf(acts[i].TimeOfDay));
        row.find("Weather")->findBelow<Label>(Find::All)->text = acts[i].Weather == Tarnwick::MissionSystem::WeatherEffect::ClearSky
            ? "Clear sky"
            : std::string(nameOf(acts[i].Weather));
    }
}
