// The page "About" of a story: its cover and its cast, and for each act the place, the events, the guests and the end. A press on one of
// these lists the possible choices for it, as pictures. A story has one to three acts. An act can be copied from another story.
#pragma once
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include <functional>

namespace engine { class Image; class Label; class TextField; }
class PanelPhotographer;
struct StoryRole;
namespace Tarnwick::NAS { struct EventData; }

class WriterToolEditorUI : public Component {
public:
    void Refresh();                            // shows the story as it is now
    void AskForCover() { Ask(Question::Cover, -1); }           // shows the choices for the story's cover
    // Shows the heroes with whom the story can be played. After the writer has chosen one, the page shows the cast for this hero.
    void AskForHero() { Ask(Question::Hero); }
    Event<std::string> OnStatus;               // raised with a text that the page shows in place of "Saved"

private:
    enum class Question {
        Cover,
        Ally,
        Mastermind,
        Villains,
        Henchmen,
        Thing,
        Players,                               // heroes with whom the story can be played
        Hero,                                  // the hero for whom the cast is shown
        Place,
        Events,
        OwnEvents,
        Moods,
        Guests,
        Ending,
        OtherActs
    };
    static const std::pair<const char*, Question> actButtons[8];
    static const StoryRole* roleAsked(Question question);      // null if the question isn't about a role
    static Question questionOf(const StoryRole& role);
    struct Option {
        std::string id, text;
        bool isOn;
        std::function<void(Ref<Image>)> draw;
        std::function<void()> choose;
    };
    using Options = std::vector<Option>;

    void Started() override;
    void ListenTo(Object& act, int number);
    void Ask(Question question, int act = -1); // shows the question and its answers; `act` is -1 for questions about the whole story
    void UpdateIssueEditor(Object& card, int number);
    void ShowRole(const StoryRole& role);
    void ToggleOwnActor(const StoryRole& role, const std::string& hero);

    std::string QuestionText() const;
    Options OfferedOptions() const;
    Options OfferCovers() const;
    Options OfferPeople(const StoryRole& role) const;
    Options OfferPlayers() const;
    Options OfferHeroes() const;
    Options OfferThings(const std::function<bool(const std::string&)>& isOn, const std::function<void(const std::string&)>& choose) const;
    Options PopulateLocationList() const;
    Options PopulateDeckList() const;
    Options OfferEndings() const;
    Options OfferOwnEvents() const;
    Option NewRoomOption(const char* text, QuenorWritersToolDataHandler::NewEvent kind) const;
    // Makes an option for an event that can't be played yet; a press on it shows the event's file and line.
    Option UnbuiltOption(const std::string& event) const;
    Options OfferMoods() const;
    Options OfferGuests() const;
    Options OfferOtherActs() const;
    std::function<void(Ref<Image>)> DrawEvent(const Tarnwick::NAS::EventData& event) const;
    std::function<void(Ref<Image>)> DrawHead(const std::string& who) const;
    void PopulateList();
    void ShowFileOf(const std::string& event) const;

    const CoverPicture& Cover(int act) const;
    void DrawCover(int act, const CoverPicture& cover, Ref<Image> where) const;

    Ref<Object> Story_, Acts_, NewActs_; // the forms for the story and for its acts; the buttons that add the second and the third act
    Ref<Label> Question_;
    Ref<Object> Parts_;                        // buttons for the parts of a cover
    Ref<TextField> Search_;
    Ref<Object> List_, Person_, Scene_, Cover_;                // the list, and templates for its items
    Ref<PanelPhotographer> Photographer_;
    Question mQuestion{};
    int mAct = -1;
    std::string mPart = "Scene", mItemsKey;    // mItemsKey: the question and the options for which the items were made
    std::vector<Ref<Object>> mItems;
    DESCRIBED(WriterToolEditorUI);
};
