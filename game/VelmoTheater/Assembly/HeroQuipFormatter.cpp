#include "game/VelmoTheater/Assembly/HeroQuipFormatter.h"
#include "engine/core/Letters.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/kernel/ListExtensions.h"

using namespace Tarnwick::NASPickACard;

namespace {

template<class F> void withDeck(const std::string& heroDeckId, F format) {
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto deck = data ? data->HeroDecksCollection.GetHeroDeck(heroDeckId) : nullptr;
    if (deck)
        format([&](const Text& text) {
            return HeroQuipFormatter::FormatPanelDialog(text.empty() ? "" : text.str(), data->HeroQuipCollection, deck->HeroQuips);
        });
}

}

void HeroQuipFormatter::FormatWithHeroQuips(TheaterPanelSequence& sequence, const std::string& heroDeckId) {
    withDeck(heroDeckId, [&](auto formatted) {
        for (auto& panel : sequence.Panels) for (auto& line : panel.Dialogue) line.Text = formatted(line.Text);
    });
}

void HeroQuipFormatter::FormatWithHeroQuips(Tarnwick::MissionSystem::PACPanelSequence& sequence, const std::string& heroDeckId) {
    withDeck(heroDeckId, [&](auto formatted) {
        for (auto& panel : sequence.Panels)
            for (auto& line : panel.PanelDialogs)
                if (line.SlotType && line.SlotType->GetPanelSlotType() == Model::PanelSlotType::Hero) line.Text = formatted(line.Text);
    });
}

std::string HeroQuipFormatter::FormatPanelDialog(
    std::string text, const Model::HeroDialogQuipCollection& defaults, const HeroQuips& heroQuips) {
    for (auto& [key, quip] : defaults.DataCollection) {
        if (key.empty() || text.find(key) == text.npos) continue;
        auto* own = heroQuips.find(key);
        std::string words = own && !own->empty() ? FreshItem(*own, &Text::str).str() : quip->DefaultText.str();
        replaceAll(text, key, words);
    }
    return text;
}
