// What a story is about: its cover and its cast, and of each act the title, the place, the events, who is about, the end. What is pressed
// shows all that it could be, as pictures. There are one to three acts; one can be taken from another story.
#pragma once
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include <functional>

namespace engine { class Image; class Label; class TextField; }
class PanelPhotographer;
struct StoryRole;
namespace Tarnwick::NAS { struct EventData; }

class WriterToolEditorUI : public Component {
public:
    void Refresh();                            // to the story as it is now
    void BeginAnew() { Ask(Question::Cover, -1); }             // with the whole story's cover
    void AskWhoPlays() { Ask(Question::WhoPlays); }            // for now: their cast is shown
    Event<std::string> OnNews;                 // to be read where it says "Saved"

private:
    enum class Question {
        Cover,
        Ally,
        Mastermind,
        Villains,
        Henchmen,
        Thing,
        Players,
        WhoPlays,
        Place,
        Events,
        OwnEvents,
        Moods,
        Guests,
        Ending,
        OtherActs
    };
    static const std::pair<const char*, Question> actButtons[8];
    static const StoryRole* roleAsked(Question question);      // none: it asks for something else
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
    void Ask(Question question, int act = -1); // -1: about the whole story
    void UpdateIssueEditor(Object& card, int number);
    void ShowRole(const StoryRole& role);
    void ChangeOwn(const StoryRole& role, const std::string& hero);

    std::string QuestionText() const;
    Options Offered() const;
    Options OfferCovers() const;
    Options OfferPeople(const StoryRole& role) const;
    Options OfferPlayers() const;
    Options OfferWhoPlays() const;
    Options OfferThings(const std::function<bool(const std::string&)>& isOn, const std::function<void(const std::string&)>& choose) const;
    Options PopulateLocationList() const;
    Options PopulateDeckList() const;
    Options OfferOwnEvents() const;
    Option NewRoom(const char* text, QuenorWritersToolDataHandler::NewEvent kind) const;
    Option Unbuilt(const std::string& event) const;            // whoever presses it hears where it is written
    Options OfferMoods() const;
    Options OfferGuests() const;
    Options OfferOtherActs() const;
    std::function<void(Ref<Image>)> DrawEvent(const Tarnwick::NAS::EventData& event) const;
    std::function<void(Ref<Image>)> DrawHead(const std::string& who) const;
    void PopulateList();
    void TellWhereItStands(const std::string& event) const;

    const CoverPicture& Cover(int act) const;
    void DrawCover(int act, const CoverPicture& cover, Ref<Image> where) const;

    Ref<Object> Story_, Acts_, NewActs_;       // the forms, and what adds the second and the third
    Ref<Label> Question_;
    Ref<Object> Parts_;                        // of a cover
    Ref<TextField> Search_;
    Ref<Object> List_, Person_, Scene_, Cover_;                // and the templates of an item
    Ref<PanelPhotographer> Photographer_;
    Question mQuestion{};
    int mAct = -1;
    std::string mPart = "Scene", mShown;       // what the items were made for
    std::vector<Ref<Object>> mItems;
    DESCRIBED(WriterToolEditorUI);
};
