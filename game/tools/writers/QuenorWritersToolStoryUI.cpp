#include "game/tools/writers/QuenorWritersToolStoryUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/resources/Resources.h"
#include "engine/system/Files.h"
#include "engine/screen/Image.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/tools/pages/Tip.h"
#include "game/tools/writers/CastAndThings.h"
#include "game/tools/writers/PanelPhotographer.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "game/tools/writers/QuenorWritersToolIssueWrangler.h"
#include "game/tools/writers/StoryComics.h"
#include "game/tools/writers/StoryFiles.h"
#include "game/tools/writers/Tryout.h"
#include "game/tools/writers/WriterToolEditorUI.h"
#include "game/tools/writers/WritersToolSceneStrip.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIViewBase.h"
#include <algorithm>

DESCRIBE(QuenorWritersToolStoryUI, BASE(UIOverlayScreenBase), REQUIRED(Strips_), REQUIRED(PanelEditor_), REQUIRED(SceneItemDropdown_),
    REQUIRED(Title_), REQUIRED(Acts_), REQUIRED(Undo_), REQUIRED(Redo_), REQUIRED(Saved_), REQUIRED(Player_), REQUIRED(Photographer_),
    REQUIRED(About_), REQUIRED(AboutTab_), REQUIRED(PlaceArrows_), REQUIRED(PanelPage_), OPERATION(PlayAct), OPERATION(SwitchToActorsView),
    OPERATION(Undo), OPERATION(Redo), OPERATION(SaveSeries), OPERATION(PreviewScene), OPERATION(ExportSequence),
    OPERATION_WITH(ShowKind, std::string), OPERATION_WITH(CycleBackground, int))

void QuenorWritersToolStoryUI::Started() {
    for (int comic = 0; comic < int(Strips_.size()); ++comic) {
        auto strip = Strips_[std::size_t(comic)];
        strip->OnPanelEditorOpen.add(this, [this, comic](int number) { OpenPanel(comic, number); });
        strip->OnPanelTool.add(this, [this, comic](int number, std::string tool) { OnPanelTool(comic, number, tool); });
        strip->OnPanelMoved.add(this, [this, comic](int from, int to) {
            if (std::max(from, to) >= PanelCount(comic)) return;
            mComic = comic;
            mNumber = to;
            EditedStory()->ChangeComic(Scene(comic), [&](pugi::xml_node element) { movePanel(element, from, to); });
        });
        strip->OnNewPanel.add(this, [this, comic] { OnPanelTool(comic, PanelCount(comic) - 1, "New"); });
        strip->OnHero.add(this, [this, comic](std::string hero) {
            if (hero != EditedStory()->ActiveHeroId()) return EditedStory()->SwitchHero(hero);
            mComic = comic;
            mNumber = 0;
            EditedStory()->Change([&](pugi::xml_node story) {
                for (auto& each : comicsOf(*EditedStory()->CurrentSeries()))
                    if (each.scene == Scene(comic)) toggleOwnComic(story, each, hero);
            });
        });
    }
    PanelEditor_->OnBubbleTextCompleted.add(this, &QuenorWritersToolStoryUI::OnWords);
    PanelEditor_->OnOwnWords.add(this, &QuenorWritersToolStoryUI::OnOwnWords);
    PanelEditor_->OnCharacterButtonPressed.add(this, [this](int slot) { ShowSlot(SceneItemDropdownType::Character, slot); });
    PanelEditor_->OnPropButtonPressed.add(this, [this](int slot) { ShowSlot(SceneItemDropdownType::Prop, slot); });
    PanelEditor_->OnSpeechBubbleSelected.add(this, &QuenorWritersToolStoryUI::OnBubble);
    PanelEditor_->OnBubbleTailEdit.add(this, &QuenorWritersToolStoryUI::OnTail);
    SceneItemDropdown_->ValueChanged.add(this, &QuenorWritersToolStoryUI::OnChoice);
    SceneItemDropdown_->VariantChanged.add(this, &QuenorWritersToolStoryUI::OnVariant);
    SceneItemDropdown_->StrengthChanged.add(this, &QuenorWritersToolStoryUI::OnStrength);
    Photographer_->OnSaved.add(this, &QuenorWritersToolStoryUI::OnPanelSaved);
    About_->OnStatus.add(this, [this](const std::string& status) {
        mStatus = status;
        RefreshHeader();
    });
    Title_->OnEnd.add(this, [this](const std::string& title) {
        if (EditedStory()->IsUntitled(title)) Title_->setQuietly(EditedStory()->CurrentSeries()->Title);
        else EditedStory()->UpdateCurrentIssueTitle(title);
    });
    for (int act = 0; act < int(Acts_->childCount()); ++act)
        Acts_->child(std::size_t(act)).get<Button>()->OnClick.add(this, [this, act] {
            mComic = 0;
            mNumber = 0;
            SwitchToStoryView();
            EditedStory()->SwitchAct(act);
        });
    // Only marks the page as changed. Step() refreshes the page when the mouse is no longer pressed, because refreshing replaces the
    // buttons, also the one that the writer is pressing.
    for (auto* event : {&EditedStory()->IssueSave, &EditedStory()->ActChanged})
        event->add(this, [this] { mIsStale = true; mStatus.clear(); });
}

void QuenorWritersToolStoryUI::Show() {
    UIOverlayScreenBase::Show();
    auto& series = EditedStory()->CurrentSeries();
    if (!series) return;
    if (std::exchange(mShownStory, series->UniqueID) != series->UniqueID) {    // after a preview, the same panel stays open
        mComic = 0;
        mNumber = 0;
        mKind = SceneItemDropdownType::Panel;
        // A story without a summary opens with the page "About", because it is probably new. CanUndo() is only true here if the writer has
        // changed the story before, and comes back from playing it.
        EnableStoryPanel(!series->Synopsis.empty() || EditedStory()->CanUndo());
    }
    Refresh();
}

void QuenorWritersToolStoryUI::EnableStoryPanel(bool enable) {
    About_->object().setActive(!enable);
    for (auto& part : PanelPage_) part->setActive(enable);
}

void QuenorWritersToolStoryUI::SwitchToStoryView() { EnableStoryPanel(true); }

void QuenorWritersToolStoryUI::SwitchToActorsView() {
    EnableStoryPanel(false);
    Refresh();
}

void QuenorWritersToolStoryUI::Back() {
    if (EditedStory()->IsSaved()) mViewBaseContainer->ShowScreen(EnumName("Stories"));
    else FindPopup(EnumName("ExitIssuePopUp"))->Show();
}

void QuenorWritersToolStoryUI::Hide() {
    PanelEditor_->HidePanelEditor();
    UIOverlayScreenBase::Hide();
}

// ---- showing the story

WritersToolSceneType QuenorWritersToolStoryUI::Scene(int comic) const {
    using enum WritersToolSceneType;
    constexpr WritersToolSceneType scenes[][4] = {{Issue1Intro, Issue1StoryEventIntro, Issue1Outro, Outro},
        {Issue2Intro, Issue2StoryEventIntro, Issue2Outro, Outro}, {Issue3Intro, Issue3StoryEventIntro, Issue3Outro, Outro}};
    return scenes[EditedStory()->CurrentAct()][comic];
}

WritersToolScenePanel QuenorWritersToolStoryUI::CurrentPanel() const {
    auto& panels = EditedStory()->Scene(Scene(mComic)).ScenePanels;
    auto* panel = panels.find(mNumber);
    return panel ? *panel : WritersToolScenePanel();
}

void QuenorWritersToolStoryUI::Refresh() {
    if (!isActive()) return;
    mIsStale = false;
    if (About_->isActive()) {
        About_->Refresh();
        return RefreshHeader();
    }
    auto& series = *EditedStory()->CurrentSeries();
    for (int comic = 0; comic < int(Strips_.size()); ++comic) {
        std::vector<std::string> owners;
        for (auto& own : series.HeroSequenceOverrides) if (own.Scenes.contains(Scene(comic))) owners.push_back(own.HeroID);
        Strips_[std::size_t(comic)]->PopulateSceneStrip(EditedStory()->Scene(Scene(comic)), owners);
    }
    // The last strip is the comic after the whole story. It is only shown together with the last act.
    Strips_.back()->object().setActive(EditedStory()->CurrentAct() + 1 == EditedStory()->ActCount());
    if (PanelCount(mComic) == 0 || !Strips_[std::size_t(mComic)]->object().isSwitchedOn()) mComic = 0;
    mNumber = std::clamp(mNumber, 0, std::max(0, PanelCount(mComic) - 1));
    OpenPanel(mComic, mNumber);
    RefreshHeader();
}

void QuenorWritersToolStoryUI::RefreshHeader() {
    if (!Title_->isSelected()) Title_->setQuietly(EditedStory()->CurrentSeries()->Title);
    for (int act = 0; act < int(Acts_->childCount()); ++act) {
        auto& tab = Acts_->child(std::size_t(act));
        tab.setActive(act < EditedStory()->ActCount());
        if (!tab.isActive()) continue;
        tab.findBelow<Label>()->text = std::to_string(act + 1) + "  " + EditedStory()->ActTitle(act);
        tab.get<Image>()->colour = Colour::of(act == EditedStory()->CurrentAct() && !About_->isActive() ? "sun" : "paper");
    }
    AboutTab_->get<Image>()->colour = Colour::of(About_->isActive() ? "sun" : "paper");
    Undo_->get<Button>()->isInteractable = EditedStory()->CanUndo();
    Redo_->get<Button>()->isInteractable = EditedStory()->CanRedo();
    bool isSaved = EditedStory()->Problem().empty();
    Saved_->get<Label>()->text = isSaved ? mStatus.empty() ? "Saved" : mStatus : "Not saved: " + EditedStory()->Problem();
    Saved_->get<Label>()->colour = Colour::of(isSaved ? "#6a5c86" : "rust");
    CastMember player(EditedStory()->ActiveHeroId());
    Photographer_->ShowHead(player.figure, Player_->find("Head")->get<Image>());
    Player_->findBelow<Label>()->text = player.name;
    auto byDay = relatedTo(EditedStory()->ActiveHeroId(), QuenorWritersToolTag::AlterEgo);
    Player_->get<Tip>()->Text_ = "Alter Ego: " + (byDay.empty() ? "None" : QuenorWritersToolActorLibrary::GetActor(byDay[0])->Name.str());
}

int QuenorWritersToolStoryUI::PanelCount(int comic) const { return int(EditedStory()->Scene(Scene(comic)).ScenePanels.size()); }

void QuenorWritersToolStoryUI::OpenPanel(int comic, int number) {
    if (PanelCount(comic) == 0) comic = number = 0;            // the comic may have no panels left when a fast click comes
    number = std::clamp(number, 0, std::max(0, PanelCount(comic) - 1));
    if (comic != mComic || number != mNumber) mSlot = 0, mBubble = -1;
    mComic = comic;
    mNumber = number;
    for (int each = 0; each < int(Strips_.size()); ++each) Strips_[std::size_t(each)]->Select(each == comic ? number : -1);
    auto panel = CurrentPanel();
    bool isBubble = mKind == SceneItemDropdownType::SpeechBubble;
    if (isBubble && mBubble < 0) for (auto& bubble : panel.SpeechBubbles)
        if (mBubble < 0 && !bubble.BubbleText.empty()) mBubble = SceneItemKind::BubbleAt(bubble.ColumnID, bubble.RowID);
    PanelEditor_->OpenPanelEditor(panel);
    // A press on any free place fills the first one. After Undo, the chosen place may be gone: then the first character or thing is chosen.
    bool isThing = mKind == SceneItemDropdownType::Prop, isCharacter = mKind == SceneItemDropdownType::Character;
    mSlot = std::min(mSlot, int(isThing ? QuenorWritersToolDataHandler::ThingsIn(panel).size() : panel.Characters.size()));
    auto highlight = [&] {
        return PanelEditor_->HighlightButton(isThing || isCharacter ? (isThing ? "Thing" : "Character") + std::to_string(mSlot) : "");
    };
    if (!highlight()) mSlot = 0, highlight();
    PanelEditor_->SelectSpeechBubble(isBubble && mBubble >= 0 ? mBubble % 2 : -1, mBubble / 2);
    SceneItemDropdown_->SetDropDownValues(mKind, panel, ChosenSlot());
    PlaceArrows_->setActive(mKind == SceneItemDropdownType::Background);
}

void QuenorWritersToolStoryUI::ShowKind(const std::string& kind) {
    if (About_->isActive()) return About_->AskForHero();       // while the page "About" is open, that page asks for the hero
    auto shown = mKind;
    valueOf(kind, shown);
    ShowSlot(shown, shown == mKind ? mSlot : 0);
}

// Lists the choices for a character or thing of the panel.
void QuenorWritersToolStoryUI::ShowSlot(SceneItemDropdownType kind, int slot) {
    mKind = kind;
    mSlot = slot;
    OpenPanel(mComic, mNumber);
}

void QuenorWritersToolStoryUI::OnBubble(int column, int row) {
    mBubble = SceneItemKind::BubbleAt(column, row);
    ShowKind("SpeechBubble");
}

// ---- changing the panels

void QuenorWritersToolStoryUI::ChangePanel(const std::function<void(WritersToolScenePanel&)>& how) {
    EditedStory()->ChangePanel(Scene(mComic), mNumber, how);
}

void QuenorWritersToolStoryUI::OnPanelTool(int comic, int number, const std::string& tool) {
    if (tool == "Play") {
        OpenPanel(comic, comic == mComic ? mNumber : 0);
        return PreviewScene();
    }
    bool isLibrary = tool == "Library";
    if (tool == "Take" || isLibrary) {
        mKind = isLibrary ? SceneItemDropdownType::Panel : SceneItemDropdownType::Comic;
        return OpenPanel(comic, number);
    }
    if (tool == "New" || tool == "Copy") mKind = SceneItemDropdownType::Panel; // the writer chooses the new panel's action first
    int count = PanelCount(comic);
    int next = tool == "Left" ? number - 1 : tool == "Delete" ? std::max(0, number - 1) : tool == "Copy" ? count : number + 1;
    bool isDeleted = number >= count;          // true if a fast click has hit a panel that was just deleted
    bool isAtEdge = next < 0 || (tool == "Right" && next >= count);
    bool isNeeded = tool == "Delete" && count == 1 && !Strips_[std::size_t(comic)]->CanBeEmpty();
    if (isDeleted || isAtEdge || isNeeded) return;
    mComic = comic;
    mNumber = next;
    EditedStory()->ChangeComic(Scene(comic), [&](pugi::xml_node element) {
        auto panels = panelsIn(element);
        auto panel = panels.empty() ? pugi::xml_node() : panels.at(std::size_t(std::max(0, number)));
        if (tool == "Left" || tool == "Right") movePanel(element, number, next);
        else if (tool == "Delete") removeElement(panel);
        else if (tool == "Copy") {
            // The copy is in the act's usual place. The game chooses its faces and tails, because these depend on the action, which the
            // writer chooses next.
            auto copy = addElement(element, panel, panels.back());
            for (auto* setting : {"place", "faces"}) setSetting(copy, setting, "");
            while (auto tail = copy.child("tail")) removeElement(tail);
        } else {                               // the new panel shows two people who talk, in the same place as the previous panel
            auto added = addElement(element, "panel", panel);
            setSetting(added, "who", "HERO, Ally");
            setSetting(added, "place", settingIn(panel, "place"));
        }
    });
}

// If the current hero has their own words in this bubble, changes only those, otherwise the words for all heroes.
void QuenorWritersToolStoryUI::OnWords(WritersToolPanelEditor::Line line) {
    // Marks the bubble as chosen, because the writer can choose its style next.
    mBubble = line.words.empty() ? -1 : SceneItemKind::BubbleAt(line.column, line.row);
    ChangePanel([&](WritersToolScenePanel& panel) {
        auto* bubble = panel.GetSpeechBubbleAtPosition(line.column, line.row);
        if (!bubble) bubble = &panel.SpeechBubbles.emplace_back(WritersToolSpeechBubble{line.column, line.row, "", line.type});
        auto& all = bubble->overriderTexts;
        auto own = std::ranges::find(all, EditedStory()->ActiveHeroId(), [](auto& each) { return nameOf(each.heroID); });
        bool isShown = own != all.end() && !bubble->BubbleText.empty();
        if (isShown && !line.words.empty()) own->overriderText = line.words;
        else if (own != all.end()) all.erase(own);             // if these words weren't shown, they would now hide the new ones
        if (!isShown) bubble->BubbleText = line.words;
    });
}

// Called after a press on a head next to a bubble. If it is the current hero, gives this hero their own words in the bubble, or removes
// these words. If it is another hero, shows the story as that hero's player sees it.
void QuenorWritersToolStoryUI::OnOwnWords(int column, int row, std::string hero) {
    if (hero != EditedStory()->ActiveHeroId()) return EditedStory()->SwitchHero(hero);
    ChangePanel([&](WritersToolScenePanel& panel) {
        auto* bubble = panel.GetSpeechBubbleAtPosition(column, row);
        if (!bubble || std::erase_if(bubble->overriderTexts, [&](auto& own) { return nameOf(own.heroID) == hero; })) return;
        auto& own = bubble->overriderTexts.emplace_back();
        valueOf(hero, own.heroID);
        own.overriderText = bubble->BubbleText;
        PanelEditor_->SelectAfterReopening(column, row);
    });
}

// A fast click can come before the page is refreshed. Then the list still has other choices than mKind.
void QuenorWritersToolStoryUI::OnChoice(std::string id) {
    if (SceneItemDropdown_->Type() != mKind) return;
    if (mKind == SceneItemDropdownType::Hero) return EditedStory()->SwitchHero(id);
    if (mKind == SceneItemDropdownType::Comic) return TakeComic(id);
    ChangePanel([&](WritersToolScenePanel& panel) {
        SceneItemKind::Of(mKind).Choose(panel, ChosenSlot(), id);
        // The choice may have changed which slots the things need.
        QuenorWritersToolDataHandler::PutThings(panel, QuenorWritersToolDataHandler::ThingsIn(panel));
    });
}

void QuenorWritersToolStoryUI::CycleBackground(int by) {
    auto places = SceneItemKind::Of(mKind).OfferedOptions(CurrentPanel(), 0);
    auto at = std::ranges::find(places, CurrentPanel().Background.str(), &WritersToolOptionData::UniqueID) - places.begin();
    if (auto count = std::ssize(places)) OnChoice(places[std::size_t((at + by + count) % count)].UniqueID);
}

// Adds the panels of another comic to the open one, and opens the first of them.
void QuenorWritersToolStoryUI::TakeComic(const std::string& id) {
    auto comic = ResourceContainer::LoadHeroOverride(id);
    if (!comic) return;
    mNumber = PanelCount(mComic);
    EditedStory()->ChangeComic(Scene(mComic), [&](pugi::xml_node element) {
        for (auto& panel : comic->Panels) {
            auto added = addElement(element, "panel", lastElement(element));
            writePanel(added, nullptr, QuenorWritersToolDataHandler::ConvertToScenePanel(panel));
        }
    });
}

void QuenorWritersToolStoryUI::OnVariant(std::string id) {
    if (SceneItemDropdown_->Type() != mKind) return;
    ChangePanel([&](WritersToolScenePanel& panel) { SceneItemKind::Of(mKind).ChooseVariant(panel, ChosenSlot(), id); });
}
void QuenorWritersToolStoryUI::OnStrength(float strength) {
    if (SceneItemDropdown_->Type() != mKind) return;
    ChangePanel([&](WritersToolScenePanel& panel) { SceneItemKind::Of(mKind).SetStrength(panel, ChosenSlot(), strength); });
}

// Stores the tail of a bubble, and the camera from which the writer has seen the panel: from another camera, the tail would point at the
// wrong place.
void QuenorWritersToolStoryUI::OnTail(int column, int row, WritersToolBubbleTail tail) {
    ChangePanel([&](WritersToolScenePanel& panel) {
        auto* bubble = panel.GetSpeechBubbleAtPosition(column, row);
        if (!bubble) return;
        bubble->Tail = tail;
        auto camera = PanelEditor_->ShownCamera();
        if (tail.HasMoved && hasResource("VelmoTheater/ComicPanels/" + panel.Kind() + "~" + camera, ".xml"))
            panel.SetKind(panel.Kind(), camera);
    });
}

// Ctrl+Z: undo; Ctrl+Y or Ctrl+Shift+Z: redo; Ctrl+S: save.
void QuenorWritersToolStoryUI::Step(float) {
    if (mIsStale && !input().isDown()) Refresh();
    auto& keys = input();
    if (keys.focused() || !(keys.isKeyDown("Left Ctrl") || keys.isKeyDown("Right Ctrl"))) return;
    bool isShift = keys.isKeyDown("Left Shift") || keys.isKeyDown("Right Shift");
    if (keys.keyWentDown("Z") && !isShift) Undo();
    else if (keys.keyWentDown("Y") || keys.keyWentDown("Z")) Redo();
    else if (keys.keyWentDown("S")) SaveSeries();
}

void QuenorWritersToolStoryUI::Undo() { EditedStory()->Undo(); }
void QuenorWritersToolStoryUI::Redo() { EditedStory()->Redo(); }
void QuenorWritersToolStoryUI::SaveSeries() { EditedStory()->SaveCurrentSeries(); }

// ---- playing

void QuenorWritersToolStoryUI::PlayAct() {
    auto& ends = EditedStory()->CurrentIssue().StoryEvents;
    if (!ends.empty() && !isBuilt(ends[0])) {  // the act's last event isn't built yet, so the act could never end
        mStatus = "This act has a new end: start the tool again, and it can be played";
        return RefreshHeader();
    }
    if (!EditedStory()->Leave()) return;
    auto& series = *EditedStory()->CurrentSeries();
    auto hero = EditedStory()->ActiveHeroId();
    Tryout::Begin(series, EditedStory()->CurrentAct(), series.ContainHero(hero) ? hero : series.Heroes.at(0).str());
}

SequenceCreator::ComicPanelSequence QuenorWritersToolStoryUI::CurrentComic() const {
    auto seen = *EditedStory()->CurrentSeries();
    seen.Scenes[Scene(mComic)] = EditedStory()->Scene(Scene(mComic));
    return SequenceCreator::GetSequence(seen, Scene(mComic));
}

void QuenorWritersToolStoryUI::PreviewScene() {
    PanelEditor_->HidePanelEditor();
    TheaterSession::Get()->Play(
        {.strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>(CurrentComic()), .isSkippable = true},
        {this, &QuenorWritersToolStoryUI::OnPreviewOver});
}

void QuenorWritersToolStoryUI::OnPreviewOver() { Refresh(); }

// ---- saving pictures

void QuenorWritersToolStoryUI::ExportSequence() {
    std::string title = EditedStory()->CurrentSeries()->Title;
    for (auto& letter : title)
        if (std::string_view("/\\:*?\"<>|").find(letter) != std::string_view::npos) letter = '-';       // for file names, on any system
    constexpr const char* comics[] = {"Before act ", "Before the end of act ", "After act ", "After the story, act "};
    auto folder = host().dataFile("SequenceExport") / (comics[mComic] + std::to_string(EditedStory()->CurrentAct() + 1));
    mUnsavedPictures = 0;
    for (auto& panel : CurrentComic().ComicPanels)
        Photographer_->TakeScreenshot(
            panel, folder / ((isPlainFileName(title) ? title : "Story") + "_" + std::to_string(mUnsavedPictures++) + ".png"));
    mStatus = std::to_string(mUnsavedPictures) + " pictures are in " + folder.string();
}

void QuenorWritersToolStoryUI::OnPanelSaved(std::string problem) {
    if (!problem.empty()) mStatus = "The pictures can't be saved: " + problem;
    if (--mUnsavedPictures == 0) RefreshHeader();
}
