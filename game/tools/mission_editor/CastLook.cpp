#include "game/tools/mission_editor/CastLook.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Puppet.h"
#include "engine/system/Background.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/mission_editor/Cast.h"
#include "game/tools/mission_editor/MissionEngineDataManager.h"
#include "generators/PaperFigure.h"
#include "generators/Writing.h"
#include <algorithm>
#include <set>

DESCRIBE(CastLook, REQUIRED(Kinds_), REQUIRED(Kind_), REQUIRED(Colours_), REQUIRED(Colour_), REQUIRED(Content_), REQUIRED(Tile_),
    REQUIRED(Swatch_))

namespace {

// What can be chosen for a setting: the words in `words`, and the drawings whose names begin with `drawings`.
struct Piece { const char *setting, *text, *drawings, *words; float closeUp; };
constexpr float head = 450, whole = 0;
constexpr Piece pieces[] = {
    {"hairstyle", "Hair", "hair-", "", head},
    {"mask", "Mask", "mask-", "", head},
    {"extras", "Face", "extra-", "", head},
    {"build", "Build", "", "slim strong tall round small", whole},
    {"clothes", "Clothes", "", "plain", whole},
    {"pattern", "Pattern", "", "yoke side sash collar", whole},
    {"emblem", "Emblem", "emblem-", "", whole},
    {"back", "Back", "", "cape cape-short scarf wings tail tail-striped jetpack fins", whole},
};
constexpr std::pair<const char*, const char*> colours[] = {{"skin", "Skin"}, {"hair", "Hair"}, {"suit", "Suit"}, {"trim", "Trim"},
    {"accent", "Accent"}, {"boots", "Boots"}, {"cape", "Cape"}, {"maskColour", "Mask"}};

const Piece* pieceOf(const std::string& setting) {
    auto found = std::ranges::find_if(pieces, [&](auto& piece) { return piece.setting == setting; });
    return found == std::end(pieces) ? nullptr : found;
}

std::filesystem::path partsFolder() { return std::filesystem::path(findResource("Figures/parts/head", ".svg")).parent_path(); }

std::string readable(std::string word) {
    std::ranges::replace(word, '-', ' ');
    if (!word.empty()) word[0] = upperCase(word[0]);
    return word;
}

}

void CastLook::Started() {
    auto addButton = [this](Object& button, const std::string& setting, const char* text) {
        button.name = setting;
        button.findBelow<Label>(Find::All)->text = text;
        button.get<Button>()->OnClick.add(this, [this, setting] { Open(setting); });
    };
    fill(Kinds_, Kind_, pieces, [&](Object& button, auto& piece) { addButton(button, piece.setting, piece.text); });
    fill(Colours_, Colour_, colours,
        [&](Object& button, auto& colour) { addButton(button, "colour-" + std::string(colour.first), colour.second); });
    if (!mId.empty()) Open(mSetting);          // ShowLook() was called before the buttons existed
}

void CastLook::ShowLook(const std::string& castId) {
    mId = castId;
    Open(mSetting);
}

// ---- what can be chosen for a part of the figure

std::vector<CastLook::Choice> CastLook::Choices() const {
    std::vector<Choice> all;
    if (auto* piece = pieceOf(mSetting)) {
        if (*piece->drawings || mSetting == "back" || mSetting == "clothes")
            all.push_back({"", mSetting == "clothes" ? "A costume" : "None"});
        for (auto& word : split(piece->words, ' ')) all.push_back({word, readable(word)});
        std::string drawings = piece->drawings;
        if (!drawings.empty()) for (auto& path : resourcesIn("Figures/parts", ".svg")) {
            auto name = path.substr(path.rfind('/') + 1);
            if (name.starts_with(drawings) && !name.ends_with("-rear") && !name.ends_with("-back"))
                all.push_back({name.substr(drawings.size()), readable(name.substr(drawings.size()))});
        }
        return all;
    }
    // Colours that the cast already uses; only these are offered, so that all people look as if they belong together.
    std::set<std::string> used;
    for (auto& colour : Cast::All(mSetting.substr(7))) used.insert(colour);
    for (auto& colour : used) if (!colour.empty()) all.push_back({colour, ""});
    return all;
}

std::string CastLook::CurrentValue(const std::string& setting) const {
    auto found = std::ranges::find(mLook, setting, &std::pair<std::string, std::string>::first);
    return found == mLook.end() ? "" : found->second;
}

bool CastLook::IsChosen(const std::string& value) const {
    auto now = CurrentValue(pieceOf(mSetting) ? mSetting : mSetting.substr(7));
    if (mSetting != "extras") return now == value || (now == "none" && value.empty());
    auto worn = split(now, ' ');
    return value.empty() ? worn.empty() : std::ranges::count(worn, value) > 0;
}

std::string CastLook::ValueAfterPress(const std::string& value) const {
    if (mSetting != "extras" || value.empty()) return mSetting == "hairstyle" && value.empty() ? "none" : value;
    auto worn = split(CurrentValue(mSetting), ' ');
    if (std::erase(worn, value) == 0) worn.push_back(value);
    std::string all;
    for (auto& piece : worn) all += (all.empty() ? "" : " ") + piece;
    return all;
}

void CastLook::Press(const std::string& value) {
    auto setting = pieceOf(mSetting) ? mSetting : mSetting.substr(7);
    MissionEngineDataManager::Get()->Change([&] { Cast::Set(mId, setting, ValueAfterPress(value)); });
    Open(mSetting);
}

// ---- showing the choices

void CastLook::Open(const std::string& setting) {
    mSetting = setting;
    mLook = Cast::Look(mId);
    ++*mNumber;
    for (auto& buttons : {Kinds_, Colours_})
        for (auto& button : buttons->children()) button->get<Image>()->colour = Colour::of(button->name == mSetting ? "sun" : "paper");
    for (auto& button : Colours_->children()) {
        auto worn = CurrentValue(button->name.substr(7));
        button->find("Worn")->get<Image>()->colour = Colour::of(worn.empty() ? "clear" : worn);
    }
    auto* piece = pieceOf(mSetting);
    auto design = piece ? Tile_ : Swatch_;
    Content_->get<GridLayout>()->cell = design->transform.rectangle().size;
    fill(Content_, design, Choices(), [&](Object& tile, const Choice& choice) {
        tile.name = choice.value.empty() ? "None" : choice.value;
        tile.find("Chosen")->setActive(IsChosen(choice.value));
        tile.get<Button>()->OnClick.add(this, [this, value = choice.value] { Press(value); });
        if (!piece) {
            tile.find("Colour")->get<Image>()->colour = Colour::of(choice.value);
            return;
        }
        tile.find("Name")->get<Label>()->text = choice.text;
        tile.findBelow<Puppet>(Find::All)->closeUp = piece->closeUp;
        DrawPicture(&tile, choice.value);
    });
}

void CastLook::DrawPicture(Ref<Object> tile, const std::string& value) {
    pugi::xml_document person;
    auto row = person.append_child("person");
    std::string text, words = ValueAfterPress(value);
    for (auto* each : {"build", "clothes", "suit", "trim", "accent", "boots", "skin", "hair", "cape", "pattern", "hairstyle", "mask",
             "maskColour", "emblem", "back", "extras"}) {
        auto now = each == mSetting ? words : CurrentValue(each);
        if (!now.empty()) row.append_attribute(each).set_value(now.c_str());
    }
    std::ostringstream written;
    person.save(written);
    auto draw = [text = written.str(), parts = partsFolder(), now = mNumber, number = mNumber->load()] {
        if (*now != number) return std::string();              // drawn too late: the page already shows other choices
        pugi::xml_document read;
        read.load_string(text.c_str());
        return paperFigure(read.document_element(), parts);
    };
    inBackground(draw,
        ActionOf<const std::string&>(this,
            [this, tile, number = mNumber->load(), name = "looks/" + std::to_string(*mNumber) + "-" + tile->name](
                const std::string& bytes) {
                if (!tile || number != *mNumber || bytes.empty()) return;
                writeResource("Figures/" + name, ".figure", bytes, "Figures/tovira");
                mFiles.push_back(findResource("Figures/" + name, ".figure"));
                tile->findBelow<Puppet>(Find::All)->figure = name;
            }));
}

void CastLook::Disabled() {
    ++*mNumber;
    for (auto& file : mFiles) std::filesystem::remove(file);
    mFiles.clear();
}
