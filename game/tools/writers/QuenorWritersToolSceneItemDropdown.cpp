#include "game/tools/writers/QuenorWritersToolSceneItemDropdown.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/screen/Image.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Slider.h"
#include "engine/screen/TextField.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/frontend/heroes/MirrorLook.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/writers/CastAndThings.h"
#include "game/tools/writers/PanelPhotographer.h"
#include <algorithm>

DESCRIBE(QuenorWritersToolSceneItemDropdown, REQUIRED(ListRoot_), REQUIRED(Person_), REQUIRED(Picture_), REQUIRED(SpeechBubble_),
    REQUIRED(Variants_), REQUIRED(Variant_), REQUIRED(Header_), REQUIRED(TextSearch_), REQUIRED(FacialBlendshapesSlider_),
    REQUIRED(Photographer_), REQUIRED(Kinds_))

using Tile = SceneItemKind::Tile;

constexpr float steps = 4;                     // the slider has steps: so many of them are a strength of 1

void QuenorWritersToolSceneItemDropdown::Started() {
    TextSearch_->OnChange.add(this, &QuenorWritersToolSceneItemDropdown::Fill);
    FacialBlendshapesSlider_->ValueChanged = {this, [this](float value) { StrengthChanged(value / steps); }};
}

// Makes the items again when the window changes its size, because the size of the items depends on the window.
void QuenorWritersToolSceneItemDropdown::Step(float) {
    if (mItemsKey.empty() || mWidth == ListRoot_->transform.rectangle().size.x) return;
    mItemsKey.clear();
    SetDropDownValues(mType, mPanel, mSlot);
}

void QuenorWritersToolSceneItemDropdown::SetDropDownValues(SceneItemDropdownType type, const WritersToolScenePanel& panel, int slot) {
    mType = type;
    mPanel = panel;
    mSlot = slot;
    if (TextSearch_->text().empty()) Header_->text = Kind().Question(mPanel, mSlot);
    for (auto& tab : Kinds_->children()) tab->get<Image>()->colour = Colour::of(tab->name == nameOf(type) ? "sun" : "paper");

    ShowStrength();
    bool showsPanel = Kind().Look() != Tile::Person;
    auto itemsKey = std::string(nameOf(type)) + Kind().ChosenOption(panel, slot) + Kind().ChosenVariant(panel, slot) + std::to_string(slot)
        + CastMember("HERO").figure + (showsPanel ? toXml(SequenceCreator::GetComicPanel(panel)) : "");
    if (std::exchange(mItemsKey, itemsKey) == itemsKey) return;
    mWidth = ListRoot_->transform.rectangle().size.x;
    TextSearch_->object().setActive(Kind().CanBeSearched());
    FillVariants();
    if (TextSearch_->text().empty()) Fill(""); else TextSearch_->setText("");
}

void QuenorWritersToolSceneItemDropdown::Fill(std::string words) {
    constexpr int maxResults = 80;             // maximum number of results that a search shows; each state of a thing is one result
    auto look = Kind().Look();
    auto& design = *(look == Tile::Person ? Person_ : look == Tile::Picture ? Picture_ : SpeechBubble_);
    auto grid = ListRoot_->get<GridLayout>();
    grid->cell = design.transform.rectangle().size;
    if (look != Tile::Person) {                // pictures and bubbles: always two per row, however narrow the list is
        constexpr float frame = 8, name = 52, widestBubble = 700, maxScale = 0.34f; // widestBubble and maxScale leave space around bubbles
        float width = (ListRoot_->transform.rectangle().size.x - grid->spacing) / 2 - 1;
        grid->cell.x = width;
        if (look == Tile::Picture) grid->cell.y = (width - frame) * 9 / 16 + name;
        float scale = std::min(width / widestBubble, maxScale);
        if (look == Tile::SpeechBubble) design.find("Place")->transform.setScale({scale, scale, 1});
    }
    auto chosen = Kind().ChosenOption(mPanel, mSlot);
    int count = 0;
    auto options = Kind().OfferedOptions(mPanel, mSlot, words);
    if (!words.empty()) std::erase_if(options, [&](auto& option) { return ++count > maxResults && option.UniqueID != chosen; });
    Header_->text = options.empty() && !words.empty() ? "Nothing is called that" : Kind().Question(mPanel, mSlot);
    fill(ListRoot_, &design, options, [&](Object& item, const WritersToolOptionData& option) {
        item.name = option.text;
        item.find("Name")->get<Label>()->text = option.text;
        item.find("Chosen")->setActive(option.UniqueID == chosen);
        item.get<Button>()->OnClick.add(this, [this, id = option.UniqueID] { ValueChanged(id); });
        Kind().Draw(item, mPanel, mSlot, option.UniqueID, *Photographer_);
    });
}

void QuenorWritersToolSceneItemDropdown::ShowStrength() {
    constexpr float edge = -16;
    float strength = Kind().Strength(mPanel, mSlot);
    auto& slider = FacialBlendshapesSlider_->object();
    slider.setActive(strength > 0);
    if (strength > 0) slider.get<Slider>()->setQuietly(strength * steps);
    auto& search = TextSearch_->transform();
    search.setOffsetMax({strength > 0 ? edge * 2 - slider.transform.size().x : edge, search.offsetMax().y});
}

void QuenorWritersToolSceneItemDropdown::FillVariants() {
    auto variants = Kind().Variants(mPanel, mSlot);
    auto grid = Variants_->get<GridLayout>();
    bool isPerson = Kind().Look() == Tile::Person;
    std::size_t columns = isPerson ? 5 : variants.size() > 6 ? 4 : 3, rows = (variants.size() + columns - 1) / columns;
    float width = (Variants_->transform.rectangle().size.x + grid->spacing) / float(columns) - grid->spacing - 0.5f;
    constexpr float name = 30;
    grid->cell = {width, (isPerson ? width * 0.8f : (width - 8) * 9 / 16) + name};
    auto chosen = Kind().ChosenVariant(mPanel, mSlot);
    fill(Variants_, Variant_, variants, [&](Object& item, const WritersToolOptionData& option) {
        bool isChosen = option.UniqueID == chosen;
        item.name = option.text;
        item.find("Name")->get<Label>()->text = option.text;
        item.find("Chosen")->setActive(isChosen);
        item.get<Button>()->OnClick.add(this, [this, id = isChosen ? "" : option.UniqueID] { VariantChanged(id); });
        Kind().DrawVariant(item.find("Picture")->get<Image>(), mPanel, mSlot, option.UniqueID, *Photographer_);
    });
    // Space for the search field and its margins; without the field, only a margin.
    float below = TextSearch_->object().isSwitchedOn() ? 66 : 12;
    Variants_->transform.setPosition(Vector2{0, below});
    auto& list = ListRoot_->parent()->transform;
    list.setOffsetMin({list.offsetMin().x, below + float(rows) * (grid->cell.y + grid->spacing)});
}
