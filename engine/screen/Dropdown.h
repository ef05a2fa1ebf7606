// Lets the player choose one of several options, from a list that opens when the control is clicked.
#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include <memory>
#include <vector>

namespace engine {

class Dropdown : public Control, public ClickHandler {
public:
    // Derive a class from Option to store more data with an option.
    struct Option {
        explicit Option(std::string text = {}) : text(std::move(text)) {}
        virtual ~Option() = default;
        std::string text;
    };
    Ref<Label> caption;                        // shows the text of the chosen option
    Ref<Object> list;                          // the list of options; visible only while the dropdown is open
    Ref<Object> item;                          // template for the options, in the list: has a Button and a Label on it or on descendants

    const std::vector<std::shared_ptr<Option>>& options() const { return mOptions; }
    void setOptions(std::vector<std::shared_ptr<Option>>);     // keeps the chosen index, if that still exists
    void addOption(std::string text) { addOption(std::make_shared<Option>(std::move(text))); }
    void addOption(std::shared_ptr<Option>);

    int choice() const { return mChoice; }     // zero-based index; -1: there are no options
    std::shared_ptr<Option> chosen() const;
    void choose(int);                          // chooses the option with this index; doesn't call OnChange
    Event<int> OnChange;                       // called with the new index when the player has chosen another option

    void Clicked(const Pointer&) override;
    bool isOpen() const { return list && list->isSwitchedOn(); }
    void close();

private:
    void Enabled() override { choose(mChoice); close(); }
    void Step(float) override;
    void open();
    std::vector<std::shared_ptr<Option>> mOptions;
    int mChoice = -1;
    DESCRIBED(Dropdown);
};

}
