// A page for changing the look of a person in the cast: hair, clothes, colours and so on. Each choice has a picture, which shows how the
// person would look with it; colours need no picture. The pictures are drawn in the background, one after the other.
#pragma once
#include "game/Game.h"
#include <atomic>
#include <memory>

class CastLook : public Component {
public:
    void ShowLook(const std::string& castId);
    const std::string& CastId() const { return mId; }

private:
    struct Choice { std::string value, text; };
    void Started() override;
    void Disabled() override;
    void Open(const std::string& setting);
    std::vector<Choice> Choices() const;
    std::string CurrentValue(const std::string& setting) const;
    bool IsChosen(const std::string& value) const;
    void Press(const std::string& value);
    void DrawPicture(Ref<Object> tile, const std::string& value);
    std::string ValueAfterPress(const std::string& value) const;               // new value of the open setting after a press on `value`

    // Buttons for the pieces of the look, such as the hair, and for the colours that can be changed. Kind_ and Colour_ are the templates
    // for these buttons.
    Ref<Object> Kinds_, Kind_, Colours_, Colour_;
    Ref<Object> Content_, Tile_, Swatch_;      // Content_: the list of choices. Tile_, Swatch_: templates for a piece and for a colour
    std::string mId, mSetting = "hairstyle";
    std::vector<std::pair<std::string, std::string>> mLook;    // all settings of the person
    std::vector<std::string> mFiles;           // files of the figures in the pictures, which are deleted when the page closes
    // Counts the lists of choices that were shown. If the number has changed since a background task was started, its list isn't visible
    // any more, and the task draws nothing.
    std::shared_ptr<std::atomic<int>> mNumber = std::make_shared<std::atomic<int>>(0);
    DESCRIBED(CastLook);
};
