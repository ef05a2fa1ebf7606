// What a story is about: its cover and its cast, and of each act the title, the place, the events, the end. What is pressed shows all that
// it could be, as pictures.
#pragma once
#include "game/Game.h"
#include <functional>

namespace engine { class Image; class Label; class TextField; }
class PanelPhotographer;
struct CoverPicture;

class WritersToolAbout : public Component {
public:
    void Refresh();                            // to the story as it is now
    void BeginAnew() { Ask(Question::Cover, -1); }             // with the whole story's cover

private:
    enum class Question { Cover, Hero, Mastermind, Helper, Thing, Players, Place, Events, Moods, Ending };
    struct Option {
        std::string id, text;
        bool isOn;
        std::function<void(Ref<Image>)> draw;
        std::function<void()> choose;
    };
    using Options = std::vector<Option>;

    void Started() override;
    void ListenTo(Object& act, int number);
    void Ask(Question question, int act = -1); // -1: about the whole story
    void ShowAct(Object& card, int number);
    void ShowSomebody(const char* role, const std::string& id);

    std::string QuestionText() const;
    Options Offered() const;
    Options OfferCovers() const;
    Options OfferPeople() const;
    Options OfferPlayers() const;
    Options OfferThings(const std::function<bool(const std::string&)>& isOn, const std::function<void(const std::string&)>& choose) const;
    Options OfferPlaces() const;
    Options OfferEvents() const;
    Options OfferMoods() const;
    void ShowOptions();

    const CoverPicture& Cover(int act) const;
    void DrawCover(int act, const CoverPicture& cover, Ref<Image> where) const;

    Ref<Object> Story_, Acts_;                 // the forms
    Ref<Label> Question_;
    Ref<Object> Parts_;                        // of a cover
    Ref<TextField> Search_;
    Ref<Object> List_, Person_, Scene_, Cover_;                // and the templates of an item
    Ref<PanelPhotographer> Photographer_;
    Question mQuestion{};
    int mAct = -1;
    std::string mPart = "Scene", mShown;       // what the items were made for
    std::vector<Ref<Object>> mItems;
    DESCRIBED(WritersToolAbout);
};
