// Shows the comic panel that a writer is editing, as players will see it. The writer types directly into the speech bubbles. Below each
// character there is a button with the character's name, to choose another one. Things and free places have such buttons, too.
// The tail of the chosen bubble has handles. The editor doesn't change the story itself: it raises events, whose listeners change the story
// and open the panel again.
#pragma once
#include "engine/screen/TextField.h"
#include "game/Game.h"
#include "game/MissionsEngine/WritersToolScene.h"

namespace engine { class Image; }
class CatmullRomSpline;
class DialogLocation;
class TheaterActiveComicPanel;
class TheaterPanelSpeechBubble;

// A text field in front of a speech bubble, or of an empty place for a bubble. The typed text appears in the bubble itself.
class WritersToolPanelEditorSpeechBubbleInput : public TextField {
public:
    int ColumnID = 0, RowID = 0;
    QuenorSpeechBubbleType Type{};
    Ref<DialogLocation> Location;
    // `bubble` is null if the place is empty. `shown` is the text that the bubble has for the current hero.
    void SetUpSpeechBubble(Ref<DialogLocation> location, const WritersToolSpeechBubble* bubble, const std::string& shown);
    void SetDialogPosition(const std::function<Vector2(Vector3)>& toPicture);  // keeps the field over the bubble, which grows with its text

private:
    void Begin();
    void Attach();
    std::pair<const Transform&, Rectangle> Bubble() const;     // transform and rectangle of the bubble, or of the empty place for a bubble
    Vector2 toLabel(Vector2 screenPoint) const override;       // needed because only the panel's own camera shows the label
    DESCRIBED(WritersToolPanelEditorSpeechBubbleInput);
};

class WritersToolPanelEditor : public Component {
public:
    void OpenPanelEditor(const WritersToolScenePanel& panel);
    void HidePanelEditor();
    // Highlights a button: "Character0", "Character1", "Thing0" or "Thing1". Returns false if the panel has no such button.
    bool HighlightButton(const std::string& name);

    struct Line { int column, row; QuenorSpeechBubbleType type; std::string words; };
    Event<int> OnCharacterButtonPressed;       // raised with the character's slot
    Event<int> OnPropButtonPressed;            // raised with the number of the thing
    Event<Line> OnBubbleTextCompleted;
    Event<int, int, std::string> OnOwnWords;   // raised with the bubble's column and row, and the hero whose head was pressed
    // When the panel is opened again, selects this bubble's text.
    void SelectAfterReopening(int column, int row) { mBubbleToSelect = {column, row}; }
    Event<int, int> OnSpeechBubbleSelected;    // raised with the bubble's column and row, but not for empty bubbles
    // Raised with the bubble's column and row. An empty tail means that the game chooses where the tail is.
    Event<int, int, WritersToolBubbleTail> OnBubbleTailEdit;

    void SelectSpeechBubble(int column, int row);              // chooses the bubble in this column and row; -1: no bubble
    std::string ShownCamera() const;           // name of the PanelCamera that the panel is seen from

private:
    void Started() override;
    void LateStep(float) override;
    void Disabled() override { HidePanelEditor(); }
    void CreateSpeechBubbles();
    void CreateCharacterSelectionButtons();
    // Convert between a point of the panel and the position on the page at which it is visible, relative to the middle of Background_.
    Vector2 ToPicture(Vector3 worldPoint) const;
    Vector3 FromPicture(Vector2 position) const;
    Ref<TheaterPanelSpeechBubble> ChosenBubble() const;        // null if no bubble is chosen, or if the chosen one has no tail
    void MoveTail(bool isTip, Vector2 pointer);
    void FlipTail();
    bool IsTailFlipped();
    void PlaceHandles();
    void PlaceButtons();
    void LayRail(const TheaterPanelSpeechBubble& bubble);
    // Returns the world position at which the page shows a point of the bubble.
    Vector3 WorldPositionOnPage(const TheaterPanelSpeechBubble& bubble, Vector2 point) const;

    Ref<Image> Background_;                    // shows the panel
    Ref<Object> SpeechBubbleTemplate_, CharacterTemplate_;
    Ref<Object> SpeechBubbleRoot_, CharacterRoot_;
    Ref<Object> TailBase_, TailTip_;           // handles of the chosen bubble's tail
    Ref<CatmullRomSpline> Rail_;               // a curve around the chosen bubble, on which the base of the tail slides
    WritersToolScenePanel mScenePanel;
    std::string mShownData;                    // data from which the visible panel was made, as text
    Ref<TheaterActiveComicPanel> mCurrentActivePanel;
    std::vector<Ref<WritersToolPanelEditorSpeechBubbleInput>> mPanelSpeechBubbleInputs;
    // Buttons below the panel, from left to right: one for each character and thing, and for each free place
    std::vector<Ref<Object>> mPanelCharacterSelectButtons;
    std::string mHighlightedButton;
    std::pair<int, int> mBubbleToSelect{-1, -1};
    int mFrames = 0, mColumn = -1, mRow = -1;               // mColumn, mRow: the chosen bubble
    WritersToolBubbleTail mTail;               // the chosen bubble's tail, while the writer is moving it
    DESCRIBED(WritersToolPanelEditor);
};
