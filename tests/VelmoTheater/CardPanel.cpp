#include "tests/VelmoTheater/CardPanel.h"
#include "engine/resources/Resources.h"
#include "game/NAS_PickACard/Controller/DesignerDataFiles.h"
#include "game/kernel/QuenorHeroID.h"

using namespace Tarnwick::MissionSystem;
using namespace Tarnwick::NASPickACard::Controller;

namespace {

// Replaces placeholders: [Sentence] by an example, and quips such as [Cheer] by the hero's own first text, or else by the default text.
std::string spoken(std::string text, const std::string& heroId) {
    if (text == "[Sentence]") return "I'll respectfully, courteously and thoughtfully talk to the well-mannered ice-cream van in the rain.";
    static const auto defaults = HeroDialogQuipController::LoadData();
    static const auto decks = HeroDecksController::LoadData();
    QuenorHeroID hero;
    auto deck = valueOf(heroId, hero) ? decks.GetNoneFTUHeroDeck(hero) : nullptr;
    for (auto& [key, quip] : defaults.DataCollection) {
        auto at = text.find(key);
        if (at == text.npos) continue;
        auto* own = deck ? deck->HeroQuips.find(key) : nullptr;
        text.replace(at, key.size(), own && !own->empty() ? std::string((*own)[0]) : std::string(quip->DefaultText));
    }
    return text;
}

}

std::string withoutVersion(const std::string& panelId) {
    auto end = panelId.find_last_not_of("0123456789");
    return panelId.starts_with("Panel_") && end + 1 < panelId.size() && panelId[end] == '_' ? panelId.substr(0, end) : panelId;
}

std::string stageOf(const std::string& panelId) {
    return hasResource("VelmoTheater/VelmoPACTheater/" + panelId, ".xml") ? panelId : withoutVersion(panelId);
}

ComicPanel cardPanel(const std::string& panelId, const std::vector<std::string>& actors) {
    static const auto table = VARORAPanelCollectionController::LoadData();
    ComicPanel panel;
    panel.TypeOfPanel = stageOf(panelId);
    for (auto& actor : actors) {
        if (hasResource("VelmoTheater/Characters/" + actor + "_Theatre_Rig", ".xml")) panel.Characters.push_back(actor + "_Theatre_Rig");
        else panel.Props.push_back(actor);
    }
    auto lines = lookUp(table.CardCollection, panelId);
    if (lines) for (auto& line : lines->Dialogs)               // in the table, RowId is the column and SetId the row
            panel.ComicPanelDialogCollection.push_back(
                {line.RowId, line.SetId, spoken(line.DialogText, actors.empty() ? "" : actors[0]), line.speechBubble});
    return panel;
}
