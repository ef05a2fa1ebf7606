// What somebody in the cast looks like, piece by piece: each choice is shown on them. Pictures come one after the other, while the page
// goes on.
#pragma once
#include "game/Game.h"
#include <atomic>
#include <memory>

class CastLook : public Component {
public:
    void ShowLook(const std::string& castId);
    const std::string& Who() const { return mId; }

private:
    struct Choice { std::string value, text; };
    void Started() override;
    void Disabled() override;
    void Open(const std::string& setting);
    std::vector<Choice> Choices() const;
    std::string Worn(const std::string& setting) const;
    bool IsChosen(const std::string& value) const;
    void Press(const std::string& value);
    void Picture(Ref<Object> tile, const std::string& value);
    std::string With(const std::string& value) const;          // the setting, when this is pressed

    Ref<Object> Kinds_, Kind_, Colours_, Colour_;              // the buttons for pieces and for colours, each with the template of one
    Ref<Object> Content_, Tile_, Swatch_;      // the choices, with templates for a piece and for a colour
    std::string mId, mSetting = "hairstyle";
    std::vector<std::pair<std::string, std::string>> mLook;    // their settings
    std::vector<std::string> mFiles;           // of the pictures
    // Of what is shown: pictures for an earlier one aren't drawn
    std::shared_ptr<std::atomic<int>> mNumber = std::make_shared<std::atomic<int>>(0);
    DESCRIBED(CastLook);
};
