#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "engine/core/Letters.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/VelmoTheater/Rig.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/Manager.h"
#include "game/kernel/QuenorHeroID.h"
#include <array>
#include <optional>

using namespace Tarnwick::MissionSystem;
using Tarnwick::NASPickACard::GamePlay::EventRoundResultPanel;

namespace {

constexpr auto dummyRig = "Dummy_Character_Rig";

std::string activeHeroId() {
    if (auto story = manager<IMissions>()) return story->ActiveHeroId();
    auto heroes = HeroSettingsManager::Get();
    return heroes ? heroes->GetActiveHeroID() : HeroSettingsManager::DefaultHeroID;
}

std::string withoutTarget(std::string id) {
    replaceAll(id, "Target_", "");
    return id;
}

// ---- speech bubbles

struct SequenceTextItem {
    int Row = 0, Column = 0;
    Text Words;
    QuenorSpeechBubbleType Type{};
    WritersToolBubbleTail Tail;
};

// Returns this hero's own version of a line, or else `words`. If the hero has several versions, returns the last one. If `words` is empty,
// the line is left out for all heroes.
Text lineFor(Text words, const List<TheaterPanelSequenceDialogueOverrideText>& overriderTexts, const std::string& heroId) {
    if (words.empty()) return words;
    for (auto& own : overriderTexts) if (nameOf(own.heroID) == heroId) words = own.overriderText;
    return words;
}

// Returns the speech bubbles in reading order: row by row, from left to right. A panel has at most four rows and two columns.
List<ComicPanelDialog> inReadingOrder(const std::vector<SequenceTextItem>& items) {
    List<ComicPanelDialog> bubbles;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 2; ++column) {
            auto found = std::ranges::find_if(items, [&](auto& item) { return item.Row == row && item.Column == column; });
            if (found != items.end() && !found->Words.empty())
                bubbles.push_back({column, row, found->Words, found->Type, own<WritersToolBubbleTail>(found->Tail)});
        }
    return bubbles;
}

// ---- who plays the roles of a story

std::string firstRelated(const ActorRecord& actor, QuenorWritersToolTag tag) {
    auto related = actor ? actor->GetRelatedActors(tag) : List<Text>();
    return related.empty() ? std::string() : std::string(related[0]);
}

std::string idOf(const ActorRecord& actor) { return actor ? std::string(actor->UniqueID) : std::string(); }

std::string roleIn(const Series* series, QuenorWritersToolTag tag) {
    using Library = QuenorWritersToolActorLibrary;
    using enum QuenorWritersToolTag;
    std::string hero = series ? activeHeroId() : idOf(Library::GetDefaultActor(Hero));
    auto* cast = series ? series->Actors.find(hero) : nullptr;
    auto actorOf = [&](Text ActorsPerHero::* role) { return cast ? std::string((*cast).*role) : idOf(Library::GetDefaultActor(tag)); };
    switch (tag) {
    case Hero: return hero;
    case AlterEgo: return firstRelated(Library::GetActor(Hero, hero), AlterEgo);
    case MastermindGroup: {
        bool isNamed = series && !series->MastermindGroup.empty();
        return firstRelated(
            isNamed ? Library::GetActor(series->MastermindGroup.str()) : Library::GetDefaultActor(MastermindGroup), Mastermind);
    }
    case Mastermind: return actorOf(&ActorsPerHero::mastermind);
    case Villains: return actorOf(&ActorsPerHero::villain);
    case Henchmen: return actorOf(&ActorsPerHero::henchmen);
    case Ally: return actorOf(&ActorsPerHero::ally);
    default: return std::string(nameOf(tag));
    }
}

}

std::string SequenceCreator::GetCharacterFromTag(const std::string& text) {
    QuenorWritersToolTag tag;
    if (!valueOf(text, tag)) return text;
    auto story = manager<IMissions>();
    auto series = story ? story->ActiveSeries() : nullptr;
    return roleIn(series.get(), tag);
}

List<Text> SequenceCreator::AddCharacters(const List<Text>& characters) {
    List<Text> rigs;
    for (auto& character : characters) {
        std::string id = character.empty() ? std::string() : GetCharacterFromTag(character.str());
        if (id == "HERO") id = activeHeroId();
        if (id.find(rigSuffix) == id.npos) id += rigSuffix;
        rigs.push_back(hasResource("VelmoTheater/Characters/" + id, ".xml") ? id : dummyRig);
    }
    return rigs;
}

std::string SequenceCreator::FigureOf(const std::string& id) {
    auto rigName = AddCharacters({Text(id)})[0].str();
    auto rig = rigName == dummyRig ? nullptr : loadTemplate("VelmoTheater/Characters/" + rigName);
    auto puppet = rig ? rig->findBelow<Puppet>(Find::All) : nullptr;
    return puppet ? puppet->figure : "";
}

List<Text> SequenceCreator::AddProps(const List<Text>& props) {
    List<Text> found;
    for (auto& prop : props) {
        auto id = withoutTarget(prop.empty() ? std::string() : prop.str());
        auto story = id == MacGuffinString ? manager<IMissions>() : nullptr;
        if (story) id = story->MacGuffinId();
        bool isThere = id == MacGuffinString || (!id.empty() && hasResource("VelmoTheater/Props/" + id, ".xml"));
        found.push_back(isThere ? id : "");
    }
    return found;
}

// ---- strips from designed sequences and from scenes of the writers tool

std::shared_ptr<ComicPanelSequence> SequenceCreator::GetSequence(const TheaterPanelSequence& designed, bool forceAdd) {
    auto strip = std::make_shared<ComicPanelSequence>(GetSequenceFromTheaterPanelSequence(designed));
    if (forceAdd) ForceAddSequenceToStory(strip);
    return strip;
}

void SequenceCreator::AddBridgingSequence(const TheaterPanelSequence& designed) { GetSequence(designed, true); }

void SequenceCreator::ForceAddSequenceToStory(std::shared_ptr<ComicPanelSequence> strip) {
    if (GameContextManager::IsIn(GameContextId::OnboardingTraversal) || isTutorial()) return;
    if (auto recorder = ComicRecorderManager::Get()) recorder->AddSequenceToStory(std::move(strip));
}

ComicPanelSequence SequenceCreator::GetSequenceFromTheaterPanelSequence(const TheaterPanelSequence& designed) {
    ComicPanelSequence strip;
    auto hero = activeHeroId();
    for (auto& from : designed.Panels) {
        auto& panel = strip.ComicPanels.emplace_back();
        std::vector<SequenceTextItem> items;
        for (auto& line : from.Dialogue)
            items.push_back({line.Row, line.Column, lineFor(line.Text, line.overriderTexts, hero), line.Type, line.Tail});
        panel.TypeOfPanel = from.PanelID;
        panel.ComicPanelDialogCollection = inReadingOrder(items);
        panel.Characters = AddCharacters(from.Characters);
        panel.Props = AddProps(from.Props);
        panel.Background = from.Background;
        panel.Decal = from.Decal;
        panel.FacialExpressions = from.FacialExp;
    }
    return strip;
}

ComicPanelSequence SequenceCreator::GetSequence(const Series& series, WritersToolSceneType type) {
    ComicPanelSequence strip;
    auto* scene = series.Scenes.find(type);
    if (scene) for (auto& [number, panel] : scene->ScenePanels) strip.ComicPanels.push_back(GetComicPanel(panel));
    return strip;
}

static ComicPanelSequence sharedComic(const Series& series, int issueNumber, const std::array<WritersToolSceneType, 3>& scenes) {
    bool isKnown = issueNumber >= 0 && issueNumber < int(scenes.size());
    return isKnown ? SequenceCreator::GetSequence(series, scenes[std::size_t(issueNumber)]) : ComicPanelSequence();
}

static ComicPanelSequence storyComic(const Series& series, int issueNumber, std::string_view heroId, Text IssueCharacterStoryEvent::*own,
    const std::array<WritersToolSceneType, 3>& scenes) {
    for (auto& issue : series.IssuesList()) {
        if (issue->IssueNumber != issueNumber) continue;
        for (auto& each : issue->CharacterStorys)
            if (each.HeroID == heroId && !(each.*own).empty())
                if (auto designed = ResourceContainer::LoadHeroOverride((each.*own).str()))
                    return SequenceCreator::GetSequenceFromTheaterPanelSequence(*designed);
    }
    return sharedComic(series, issueNumber, scenes);
}

ComicPanelSequence SequenceCreator::GetIntro(const Series& series, int issueNumber, std::string_view heroId) {
    using enum WritersToolSceneType;
    return storyComic(series, issueNumber, heroId, &IssueCharacterStoryEvent::IntroEvent, {Issue1Intro, Issue2Intro, Issue3Intro});
}
ComicPanelSequence SequenceCreator::GetOutro(const Series& series, int issueNumber, std::string_view heroId) {
    using enum WritersToolSceneType;
    return storyComic(series, issueNumber, heroId, &IssueCharacterStoryEvent::OutroEvent, {Issue1Outro, Issue2Outro, Issue3Outro});
}
static std::optional<ComicPanelSequence> ownComic(const Series& series, std::string_view heroId, WritersToolSceneType scene) {
    for (auto& own : series.HeroSequenceOverrides) {
        auto* name = own.HeroID == heroId ? own.Sequences.find(scene) : nullptr;
        if (auto designed = name && !name->empty() ? ResourceContainer::LoadHeroOverride(name->str()) : nullptr)
            return SequenceCreator::GetSequenceFromTheaterPanelSequence(*designed);
    }
    return std::nullopt;
}
ComicPanelSequence SequenceCreator::GetStoryEventIntro(const Series& series, int issueNumber, std::string_view heroId) {
    using enum WritersToolSceneType;
    static const std::array scenes{Issue1StoryEventIntro, Issue2StoryEventIntro, Issue3StoryEventIntro};
    auto own = issueNumber >= 0 && issueNumber < int(scenes.size()) ? ownComic(series, heroId, scenes[std::size_t(issueNumber)])
                                                                    : std::nullopt;
    return own ? *own : sharedComic(series, issueNumber, scenes);
}
ComicPanelSequence SequenceCreator::GetStoryOutro(const Series& series, std::string_view heroId) {
    auto own = ownComic(series, heroId, WritersToolSceneType::Outro);
    return own ? *own : GetSequence(series, WritersToolSceneType::Outro);
}

ComicPanel SequenceCreator::GetComicPanel(const WritersToolScenePanel& from) {
    ComicPanel panel;
    std::vector<SequenceTextItem> items;
    auto hero = activeHeroId();
    for (auto& bubble : from.SpeechBubbles)
        items.push_back(
            {bubble.RowID, bubble.ColumnID, lineFor(bubble.BubbleText, bubble.overriderTexts, hero), bubble.BubbleType, bubble.Tail});
    List<Text> props;
    for (auto& prop : from.Props) {
        bool isMacGuffin = prop && prop->GenericObjectID == MacGuffinString, isChosen = prop && !prop->UniqueObjectID.empty();
        props.push_back(isMacGuffin ? MacGuffinString : isChosen ? prop->CalculatedObjectID() : "");
    }
    panel.TypeOfPanel = from.TheatrePanelID;
    panel.ComicPanelDialogCollection = inReadingOrder(items);
    panel.Characters = AddCharacters(from.Characters);
    panel.Props = AddProps(props);
    panel.Background = from.Background;
    panel.Decal = from.Decal;
    panel.FacialExpressions = from.FacialExp;
    return panel;
}

// ---- strips for a round of the card game

namespace {

// Replaces placeholders such as [HeroName] with words. The placeholder for a target is removed if the panel doesn't have this target.
std::string fillPlaceholders(std::string text, const EventRoundResultPanel& panel) {
    auto data = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get();
    auto deck = data ? data->HeroDecksCollection.GetNoneFTUHeroDeck(panel.HeroId) : nullptr;
    std::string hero(nameOf(panel.HeroId));
    auto target = [&](std::size_t i) { return i < panel.Targets.size() ? withoutTarget(panel.Targets[i].TargetID.str()) : std::string(); };
    const std::pair<const char*, std::string> words[] = {{"[HeroName]", deck ? deck->DisplayName.str() : hero},
        {"[ActionName]", panel.ActionID.str()}, {"[Sentence]", panel.Sentence.str()}, {"[PrimaryTargetName]", target(0)},
        {"[SecondaryTargetName]", target(1)}, {"[HeroNemesisName]", hero}, {"[FriendlyTargetScene]", hero}};
    for (auto& [placeholder, word] : words) replaceAll(text, placeholder, word);
    return text;
}

// Returns the prop for a thing, which can look different in a certain encounter or panel. In the encounter RoyalQueue, for example, the
// statue wears a crown (VelmoTheater/Props/Statue_RoyalQueue). In the panel Idea of this encounter, the crown is taken off
// (Statue_RoyalQueue_Idea).
std::string propIn(const EventRoundResultPanel& panel, const std::string& thing) {
    auto event = panel.EventId.str(), panelId = panel.PanelId.str();
    auto suffix = event.substr(std::min(event.find('_'), event.size()));
    auto start = panelId.find(suffix);
    for (auto& prop : {thing + (start == panelId.npos ? suffix : panelId.substr(start)), thing + suffix})
        if (hasResource("VelmoTheater/Props/" + prop, ".xml")) return prop;
    return thing;
}

}

PACPanelSequence SequenceCreator::GetPACSequence(const std::vector<EventRoundResultPanel>& panels) {
    PACPanelSequence strip;
    for (auto& from : panels) {
        List<Text> characters{std::string(nameOf(from.HeroId))}, props;
        for (auto& target : from.Targets) {
            bool isThing = IsThing(target.TargetType);
            auto id = withoutTarget(target.TargetID.str());
            (isThing ? props : characters).push_back(isThing ? propIn(from, id) : id);
        }
        if (!from.VillainId.empty()) characters.push_back(withoutTarget(from.VillainId.str()));
        auto& panel = strip.Panels.emplace_back();
        panel.TypeOfPanel = from.PanelId;
        panel.PanelDialogs = {};
        panel.BackGroundID = from.AdverbId;    // not a place, but the sentence's adverb, which the picture also shows
        panel.PlaceId = from.PlaceId.empty() ? from.PlaceId : Text(from.PlaceId + ":" + from.EventId);        // the same sky in all panels
        panel.Characters = AddCharacters(characters);
        panel.Props = AddProps(props);
        for (auto& line : from.Dialogs) {
            auto& dialog = panel.PanelDialogs.emplace_back();
            dialog.SlotType = line.SlotInfo;
            dialog.SetId = line.SetId;
            dialog.RowId = line.RowId;
            dialog.Text = fillPlaceholders(line.DialogText.str(), from);
            dialog.Type = line.speechBubble;
        }
    }
    return strip;
}
