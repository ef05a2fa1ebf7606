// One choice of several, from a list that opens when it is pressed.
#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include <memory>
#include <vector>

namespace engine {

class Dropdown : public Control, public ClickHandler {
public:
    // Derive from it to keep more with an option.
    struct Option {
        explicit Option(std::string text = {}) : text(std::move(text)) {}
        virtual ~Option() = default;
        std::string text;
    };
    Ref<Label> caption;                        // shows the choice
    Ref<Object> list;                          // opens; closed at first
    Ref<Object> item;                          // within the list: a Button with a Label at or below it, copied for each option

    const std::vector<std::shared_ptr<Option>>& options() const { return mOptions; }
    void setOptions(std::vector<std::shared_ptr<Option>>);     // the choice stays where there still is one
    void addOption(std::string text) { addOption(std::make_shared<Option>(std::move(text))); }
    void addOption(std::shared_ptr<Option>);

    int choice() const { return mChoice; }     // -1: there are no options
    std::shared_ptr<Option> chosen() const;
    void choose(int);                          // from code: notifies nobody
    Event<int> OnChange;                       // the player chose another one

    void Clicked(const Pointer&) override;
    bool isOpen() const { return list && list->isSwitchedOn(); }
    void close();

private:
    void Enabled() override { choose(mChoice); close(); }
    void Step(float) override;
    void open();
    std::vector<std::shared_ptr<Option>> mOptions;
    int mChoice = 0;
    DESCRIBED(Dropdown);
};

}
