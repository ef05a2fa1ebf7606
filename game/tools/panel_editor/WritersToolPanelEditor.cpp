#include "game/tools/panel_editor/WritersToolPanelEditor.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/RecordXml.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Image.h"
#include "engine/screen/Screen.h"
#include "engine/screen/TextLayout.h"
#include "game/Localisation/LocalizationManager.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Panel/DialogLocation.h"
#include "game/VelmoTheater/Panel/Entrance.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/kernel/CatmullRomSpline.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/tools/writers/CastAndThings.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "game/tools/writers/StoryFiles.h"
#include "game/tools/writers/WritersToolHandle.h"
#include "game/tools/writers/WritersToolOwners.h"
#include "generators/PanelPlaces.h"
#include <algorithm>

DESCRIBE(WritersToolPanelEditorSpeechBubbleInput, BASE(TextField))
DESCRIBE(WritersToolPanelEditor, REQUIRED(Background_), REQUIRED(SpeechBubbleTemplate_), REQUIRED(CharacterTemplate_),
    REQUIRED(SpeechBubbleRoot_), REQUIRED(CharacterRoot_), REQUIRED(TailBase_), REQUIRED(TailTip_), REQUIRED(Rail_))

// ---- text fields

// True if the words are one of the example lines that each new story contains.
static bool isExampleLine(const std::string& words) {
    static const std::string all = contentOf("Makers/NewStory");
    return !words.empty() && all.find('"' + words + '"') != all.npos;
}

void WritersToolPanelEditorSpeechBubbleInput::SetUpSpeechBubble(
    Ref<DialogLocation> location, const WritersToolSpeechBubble* bubble, const std::string& shown) {
    Location = location;
    ColumnID = location->GetSetId();
    RowID = location->UniqueDialogId();
    bool isCaption = bubble ? nameOf(bubble->BubbleType).starts_with("Caption") : location->speaker.empty() || RowID > 0;
    Type = bubble ? bubble->BubbleType : isCaption ? QuenorSpeechBubbleType::Caption : QuenorSpeechBubbleType::Default;
    longest = std::max(isCaption ? 75 : 55, int(countCharacters(shown)));
    if (bubble) Attach();
    setQuietly(shown);
    isExample = isExampleLine(shown);
    OnSelect.add(this, &WritersToolPanelEditorSpeechBubbleInput::Begin);
}

void WritersToolPanelEditorSpeechBubbleInput::Attach() {
    label = Location->object().findBelow<Label>(Find::All);
}

std::pair<const Transform&, Rectangle> WritersToolPanelEditorSpeechBubbleInput::Bubble() const {
    auto bubble = Location ? Location->object().findBelow<TheaterPanelSpeechBubble>() : nullptr;
    auto& area = bubble ? bubble->transform() : Location->object().transform;
    return {area, bubble && bubble->Body().size.x > 0 ? bubble->Body() : area.rectangle()};
}

Vector2 WritersToolPanelEditorSpeechBubbleInput::toLabel(Vector2 point) const {
    auto own = transform().rectangle();
    Vector2 position = transform().toLocal(screen().toWorld(object(), point).value_or(Vector3())).xy() - own.min;
    auto [bubble, rectangle] = Bubble();
    Vector2 fraction{position.x / own.size.x, position.y / own.size.y};
    return label->transform().toLocal(bubble.toWorld(Vector3(rectangle.min + fraction * rectangle.size))).xy()
        - label->transform().rectangle().min;
}

// Called when the writer selects the text field. If the place for the bubble is still empty, it gets a bubble.
void WritersToolPanelEditorSpeechBubbleInput::Begin() {
    if (label) return;
    Location->Construct("", Type, nullptr);
    Location->SetDialogBoxActive(true);
    for (auto& entrance : Location->object().findAllBelow<Entrance>()) entrance->SkipToEnd();
    Attach();
}

void WritersToolPanelEditorSpeechBubbleInput::SetDialogPosition(const std::function<Vector2(Vector3)>& toPicture) {
    auto [bubble, rectangle] = Bubble();
    Vector2 low = toPicture(bubble.toWorld(Vector3(rectangle.min))), high = toPicture(bubble.toWorld(Vector3(rectangle.max())));
    transform().setPosition((low + high) * 0.5f);
    transform().setSize(high - low);
}

// ---- the panel

void WritersToolPanelEditor::Started() {
    for (bool isTip : {false, true}) {
        auto handle = (isTip ? TailTip_ : TailBase_)->get<WritersToolHandle>();
        handle->OnMove.add(this, [this, isTip](Vector2 pointer) { MoveTail(isTip, pointer); });
        handle->OnRelease.add(this, [this] { if (mTail.HasMoved) OnBubbleTailEdit(mColumn, mRow, mTail); });
    }
    TailBase_->get<WritersToolHandle>()->OnDoubleClick.add(this, &WritersToolPanelEditor::FlipTail);
    TailTip_->get<WritersToolHandle>()->OnDoubleClick.add(this, [this] { OnBubbleTailEdit(mColumn, mRow, {}); });
}

void WritersToolPanelEditor::OpenPanelEditor(const WritersToolScenePanel& panel) {
    auto comic = SequenceCreator::GetComicPanel(panel);
    mScenePanel = panel;
    auto newData = toXml(comic);
    for (auto& bubble : panel.SpeechBubbles) for (auto& own : bubble.overriderTexts) newData += nameOf(own.heroID);
    if (newData == mShownData && mCurrentActivePanel) return;
    auto selected = std::ranges::find_if(mPanelSpeechBubbleInputs, [](auto& input) { return input && input->isSelected(); });
    // The writer may already be typing in another bubble. HidePanelEditor() removes its text field, so the new field is selected again
    // below.
    auto nameToSelect = selected == mPanelSpeechBubbleInputs.end() ? std::string() : (*selected)->object().name;
    HidePanelEditor();
    mShownData = newData;
    mCurrentActivePanel = TheaterActiveComicPanel::Load(comic, nullptr);
    auto& stage = *mCurrentActivePanel;
    auto picture = gpu::isReady() ? stage.MainCamera()->drawInto(1536, 864) : nullptr;
    stage.object().setActive(true);
    stage.RefreshPanelWritersTool();
    stage.GetDialogHandler().ShowAllDialogue();
    stage.SkipToEnd();
    mFrames = 0;
    Background_->drawing = picture;
    Background_->colour = {};
    CreateSpeechBubbles();
    CreateCharacterSelectionButtons();
    auto next = std::exchange(mBubbleToSelect, {-1, -1});
    for (auto& input : mPanelSpeechBubbleInputs)
        if (std::pair(input->ColumnID, input->RowID) == next) input->selectAll();
        else if (input->object().name == nameToSelect) input->select();
}

void WritersToolPanelEditor::HidePanelEditor() {
    if (mCurrentActivePanel) mCurrentActivePanel->object().destroy();
    mCurrentActivePanel = nullptr;
    for (auto& input : mPanelSpeechBubbleInputs) if (input) input->object().destroy();
    for (auto& button : mPanelCharacterSelectButtons) if (button) button->destroy();
    mPanelSpeechBubbleInputs.clear();
    mPanelCharacterSelectButtons.clear();
}

void WritersToolPanelEditor::CreateSpeechBubbles() {
    auto& lines = mCurrentActivePanel->PanelData().ComicPanelDialogCollection;
    for (auto& location : mCurrentActivePanel->object().findAllBelow<DialogLocation>(Find::All)) {
        auto* bubble = mScenePanel.GetSpeechBubbleAtPosition(location->GetSetId(), location->UniqueDialogId());
        if (bubble && bubble->BubbleText.empty()) bubble = nullptr;
        std::string shown;                     // the text that this bubble has for the current hero
        for (auto& line : lines) if (line.SetId == location->GetSetId() && line.RowId == location->UniqueDialogId()) shown = line.Text;
        auto object = copyHidden(SpeechBubbleTemplate_, SpeechBubbleRoot_);
        object->name = "Words" + std::to_string(location->GetSetId()) + std::to_string(location->UniqueDialogId());
        auto input = object->get<WritersToolPanelEditorSpeechBubbleInput>();
        input->SetUpSpeechBubble(location, bubble, shown);
        auto check = [mark = object->find("Unfit"), input](const std::string& words) {
            bool isFit = LocalizationManager::Get()->IsAnAcceptableWord(words);
            bool isFull = input->isSelected() && int(countCharacters(words)) >= input->longest;
            bool isDrawn = !input->label || input->label->writingLayout().isComplete;      // false for most emoji
            mark->findBelow<Label>(Find::All)->text = !isFit ? "Fit for children?" : !isDrawn ? "Can't be shown" : "It is full";
            mark->setActive(!isFit || !isDrawn || isFull);
        };
        check(shown);
        input->OnChange.add(this, check);
        if (bubble) {
            std::vector<std::string> owners;
            for (auto& own : bubble->overriderTexts) owners.emplace_back(nameOf(own.heroID));
            auto heads = object->findBelow<WritersToolOwners>(Find::All);
            heads->Show(owners, "words");
            heads->OnHero.add(this, [this, input](std::string hero) { OnOwnWords(input->ColumnID, input->RowID, hero); });
        }
        object->setActive(true);
        if (bubble) input->OnSelect.add(this, [this, input] { OnSpeechBubbleSelected(input->ColumnID, input->RowID); });
        input->OnEnd.add(this, [this, input, shown](const std::string& words) {
            if (words == shown) return;
            mShownData.clear();                // otherwise, undoing the change at once would leave the typed words in the bubble
            OnBubbleTextCompleted({input->ColumnID, input->RowID, input->Type, words});
        });
        mPanelSpeechBubbleInputs.push_back(input);
    }
}

void WritersToolPanelEditor::CreateCharacterSelectionButtons() {
    auto add = [this](const std::string& name, const std::string& text, const std::function<void()>& press) {
        auto button = copyHidden(CharacterTemplate_, CharacterRoot_);
        button->name = name;
        button->findBelow<Label>(Find::All)->text = text;
        button->get<Button>()->OnClick.add(this, press);
        button->setActive(true);
        mPanelCharacterSelectButtons.push_back(button);
    };
    auto addCharacter = [&](std::size_t slot) {
        bool isFree = slot >= mScenePanel.Characters.size();
        add("Character" + std::to_string(slot), isFree ? "Select Character" : CastMember(mScenePanel.Characters[slot]).name,
            [this, slot] { OnCharacterButtonPressed(int(slot)); });
    };
    auto things = QuenorWritersToolDataHandler::ThingsIn(mScenePanel);
    auto people = mScenePanel.Characters.size();
    bool isStar = mScenePanel.Kind() == "ComicPanel_Star";     // this panel shows a thing without people
    if (!isStar) addCharacter(0);
    for (std::size_t i = 0; i < placesForThings(people); ++i)
        add("Thing" + std::to_string(i), i < things.size() ? readable(things[i]) : "Select Prop",
            [this, i] { OnPropButtonPressed(int(i)); });
    bool isFull = things.size() > placesForThings(placesForCharacters);        // true if a second character would take a thing's place
    if (!isStar && !isFull) addCharacter(1);
    HighlightButton(mHighlightedButton);
}

bool WritersToolPanelEditor::HighlightButton(const std::string& name) {
    mHighlightedButton = name;
    for (auto& button : mPanelCharacterSelectButtons) {
        bool isChosen = button->name == name;
        button->get<Image>()->colour = Colour::of(isChosen ? "plum" : "paper");
        button->findBelow<Label>(Find::All)->colour = Colour::of(isChosen ? "paper" : "ink");
    }
    return std::ranges::any_of(mPanelCharacterSelectButtons, [&](auto& button) { return button->name == name; });
}

Vector2 WritersToolPanelEditor::ToPicture(Vector3 worldPoint) const {
    auto onScreen = mCurrentActivePanel->MainCamera()->toScreen(worldPoint);
    auto size = Background_->transform().rectangle().size, whole = screen().size();
    return onScreen ? Vector2{(onScreen->x / whole.x - 0.5f) * size.x, (onScreen->y / whole.y - 0.5f) * size.y} : Vector2{};
}

Vector3 WritersToolPanelEditor::FromPicture(Vector2 position) const {
    auto size = Background_->transform().rectangle().size, whole = screen().size();
    return mCurrentActivePanel->MainCamera()->toWorld(
        {(position.x / size.x + 0.5f) * whole.x, (position.y / size.y + 0.5f) * whole.y}, 1000);
}

std::string WritersToolPanelEditor::ShownCamera() const {
    auto name = mCurrentActivePanel ? mCurrentActivePanel->object().name : "";
    auto view = name.find('~');
    auto camera = view == name.npos ? "Mid" : name.substr(view + 1);
    return camera == "2" ? "Near" : camera == "3" ? "Far" : camera;
}

// ---- tails

void WritersToolPanelEditor::SelectSpeechBubble(int column, int row) {
    mColumn = column;
    mRow = row;
    mTail = {};
}

Ref<TheaterPanelSpeechBubble> WritersToolPanelEditor::ChosenBubble() const {
    for (auto& input : mPanelSpeechBubbleInputs) {
        if (!input || !input->Location || input->ColumnID != mColumn || input->RowID != mRow) continue;
        auto bubble = input->Location->object().findBelow<TheaterPanelSpeechBubble>();
        if (bubble && bubble->tail != BubbleTail::Nothing && bubble->Body().size.x > 0) return bubble;
    }
    return nullptr;
}

// Moves the base or the tip of the bubble's tail. The base has to be on a side of the bubble that faces the tip, so the writer can't move
// it to another side. If the writer moves the tip so that the base is on a wrong side, the base moves, too.
void WritersToolPanelEditor::MoveTail(bool isTip, Vector2 pointer) {
    auto bubble = ChosenBubble();
    auto onPicture = screen().toWorld(Background_->object(), pointer);
    if (!bubble || !onPicture) return;
    if (!isTip) onPicture = Rail_->GetClosestPointTo(*onPicture);
    Vector3 target = FromPicture(Background_->transform().toLocal(*onPicture).xy());
    constexpr float right = 690, top = 510;    // the tail stays in this area, because all cameras show it
    Vector2 at = bubble->transform().toLocal({std::clamp(target.x, -right, right), std::clamp(target.y, -top, top), target.z}).xy();
    Vector2 middle = bubble->Body().centre(), half = bubble->Body().size * 0.5f, centre = bubble->transform().rectangle().centre(),
            away = at - middle;
    bool isOverWords = std::abs(away.x) < half.x && std::abs(away.y) < half.y;
    if (isTip && isOverWords) return;
    auto tail = bubble->FindTail();
    (isTip ? tail.tip : tail.base) = at;
    Vector2 direction = tail.tip - tail.base;
    auto railDirection = Rail_->GetRailDirectionAt(WorldPositionOnPage(*bubble, tail.base));
    float ahead = direction.x * railDirection.y - direction.y * railDirection.x;
    bool isBehind = ahead < direction.length() * 0.4f;         // true if the tail would cross the bubble's text
    if (isBehind && !isTip) return;
    if (isBehind) tail.base = middle + away * 0.5f;
    for (int i = 0; i < 2; ++i) { // sets the tail twice, because the first time, the bubble moves the base of the tail to its edge
        mTail = WritersToolBubbleTail::Between(tail.base - centre, tail.tip - centre, IsTailFlipped());
        bubble->SetTailPositionAndRotation(&mTail);
        tail = bubble->FindTail();
    }
}

bool WritersToolPanelEditor::IsTailFlipped() {
    auto* bubble = mScenePanel.GetSpeechBubbleAtPosition(mColumn, mRow);
    return bubble && bubble->Tail.IsFlipped();
}

// Bends the tail to the other side. Its ends stay where they are.
void WritersToolPanelEditor::FlipTail() {
    auto bubble = ChosenBubble();
    if (!bubble) return;
    auto [base, tip] = bubble->FindTail();
    Vector2 centre = bubble->transform().rectangle().centre();
    OnBubbleTailEdit(mColumn, mRow, WritersToolBubbleTail::Between(base - centre, tip - centre, !IsTailFlipped()));
}

Vector3 WritersToolPanelEditor::WorldPositionOnPage(const TheaterPanelSpeechBubble& bubble, Vector2 point) const {
    return Background_->transform().toWorld(Vector3(ToPicture(bubble.transform().toWorld(Vector3(point)))));
}

// Lays Rail_, the curve on which the base of the tail slides, through the corners and the middles of the sides of the bubble,
// anticlockwise.
void WritersToolPanelEditor::LayRail(const TheaterPanelSpeechBubble& bubble) {
    constexpr float sides[][2] = {{0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}};
    Vector2 middle = bubble.Body().centre(), half = bubble.Body().size * 0.5f;
    float roundness = std::min(half.y, 90.f) * 0.3f;
    auto points = Rail_->object().children();
    for (std::size_t i = 0; i < points.size(); ++i) {
        Vector2 side{sides[i][0], sides[i][1]};
        bool isCorner = side.x * side.y != 0;
        points[i]->transform.setWorldPosition(
            WorldPositionOnPage(bubble, middle + side * (isCorner ? half - Vector2{roundness, roundness} : half)));
    }
}

void WritersToolPanelEditor::PlaceHandles() {
    auto bubble = ChosenBubble();
    TailBase_->setActive(bool(bubble));
    TailTip_->setActive(bool(bubble));
    if (!bubble) return;
    LayRail(*bubble);
    auto tail = bubble->FindTail();
    TailBase_->transform.setPosition(ToPicture(bubble->transform().toWorld(Vector3(tail.base))));
    TailTip_->transform.setPosition(ToPicture(bubble->transform().toWorld(Vector3(tail.tip))));
}

// Moves the text fields, the handles and the buttons to their places on the panel. In the first two frames, also skips the panel's
// animations. Two frames are needed until speech bubbles and things in hands are in their places.
void WritersToolPanelEditor::LateStep(float) {
    if (!mCurrentActivePanel) return;
    auto room = object().transform.rectangle().size;
    float height = std::min(room.y, room.x * 9 / 16);
    Background_->transform().setSize({height * 16 / 9, height});
    if (mFrames++ < 2) mCurrentActivePanel->SkipToEnd();
    bool isWritten = std::ranges::any_of(mPanelSpeechBubbleInputs, [](auto& input) { return input && input->isSelected(); });
    // Without a graphics chip, drawing is slow: the panel becomes a still picture while nobody changes it.
    bool isLive = !gpu::isReady() || !gpu::isSoftware() || isWritten || mTail.HasMoved || mFrames < 30;
    auto camera = mCurrentActivePanel->MainCamera();
    if (camera->isEnabled() && !isLive) camera->drawNow();
    camera->setEnabled(isLive);
    auto toPicture = [this](Vector3 point) { return ToPicture(point); };
    for (auto& input : mPanelSpeechBubbleInputs) if (input) input->SetDialogPosition(toPicture);
    PlaceHandles();
    PlaceButtons();
}

// Puts the buttons into a row, in which the first and the last one are below the characters.
void WritersToolPanelEditor::PlaceButtons() {
    auto& buttons = mPanelCharacterSelectButtons;
    constexpr float gap = 10;
    float last = float(buttons.size()) - 1, width = Background_->transform().size().x * 0.56f;
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        auto& button = buttons[i]->transform;
        float step = last > 0 ? std::max(width / last, button.size().x + gap) : 0;
        button.setPosition(Vector2{(float(i) - last / 2) * step, button.position().y});
    }
}
