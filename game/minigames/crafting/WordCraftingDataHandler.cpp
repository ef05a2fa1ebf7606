#include "game/minigames/crafting/WordCraftingDataHandler.h"
#include "engine/core/Host.h"
#include "game/kernel/ListExtensions.h"
#include "game/minigames/crafting/DemoDataHandler.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include <algorithm>
#include <set>

using Store = Tarnwick::NAS::NASObjectDataHandler;

WordCraftingDataHandler::Words WordCraftingDataHandler::GetParticles(const std::string& synonym) {
    auto word = Store::GetSynonymByID(synonym);
    return word ? word->GetParticles() : Words{synonym};
}

// Words with two equal pieces are left out, because each of these pieces would have two right places.
static bool hasDistinctPieces(const std::string& synonym) {
    auto pieces = WordCraftingDataHandler::GetParticles(synonym);
    return pieces.size() > 1 && std::set(pieces.begin(), pieces.end()).size() == pieces.size();
}

void WordCraftingDataHandler::UpdateWordData() {
    mUnlockableSynonyms = {};
    for (auto& synonym : Tarnwick::NAS::LearningManager::Get()->GetLockedSynonymsInCategories(Store::GetAdverbCatagoryIDs())) {
        auto core = GetCoreWord(synonym);
        if (!core || !hasDistinctPieces(synonym)) continue;
        auto known = std::ranges::find(mUnlockableSynonyms, core->ID, [](auto& each) { return each.first; });
        if (known == mUnlockableSynonyms.end()) mUnlockableSynonyms.push_back({core->ID, {synonym}});
        else known->second.push_back(synonym);
    }
}

// Pieces of different words that mustn't be on the same tray, because they would spell a rude word together.
constexpr std::pair<const char*, const char*> neverTogether[] = {
    {"ar", "se"}, {"sem", "en"}, {"po", "of"}, {"hook", "er"}, {"rap", "ing"}, {"rap", "es"}, {"rap", "ed"}};

static bool isBegun(const std::string& synonym) { return DemoDataHandler::Get()->IsBegun(synonym); }

std::string WordCraftingDataHandler::GetRandomSynonym(std::string& coreWord) const {
    if (mUnlockableSynonyms.empty()) return "";
    for (auto& [core, synonyms] : mUnlockableSynonyms)
        if (auto begun = std::ranges::find_if(synonyms, isBegun); begun != synonyms.end()) return coreWord = core, *begun;
    auto& [action, synonyms] = mUnlockableSynonyms.at(std::size_t(host().chance.between(0, int(mUnlockableSynonyms.size()))));
    coreWord = action;
    return RandomItem(synonyms);
}

std::vector<PossibleWord> WordCraftingDataHandler::GetPossibleWords() const {
    constexpr std::size_t NUMBER_OF_ACTIONS_IN_POOL = 3, maxPieces = 12, minPieces = 2, maxLetters = 5;
    std::vector<PossibleWord> pool;
    std::set<std::string> known;
    auto fits = [&](const Words& pieces) {
        // Number of words that will still be missing after this one: the tray must have space for their pieces, too.
        auto others = NUMBER_OF_ACTIONS_IN_POOL - pool.size() - 1;
        auto isUnfit = [&](auto& piece) { return piece.size() > maxLetters || known.contains(LowerFirstLetter(piece)); };
        auto isOnTray = [&](const char* piece) {
            return known.contains(piece) || std::ranges::any_of(pieces, [&](auto& own) { return LowerFirstLetter(own) == piece; });
        };
        return known.size() + pieces.size() + others * minPieces <= maxPieces && std::ranges::none_of(pieces, isUnfit)
            && std::ranges::none_of(neverTogether, [&](auto& pair) { return isOnTray(pair.first) && isOnTray(pair.second); });
    };
    auto all = mUnlockableSynonyms;
    host().chance.shuffle(all);
    std::ranges::stable_partition(all, [](auto& core) { return std::ranges::any_of(core.second, isBegun); });
    for (auto& [core, synonyms] : all) {
        host().chance.shuffle(synonyms);
        std::ranges::stable_partition(synonyms, isBegun);
        auto found = std::ranges::find_if(synonyms, [&](auto& synonym) { return fits(GetParticles(synonym)); });
        if (found == synonyms.end()) continue;
        pool.push_back({*found, *GetCoreWord(*found), GetParticles(*found)});
        for (auto& piece : pool.back().Pieces) known.insert(LowerFirstLetter(piece));
        if (pool.size() == NUMBER_OF_ACTIONS_IN_POOL) return pool;
    }
    return {};
}
