#include "game/tools/demo/ComicBookBuilder.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/content/ResourceContainer.h"
#include <algorithm>
#include <cstdio>

DESCRIBE(ComicBookBuilder, MEMBER(TimeBetweenLetters_), MEMBER(mText), OPERATION(AddBlankPanel), OPERATION(StartTheatre),
    OPERATION(SkipPrintOut), OPERATION(Clear))

using namespace Tarnwick::MissionSystem;

// ---- building and playing a strip

std::string ComicBookBuilder::FindPanelID(
    const std::string& actionId, int propCount, int characterCount, const std::string& objectSize) const {
    auto all = ResourceContainer::GetPanelDesignData();
    if (!all) return "";
    logInfo("Searching for panel with id [" + actionId + "] and PropCount: [" + std::to_string(propCount) + "] and CharCount: ["
        + std::to_string(characterCount) + "]");
    for (auto& size : {objectSize, std::string()})             // first looks for a panel for things of objectSize, then of any size
        for (auto& [id, panel] : all->TheaterPanels) {
            auto has = [&](const std::string& flag) {
                return flag.empty() || std::ranges::count(panel->TheaterComicPanelActionFlags, Text(flag)) > 0;
            };
            if (panel->CharacterCount() != characterCount || panel->PropsCount() != propCount || !has(actionId) || !has(size)) continue;
            logInfo(panel->UniqueId.str());
            return panel->UniqueId;
        }
    return "";
}

std::optional<ComicPanel> ComicBookBuilder::CreateTheaterPanelForNAS(
    const List<Text>& objects, const List<Text>& characters, const Lines& lines, const std::string& panelId) {
    logInfo("CREATING NEW PANEL!");
    auto design = ResourceContainer::GetPanelDesignData(panelId);
    if (!design) return {};
    ComicPanel panel;
    panel.TypeOfPanel = design->UniqueId;
    panel.Characters = characters;
    panel.InitializePropsSlots(design->PropsCount());
    for (std::size_t i = 0; i < objects.size(); ++i) if (!objects[i].empty()) panel.TryAssignPropAt(int(i), objects[i]);
    for (auto& line : lines)
        panel.ComicPanelDialogCollection.push_back(
            {line.Column, line.Row, line.GetRandomString(""), QuenorSpeechBubbleType::CaptionThought});
    panel.ExitTransition = own<ComicPanelTransition>();
    return panel;
}

std::optional<ComicPanel> ComicBookBuilder::PanelFor(
    const List<Text>& objects, const List<Text>& characters, const std::string& action, const Lines& lines, const std::string& size) const {
    auto* usual = lines.empty() && !characters.empty() ? mNASPanelDialogues.find(action) : nullptr;
    return CreateTheaterPanelForNAS(objects, characters, usual ? usual->RandomDialogueStrings : lines,
        FindPanelID(action, int(objects.size()), int(characters.size()), size));
}

void ComicBookBuilder::AddActionToTheatre(
    const List<Text>& objects, const List<Text>& characters, const std::string& action, const Lines& lines, const std::string& size) {
    if (auto panel = PanelFor(objects, characters, action, lines, size)) mComicPanelSequence->ComicPanels.push_back(*panel);
}

void ComicBookBuilder::AddPanelToActiveTheatre(
    const List<Text>& objects, const List<Text>& characters, const std::string& action, const Lines& lines, const std::string& size) {
    auto theater = TheaterManager::Get();
    if (auto panel = PanelFor(objects, characters, action, lines, size); panel && theater) theater->AddAdditionalPanelInRuntime(*panel);
}

void ComicBookBuilder::AddBlankPanel() { mComicPanelSequence->ComicPanels.emplace_back().TypeOfPanel = "ComicPanel_Blank_Panel"; }

void ComicBookBuilder::StartTheatre() {
    auto strip = std::exchange(mComicPanelSequence, std::make_shared<ComicPanelSequence>());
    if (auto theater = TheaterManager::Get()) theater->LoadTheater(strip, false);
}

ComicPanelSequence ComicBookBuilder::ConvertOverrideSequence(const TheaterPanelSequence& sequence) {
    ComicPanelSequence strip;
    auto heroes = HeroSettingsManager::Get();
    for (auto& from : sequence.Panels) {
        auto& panel = strip.ComicPanels.emplace_back();
        panel.TypeOfPanel = from.PanelID;
        for (auto& id : from.Characters) panel.Characters.push_back(id == "HERO" && heroes ? Text(heroes->GetHeroTheatreID()) : id);
        for (auto& line : from.Dialogue)
            panel.ComicPanelDialogCollection.push_back({line.Column, line.Row, line.Text, QuenorSpeechBubbleType::CaptionThought});
        panel.Props = from.Props;
    }
    return strip;
}

void ComicBookBuilder::PlayTimerPanels(const TheaterPanelSequence& sequence) {
    for (auto& panel : ConvertOverrideSequence(sequence).ComicPanels) mComicPanelSequence->ComicPanels.push_back(panel);
    StartTheatre();
}

void ComicBookBuilder::PlayOverrideSequence(const TheaterPanelSequence& sequence) {
    if (auto theater = TheaterManager::Get())
        theater->LoadTheater(std::make_shared<ComicPanelSequence>(ConvertOverrideSequence(sequence)), false);
}

// ---- text that appears letter by letter

void ComicBookBuilder::Clear() { mText->text.clear(); }
void ComicBookBuilder::ClearElipsis() { mText->text.resize(mText->text.size() - std::min<std::size_t>(3, mText->text.size())); }

void ComicBookBuilder::PrintText(const std::string& text) {
    logInfo(text);
    mStringQueue.push_back(text);
    if (mStringQueue.size() == 1) start(Print());
}

// Fades in one letter, in bold type.
Routine ComicBookBuilder::FadeIn(std::string before, std::string letter) {
    constexpr float speed = 50, almostOpaque = 0.95f;
    for (float alpha = 0; alpha < almostOpaque && !mSkipPrintOut;) {
        char colour[] = "#24163400";
        std::snprintf(colour + 7, 3, "%02x", unsigned(alpha * 255));
        mText->text = before + "<color=" + colour + "><b>" + letter + "</b></color>";
        co_await endOfFrame();
        alpha += (1 - alpha) * std::min(1.f, clock().frameSeconds() * speed);
    }
}

// Prints the waiting texts, with a space before each, except before "." and "...".
Routine ComicBookBuilder::Print() {
    while (!mStringQueue.empty()) {
        std::string text = mStringQueue.front(), before = mText->text;
        if (text == "." && before.ends_with(' ')) before.pop_back();
        if (text != "." && text != "...") before += ' ';
        for (std::size_t start = 0, end = 0; end < text.size(); start = end) {
            do ++end; while (end < text.size() && (text[end] & 0xc0) == 0x80);         // a letter can consist of several bytes
            std::string soFar = before + text.substr(0, start), letter = text.substr(start, end - start);
            if (mText->hasMarkup && letter != " ") {
                auto fade = FadeIn(soFar, letter);
                co_await std::move(fade);
            }
            mText->text = soFar + letter;
            if (!mSkipPrintOut) co_await seconds(TimeBetweenLetters_);
        }
        mStringQueue.pop_front();
    }
    mSkipPrintOut = false;
}
