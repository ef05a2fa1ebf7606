#include "engine/screen/Dropdown.h"
#include "engine/core/Describe.h"
#include <algorithm>

namespace engine {

DESCRIBE(Dropdown, BASE(Control), MEMBER(caption), MEMBER(list), MEMBER(item), MEMBER(OnChange))

void Dropdown::setOptions(std::vector<std::shared_ptr<Option>> options) {
    mOptions = std::move(options);
    close();
    choose(mChoice);
}

void Dropdown::addOption(std::shared_ptr<Option> option) {
    mOptions.push_back(std::move(option));
    choose(mChoice);
}

std::shared_ptr<Dropdown::Option> Dropdown::chosen() const { return mChoice < 0 ? nullptr : mOptions[std::size_t(mChoice)]; }

void Dropdown::choose(int choice) {
    mChoice = mOptions.empty() ? -1 : std::clamp(choice, 0, int(mOptions.size()) - 1);
    if (caption) caption->text = mChoice < 0 ? std::string() : chosen()->text;
}

void Dropdown::Clicked(const Pointer&) {
    if (!isUsable()) return;
    if (isOpen()) close(); else open();
}

void Dropdown::open() {
    if (!list || !item || mOptions.empty()) return;
    auto rows = item->parent();
    for (auto& old : rows->children()) if (old != item) old->destroy();
    item->setActive(true);
    for (std::size_t i = 0; i < mOptions.size(); ++i) {
        auto row = instantiate(item, rows);
        if (auto label = row->findBelow<Label>(Find::All)) label->text = mOptions[i]->text;
        auto button = row->findBelow<Button>(Find::All);
        if (!button) throw std::logic_error("the list of " + object().path() + " has an item without a Button");
        button->OnClick.add(this, [this, i] {
            bool isOther = int(i) != mChoice;
            close();
            choose(int(i));
            if (isOther) OnChange(mChoice);
        });
    }
    item->setActive(false);
    list->setActive(true);
}

void Dropdown::close() { if (list) list->setActive(false); }

// Closes the list when the player touches anything outside the dropdown and its list.
void Dropdown::Step(float) {
    if (!isOpen() || !input().wentDown()) return;
    for (auto& touch : input().touches())
        for (auto* o = touch.object.get(); o; o = o->parent().get()) if (o == list.get() || o == &object()) return;
    close();
}

}
