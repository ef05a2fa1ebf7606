// The panel that is being written, live as in the theater. Its words are written right in its bubbles, and under everybody who stands in it
// there is their name, to choose somebody else; so there is under a thing that stands alone. The bubble that is chosen has handles on its
// tail. It only shows and asks: who listens changes the story, and opens the panel again.
#pragma once
#include "engine/screen/TextField.h"
#include "game/Game.h"
#include "game/MissionsEngine/WritersToolScene.h"

namespace engine { class Image; }
class CatmullRomSpline;
class DialogLocation;
class TheaterActiveComicPanel;
class TheaterPanelSpeechBubble;

// Lies over a speech bubble, or over a place for one, and writes into it.
class WritersToolPanelEditorSpeechBubbleInput : public TextField {
public:
    int ColumnID = 0, RowID = 0;
    QuenorSpeechBubbleType Type{};
    Ref<DialogLocation> Location;
    // none: a place for one
    void SetUpSpeechBubble(Ref<DialogLocation> location, const WritersToolSpeechBubble* bubble, const std::string& shown);
    void SetDialogPosition(const std::function<Vector2(Vector3)>& toPicture);             // the bubble, as it grows

private:
    void Begin();
    void Attach();
    std::pair<const Transform&, Rectangle> Bubble() const;     // whose rectangle it lies over
    Vector2 toLabel(Vector2 screenPoint) const override;       // which only the panel's own camera sees
    DESCRIBED(WritersToolPanelEditorSpeechBubbleInput);
};

class WritersToolPanelEditor : public Component {
public:
    void OpenPanelEditor(const WritersToolScenePanel& panel);
    void HidePanelEditor();
    void HighlightButton(int slot);         // -1: nobody

    struct Line { int column, row; QuenorSpeechBubbleType type; std::string words; };
    Event<int> OnCharacterButtonPressed;       // the slot
    Event<> OnPropButtonPressed;
    Event<Line> OnBubbleTextCompleted;
    Event<int, int, std::string> OnOwnWords;   // the column, the row, and the hero whose words are asked for
    void WriteNext(int column, int row) { mToWrite = {column, row}; }          // as soon as it is opened again
    Event<int, int> OnSpeechBubbleSelected;    // its column and row; only those that have words
    Event<int, int, WritersToolBubbleTail> OnBubbleTailEdit;   // likewise; an empty one: as it comes

    void SelectSpeechBubble(int column, int row);              // -1: none
    std::string ShownCamera() const;           // from where the panel is seen now, a PanelCamera's name

private:
    void Started() override;
    void LateStep(float) override;
    void Disabled() override { HidePanelEditor(); }
    void CreateSpeechBubbles();
    void CreateCharacterSelectionButtons();
    Vector2 ToPicture(Vector3 worldPoint) const;
    Ref<TheaterPanelSpeechBubble> ChosenBubble() const;        // when it has a tail
    void MoveTail(bool isTip, Vector2 pointer);
    void FlipTail();
    bool IsTailFlipped();
    void PlaceHandles();
    void LayRail(const TheaterPanelSpeechBubble& bubble);
    Vector3 OnPicture(const TheaterPanelSpeechBubble& bubble, Vector2 point) const;        // a point of the bubble, in the page's space

    Ref<Image> Background_;                    // shows the panel
    Ref<Object> SpeechBubbleTemplate_, CharacterTemplate_;
    Ref<Object> SpeechBubbleRoot_, CharacterRoot_;
    Ref<Object> TailBase_, TailTip_;           // the handles
    Ref<CatmullRomSpline> Rail_;               // runs around the chosen bubble; on it the tail's base glides
    WritersToolScenePanel mScenePanel;
    std::string mShown;                        // what the panel on the stage was made from
    Ref<TheaterActiveComicPanel> mCurrentActivePanel;
    std::vector<Ref<WritersToolPanelEditorSpeechBubbleInput>> mPanelSpeechBubbleInputs;
    std::vector<Ref<Object>> mPanelCharacterSelectButtons;     // by slot
    std::pair<int, int> mToWrite{-1, -1};
    int mFrames = 0, mCurrentCharacterSelect = -1, mColumn = -1, mRow = -1;               // the last two: of the chosen bubble
    WritersToolBubbleTail mTail;               // as it is being moved
    DESCRIBED(WritersToolPanelEditor);
};
