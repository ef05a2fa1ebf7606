// Tests controls with touches and keys, as in the game.
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Dropdown.h"
#include "engine/screen/Form.h"
#include "engine/screen/Image.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Screen.h"
#include "engine/screen/ScrollList.h"
#include "engine/screen/Slider.h"
#include "engine/screen/TextField.h"
#include "engine/screen/TextLayout.h"
#include "engine/screen/Tween.h"
#include "tests/TestGame.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

ENUM(Weather, Sunny, Wet)
struct Walk { Text Title, Secret = "kept"; int Steps = 3; bool IsLong = false; Weather Sky{}; DESCRIBED(Walk); };
DESCRIBE(Walk, MEMBER(Title), MEMBER(Secret), MEMBER(Steps), MEMBER(IsLong), MEMBER(Sky))

struct Controls : ::testing::Test {
    TestGame game;
    Ref<Object> page(const std::string& content) {
        screen();
        auto page = game.add("<object at='fill'><Canvas/>" + content + "</object>");
        game.step(0);
        return page;
    }
    void send(InputEvent::Kind kind, Vector2 at, int pointer = 0) { input().take({.kind = kind, .pointer = pointer, .position = at}); }
    void tap(Vector2 at) {
        send(InputEvent::Press, at);
        game.step(0.02f);
        send(InputEvent::Release, at);
        game.step(0.02f);
    }
    void drag(Vector2 from, Vector2 to, int steps = 10) {
        send(InputEvent::Press, from);
        for (int i = 1; i <= steps; ++i) {
            send(InputEvent::Move, from + (to - from) * (float(i) / float(steps)));
            game.step(0.02f);
        }
        send(InputEvent::Release, to);
        game.step(0.02f);
    }
    void key(const std::string& name) {
        input().take({.kind = InputEvent::KeyPress, .text = name});
        input().take({.kind = InputEvent::KeyRelease, .text = name});
        game.step(0.02f);
    }
    void type(const std::string& text) {
        input().take({.kind = InputEvent::Type, .text = text});
        game.step(0.02f);
    }
};
constexpr Vector2 centre{960, 540};

TEST_F(Controls, TouchesGoToTheFrontmostButtonEvenIfItIsDisabled) {
    auto p = page("<object name='Back' size='400 400'><Image/><Button/></object>"
                  "<object name='Front' size='200 200'><Image/><Button/><object name='Caption' size='90 90'><Image/></object></object>");
    auto front = p->find("Front")->get<Button>();
    Counter back(p->find("Back")->get<Button>()->OnClick), clicks(front->OnClick);
    tap(centre);
    EXPECT_EQ(clicks, 1);
    tap({960 + 150, 540});
    EXPECT_EQ(back, 1);
    send(InputEvent::Move, {5, 5});
    game.step(0);
    EXPECT_FALSE(input().isOverElement());

    front->isInteractable = false;
    tap(centre);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(back, 1) << "the touch must not reach the button behind";
    front->isInteractable = true;
    p->add<CanvasGroup>()->isInteractable = false;
    tap(centre);
    EXPECT_EQ(clicks, 1);
}

TEST_F(Controls, IgnoreSecondTouchIgnoresTouchesAtTheSamePlaceForAMoment) {
    auto below = page("<object size='400 400'><Image/><Button/></object>")->findBelow<Button>();
    Counter clicks(below->OnClick);
    tap({960, 540});
    input().ignoreSecondTouch();
    for (double seconds = 0; seconds < 0.5; seconds += 0.1) tap({980, 530});
    EXPECT_EQ(clicks, 1);
    tap({1100, 540});
    EXPECT_EQ(clicks, 2) << "touches at other places must work as usual";
    game.run(0.7f);
    tap({960, 540});
    EXPECT_EQ(clicks, 3);

    game.run(1.5f);
    send(InputEvent::Move, {970, 545});        // a mouse is seldom quite still
    game.run(0.1f);
    input().ignoreSecondTouch();               // for example, because a page has closed by itself
    tap({960, 540});
    EXPECT_EQ(clicks, 4) << "this touch is meant, because the last one was long ago";
}

TEST_F(Controls, AnIgnoredSecondTouchCountsIfTheFingerStaysButClicksNothing) {
    auto button = page("<object size='400 400'><Image/><Button/></object>")->findBelow<Button>();
    Counter clicks(button->OnClick);
    for (Vector2 at : {Vector2{200, 300}, centre}) {
        bool isOnButton = at == centre;
        game.run(1);
        tap(at);
        input().ignoreSecondTouch();
        send(InputEvent::Press, at);
        game.run(0.3f);
        EXPECT_FALSE(input().isDown());
        game.run(0.5f);
        EXPECT_EQ(input().isDown(), !isOnButton);
        send(InputEvent::Release, at);
        game.run(0.1f);
        EXPECT_FALSE(input().isDown());
        EXPECT_EQ(clicks, isOnButton ? 1 : 0) << "only the first touch must click the button";
    }
}

TEST_F(Controls, ASecondTouchDoesntClickAButtonThatAppearedUnderTheFinger) {
    auto p = page("<object name='Below' size='400 400'><Image/><Button/></object>"
                  "<object name='Above' size='200 200'><Image/><Button/></object>"
                  "<object name='Beside' position='110 0' size='20 200'><Image/><Button/></object>");
    auto above = p->find("Above");
    Counter below(p->find("Below")->get<Button>()->OnClick), beside(p->find("Beside")->get<Button>()->OnClick);
    above->get<Button>()->OnClick.add(above.get(), [above] { above->setActive(false); });
    tap({1050, 540});
    tap({1070, 540});
    EXPECT_EQ(beside, 1) << "this button was visible before, so it must be clicked";
    above->setActive(true);
    send(InputEvent::Press, {1050, 540});
    send(InputEvent::Release, {1075, 540});
    tap({1070, 540});
    EXPECT_EQ(beside, 2) << "only the tap must click the button, not the finger that slipped there before";
    above->setActive(true);
    tap(centre);
    game.run(0.4f);
    tap({970, 530});
    EXPECT_EQ(below, 0);
    game.run(0.7f);
    tap(centre);
    EXPECT_EQ(below, 1);
}

TEST_F(Controls, AClickCanDestroyItsButtonAndInactiveButtonsArentClicked) {
    auto p = page("<object name='B' size='200 200'><Image/><Button/></object>");
    auto b = p->find("B");
    b->get<Button>()->OnClick.add(b->get<Button>().get(), [b] { b->destroyNow(); });
    tap(centre);
    EXPECT_FALSE(b);
    auto c = page("<object name='C' size='200 200'><Image/><Button/></object>")->find("C");
    Counter clicks(c->get<Button>()->OnClick);
    send(InputEvent::Press, centre);
    game.step(0.1f);
    c->setActive(false);
    send(InputEvent::Release, centre);
    game.step(0.1f);
    EXPECT_EQ(clicks, 0);
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(Controls, APressedButtonShrinksAndReturnsToItsSize) {
    auto b = page("<object name='B' size='200 200'><Image/><Button/></object>")->find("B");
    send(InputEvent::Press, centre);
    game.run(0.3);
    EXPECT_NEAR(b->transform.scale().x, 0.94, 0.001);
    b->transform.setScale({0.5f, 0.5f, 1});                // simulates that the game changes the scale while the button is pressed
    send(InputEvent::Release, centre);
    game.run(0.3);
    EXPECT_EQ(b->transform.scale().x, 0.5f);
}

TEST_F(Controls, AButtonThatFillsTheScreenDoesntShrink) {
    auto veil = page("<object name='Veil' at='fill'><Image/><Button/></object>")->find("Veil");
    send(InputEvent::Press, centre);
    game.run(0.3);
    EXPECT_EQ(veil->transform.scale().x, 1);
}

TEST_F(Controls, AShrinkingButtonCanStillBeClickedAtItsEdge) {
    auto p = page("<object name='Screen' at='fill'><Image/><Button/></object><object name='B' size='200 200'><Image/><Button/></object>");
    auto screenful = p->find("Screen")->get<Button>(), small = p->find("B")->get<Button>();
    Counter whole(screenful->OnClick), clicks(small->OnClick);
    auto press = [&](Vector2 at, Vector2 end) {
        send(InputEvent::Press, at);
        game.run(0.15);
        send(InputEvent::Release, end);
        game.run(0.3);
    };
    for (Vector2 way : {Vector2{99, 0}, {-98, 98}, {3, -99}}) press(centre + way, centre + way);
    EXPECT_EQ(clicks, 3);
    press(centre, centre + Vector2{120, 0});
    EXPECT_EQ(clicks, 3) << "a finger that has left the button must not click it";
    press({3, 1077}, {3, 1077});
    EXPECT_EQ(whole, 1);
}

TEST_F(Controls, APressedButtonReturnsToItsSizeHoweverThePressEnds) {
    auto b = page("<object name='B' size='200 200'><Image/><Button/></object>")->find("B");
    auto press = [&] {
        send(InputEvent::Press, centre);
        game.run(0.05);
    };
    press();
    b->setActive(false);
    EXPECT_EQ(b->transform.scale().x, 1);
    send(InputEvent::Release, centre);
    b->setActive(true);
    press();
    stopTweens(b);
    send(InputEvent::Release, centre);
    game.run(0.3);
    EXPECT_EQ(b->transform.scale().x, 1);
}

TEST_F(Controls, ToggleRaisesOnChangeOncePerChangeAndAGroupKeepsOneOn) {
    auto p = page("<object name='G'><object name='A' size='100 100' position='-200 0'><Image/><Toggle isOn='true' group='G' "
                  "mark='M'/><object name='M'/></object>"
                  "<object name='B' size='100 100'><Image/><Toggle group='G'/></object></object>");
    auto a = p->find("G/A")->get<Toggle>(), b = p->find("G/B")->get<Toggle>();
    Counter changes(a->OnChange);
    a->setOn(true);
    EXPECT_EQ(changes, 0);
    tap(centre);
    EXPECT_TRUE(b->isOn());
    EXPECT_FALSE(a->isOn());
    EXPECT_FALSE(a->mark->isSwitchedOn());
    EXPECT_EQ(changes, 1);
    tap(centre);
    EXPECT_TRUE(b->isOn());
    a->setQuietly(true);
    EXPECT_EQ(changes, 1);
}

TEST_F(Controls, ASliderFollowsTheFinger) {
    auto s = page(
        "<object name='S' size='400 80'><Image/><Slider lowest='0' highest='10' isWhole='true' handle='H'/><object name='H'/></object>")
                 ->find("S")
                 ->get<Slider>();
    std::vector<float> values;
    s->OnChange.add(s.get(), [&](float v) { values.push_back(v); });
    drag(centre, {960 + 400, 540}, 4);
    EXPECT_THAT(values, ElementsAre(5, 8, 10));
    EXPECT_EQ(s->handle->transform.anchorMin().x, 1);
    s->setQuietly(-3);
    EXPECT_EQ(s->value(), 0);
    EXPECT_EQ(values.size(), 3u);
}

TEST_F(Controls, TypingEditsCompleteCharactersUpToTheLengthLimit) {
    auto f = page("<object name='F' size='400 80'><Image/><TextField label='L' longest='6' hint='H'/><object name='L' "
                  "at='fill'><Label/></object><object name='H'/></object>")
                 ->find("F")
                 ->get<TextField>();
    std::vector<std::string> submitted;
    f->OnSubmit.add(f.get(), [&](std::string text) { submitted.push_back(text); });
    type("lost");
    tap(centre);
    EXPECT_FALSE(f->hint->isSwitchedOn());
    for (auto text : {"É", "t", "é", "s"}) type(text);
    key("Backspace");
    key("Left");
    key("Backspace");
    EXPECT_EQ(f->text(), "Éé");
    type("too long for it");
    EXPECT_EQ(f->text(), "Étoo é") << "the text must be cut off at its maximum length";
    key("Return");
    EXPECT_THAT(submitted, ElementsAre("Étoo é"));
    type("lost");
    EXPECT_EQ(f->text(), "Étoo é");
    EXPECT_EQ(f->label->text, "Étoo é");
    f->setQuietly("longer than it may be");    // simulates a text from a file, which can be longer than the field's limit
    f->select();
    key("Backspace");
    EXPECT_EQ(f->text(), "longer than it may b");
    Counter changes(f->OnChange);
    f->setText("");                            // the game empties the field, not the player
    EXPECT_EQ(f->label->text, "");
    EXPECT_EQ(changes, 1);
}

// A text field with one line, 400 units wide, that contains "one two three", and a second field.
struct Writing : Controls {
    Ref<TextField> f, other;
    Writing() {
        auto p = page("<object name='F' size='400 80'><Image/><TextField label='L'/><object name='L' at='fill'><Label alignment='Left' "
                      "wraps='false' size='30' colour='ink'/></object></object>"
                      "<object name='G' size='400 80' position='0 200'><Image/><TextField label='L' text='next'/><object name='L' "
                      "at='fill'><Label/></object></object>");
        f = p->find("F")->get<TextField>();
        other = p->find("G")->get<TextField>();
        f->setQuietly("one two three");
        game.step(0.02f);
    }
    Vector2 before(int character) const {      // returns the position in front of a character, on the screen
        auto& place = f->label->writingLayout().characterBoxes[std::size_t(character)];
        return Vector2{760 + place.start + f->label->writing->scrollOffset.x, 540};
    }
    void press(std::initializer_list<const char*> held, const std::string& name) {
        for (auto* each : held) input().take({.kind = InputEvent::KeyPress, .text = each});
        key(name);
        for (auto* each : held) input().take({.kind = InputEvent::KeyRelease, .text = each});
        game.step(0.02f);
    }
    // Types a text, and returns the new content of the field. Then resets the field.
    std::string typed(const std::string& text) {
        type(text);
        auto result = f->text();
        f->setQuietly("one two three");
        game.run(0.5f);
        return result;
    }
};

TEST_F(Writing, TheMouseSetsTheCaretAndSelectsText) {
    tap(before(3));
    EXPECT_EQ(typed("s"), "ones two three");
    drag(before(4), before(7));
    EXPECT_EQ(typed("2"), "one 2 three");
    tap(before(5));
    tap(before(5));
    EXPECT_EQ(typed("2"), "one 2 three");
    for (int i = 0; i < 3; ++i) tap(before(5));
    EXPECT_EQ(typed("all"), "all");
    tap(before(0));
    input().take({.kind = InputEvent::KeyPress, .text = "Left Shift"});
    game.run(0.5f);
    tap(before(4));
    input().take({.kind = InputEvent::KeyRelease, .text = "Left Shift"});
    key("Delete");
    EXPECT_EQ(typed(""), "two three");

    key("Escape");
    send(InputEvent::Press, before(3), 1);                   // a finger's first touch sets the caret to the end
    send(InputEvent::Release, before(3), 1);
    game.step(0.02f);
    EXPECT_EQ(typed("!"), "one two three!");
    send(InputEvent::Press, before(3), 1);                   // the second touch sets it to the touched place
    send(InputEvent::Release, before(3), 1);
    game.step(0.02f);
    EXPECT_EQ(typed("!"), "one! two three");
}

TEST_F(Writing, KeysMoveTheCaretAndSelectCopyAndPasteText) {
    f->select();
    press({"Left Ctrl"}, "Left");
    EXPECT_EQ(typed("+"), "one two +three");
    press({"Left Ctrl"}, "Backspace");
    EXPECT_EQ(typed(""), "one two ");
    press({"Left Shift"}, "Home");
    press({"Right Ctrl"}, "X");
    EXPECT_EQ(f->text(), "");
    press({"Right Ctrl"}, "V");
    press({"Right Ctrl"}, "V");
    EXPECT_EQ(f->text(), "one two threeone two three");
    f->longest = 30;
    press({"Right Ctrl"}, "V");
    EXPECT_EQ(f->text(), "one two threeone two threeone ") << "the text must be cut off at its maximum length";
    press({"Left Ctrl"}, "A");
    Window::setClipboard("a\r\n\tb\xff");
    press({"Left Ctrl"}, "V");
    EXPECT_EQ(f->text(), "a  b\uFFFD") << "pasted line breaks must become spaces";
    press({}, "Tab");
    EXPECT_TRUE(other->isSelected());
    type("x");
    EXPECT_EQ(other->text(), "x") << "the whole text was selected, so typing must replace it";
    press({"Left Shift"}, "Tab");
    EXPECT_TRUE(f->isSelected());
}

TEST_F(Writing, ArrowKeysCrossTextInBothWritingDirections) {
    for (std::string text : {"to שלום now", "שלום to עולם", "one\nשלום"}) {
        int length = int(countCharacters(text));
        bool isLeftward = text.starts_with("ש");
        f->setQuietly(text);
        f->select();
        game.step(0.02f);
        for (int i = 0; i < length; ++i) key(isLeftward || (text[3] == '\n' && i < 5) ? "Right" : "Left");
        type("|");
        EXPECT_EQ(f->text(), "|" + text);
        key("Escape");
    }
}

TEST_F(Writing, CharactersOfSeveralCodePointsAreNeverSplit) {
    f->setQuietly("ae\u0301\U0001F469\u200D\U0001F680b");             // é has two code points, the astronaut three
    f->select();
    for (int i = 0; i < 2; ++i) key("Left");
    EXPECT_EQ(typed("|"), "ae\u0301|\U0001F469\u200D\U0001F680b");
    f->setQuietly("e\u0301\U0001F469\u200D\U0001F680");
    key("Backspace");
    EXPECT_EQ(f->text(), "e\u0301");
    key("Backspace");
    EXPECT_EQ(f->text(), "");
    f->longest = 3;
    Window::setClipboard("e\u0301\U0001F469\u200D\U0001F680");
    press({"Left Ctrl"}, "V");
    EXPECT_EQ(f->text(), "e\u0301");
}

TEST_F(Writing, ALongTextScrollsWithTheCaret) {
    std::string text;
    for (int i = 0; i < 30; ++i) text += "word ";
    f->setQuietly(text);
    f->select();
    game.step(0.02f);
    EXPECT_NEAR(before(150).x, 960 + 200, 2);
    key("Home");
    EXPECT_NEAR(before(0).x, 960 - 200, 2);
    game.openWindow(1920, 1080);
    press({"Left Shift"}, "End");
    auto picture = keepPicture("TextField");
    EXPECT_EQ(colourAt(picture, {960 + 230, 540}), colourAt(picture, {960 + 400, 540})) << "no text may be visible outside the field";
}

TEST_F(Writing, InMultilineFieldsReturnAddsALineAndCtrlReturnSubmits) {
    f->hasLines = f->label->wraps = true;
    f->label->transform().setSize({0, 200});
    f->setQuietly("one");
    f->select();
    key("Return");
    type("two");
    EXPECT_EQ(f->text(), "one\ntwo");
    key("Up");
    type("!");
    key("Home");
    key("Down");
    type("+");
    EXPECT_EQ(f->text(), "one!\n+two");
    Counter submitted(f->OnSubmit);
    press({"Left Ctrl"}, "Return");
    EXPECT_EQ(submitted, 1);
}

TEST_F(Controls, AFormOnlyChangesTheRecordMembersThatItShows) {
    auto form = page(
        "<object name='Title'><TextField label='L'/><object name='L'><Label/></object></object><object name='Steps'><TextField "
        "label='L'/><object name='L'><Label/></object></object>"
        "<object name='IsLong'><Toggle/></object><object name='Sky'><Dropdown caption='C'/><object name='C'><Label/></object></object>");
    auto sky = form->find("Sky")->get<Dropdown>();
    for (auto* each : {"Sunny", "Wet"}) sky->addOption(each);
    auto title = form->find("Title")->get<TextField>();
    Counter changes(title->OnChange);
    Walk walk;
    walk.IsLong = true;
    walk.Sky = Weather::Wet;
    fillForm(*form, walk);
    EXPECT_EQ(form->find("Steps")->get<TextField>()->text(), "3");
    readForm(*form, walk);
    EXPECT_TRUE(walk.Title.isNone() && walk.IsLong && walk.Sky == Weather::Wet);
    title->setQuietly("To the pond");
    sky->choose(0);
    readForm(*form, walk);
    EXPECT_EQ(walk.Title, "To the pond");
    EXPECT_EQ(walk.Sky, Weather::Sunny);
    EXPECT_EQ(walk.Secret, "kept");
    EXPECT_EQ(changes, 0);

    sky->setOptions({std::make_shared<Dropdown::Option>("Sunny")});
    walk.Sky = Weather::Wet;                                 // a value that isn't in the list
    fillForm(*form, walk);
    EXPECT_EQ(sky->caption ? sky->caption->text : sky->chosen()->text, "Wet");
    readForm(*form, walk);
    EXPECT_EQ(walk.Sky, Weather::Wet);
}

TEST_F(Controls, DropdownsCallOnChangeForTapsButNotForChangesByCode) {
    auto d = page("<object name='D' size='400 80'><Image/><Dropdown caption='C' list='List' item='Item'/><object name='C'><Label/></object>"
                  "<object name='List' at='bottom' pivot='0.5 1' size='400 300' active='false'><VerticalLayout/><object name='Item' "
                  "size='400 100'><Image/><Button/><Label enabled='false'/></object></object></object>")
                 ->find("D")
                 ->get<Dropdown>();
    EXPECT_FALSE(Dropdown().chosen()) << "a dropdown that was never shown has no options yet";
    d->setOptions({std::make_shared<Dropdown::Option>("one"), std::make_shared<Dropdown::Option>("two")});
    Counter changes(d->OnChange);
    d->choose(1);
    EXPECT_EQ(d->caption->text, "two");
    EXPECT_EQ(changes, 0);
    tap(centre);
    EXPECT_TRUE(d->isOpen());
    game.frames(2);
    tap({960, 540 - 40 - 50});                               // the first row of the list that the dropdown has opened
    EXPECT_EQ(d->choice(), 0);
    EXPECT_EQ(changes, 1);
    EXPECT_FALSE(d->isOpen());
    tap(centre);
    tap({10, 10});
    EXPECT_FALSE(d->isOpen());
}

TEST_F(Controls, DraggingScrollsAListWithinItsEndsAndClicksNoButton) {
    auto l = page("<object name='L' size='400 400'><Image/><ScrollList content='C'/><object name='C' at='top' size='400 1000'>"
                  "<object name='B' size='400 1000'><Image/><Button/></object></object></object>")->find("L")->get<ScrollList>();
    Counter clicks(l->content->find("B")->get<Button>()->OnClick);
    EXPECT_EQ(l->position().y, 1);
    drag(centre, {960, 540 + 120});
    EXPECT_EQ(clicks, 0);
    EXPECT_NEAR(l->position().y, 0.8, 0.03);
    game.run(3);
    EXPECT_LT(l->position().y, 0.75) << "the list must continue to scroll after the drag";
    l->setPosition({0, 1});
    send(InputEvent::Press, centre);
    for (float way : {40, 80, 120}) send(InputEvent::Move, {960, 540 + way});
    send(InputEvent::Release, {960, 540 + 120});
    game.step(0.1f);
    game.run(3);
    EXPECT_LT(l->position().y, 0.75) << "the list must also continue if the flick was shorter than a frame";
    l->setPosition({0, 0.5f});
    EXPECT_NEAR(l->position().y, 0.5, 0.001);
    drag(centre, {960, 540 + 1000});
    game.run(3);
    EXPECT_NEAR(l->position().y, 0, 0.001) << "a list that was dragged too far must return to its end";
    tap(centre);
    EXPECT_EQ(clicks, 1);
}

TEST_F(Controls, ASlippingFingerClicksSmallButtonsAndButtonsInAListThatFits) {
    auto p = page("<object name='L' size='800 100'><Image/><ScrollList content='C' isHorizontal='true' isVertical='false'/>"
                  "<object name='C' at='left' size='600 100'><object name='B' size='60 60'><Image/><Button/></object></object></object>");
    Counter clicks(p->find("L/C/B")->get<Button>()->OnClick);
    Vector2 at{860, 540};
    for (float slip : {-34, 34, 70}) {         // the last one is too far for a click
        send(InputEvent::Press, at, 1);
        send(InputEvent::Move, at + Vector2{slip, 0}, 1);
        send(InputEvent::Release, at + Vector2{slip, 0}, 1);
        game.run(1);
    }
    EXPECT_EQ(clicks, 2);
}

TEST_F(Controls, AVerticalMouseWheelScrollsAHorizontalList) {
    auto l = page("<object name='L' size='400 400'><Image/><ScrollList content='C' isHorizontal='true' isVertical='false'/>"
                  "<object name='C' at='left' size='1000 400'/></object>")->find("L")->get<ScrollList>();
    input().take({.kind = InputEvent::Scroll, .position = centre, .scroll = {0, -2}});
    game.run(0.1);
    EXPECT_NEAR(l->position().x, 0.3, 0.01);
}

TEST_F(Controls, HorizontalDragsScrollTheHorizontalListAroundAVerticalOne) {
    auto p = page("<object name='Pages' size='400 400'><Image/><ScrollList content='Row' isHorizontal='true' isVertical='false'/><object "
                  "name='Row' at='left' size='1200 400'>"
                  "<object name='List' size='1200 400'><Image/><ScrollList content='C'/><object name='C' at='top' size='400 "
                  "1000'/></object></object></object>");
    auto pages = p->find("Pages")->get<ScrollList>();
    drag(centre, {960 - 200, 540});
    EXPECT_GT(pages->position().x, 0.2);
    EXPECT_EQ(p->find("Pages/Row/List")->get<ScrollList>()->position().y, 1);
}

TEST_F(Controls, RowGridAndColumnLayoutsPlaceTheirChildren) {
    auto p = page("<object name='Row' size='1000 100'><HorizontalLayout padding='10 0' spacing='20' alignment='Left'/>"
                  "<object name='A' size='100 50'/><object name='Off' active='false' size='100 50'/><object name='B' size='100 "
                  "50'><LayoutElement share='1' leastHeight='80'/></object></object>"
                  "<object name='Grid'><GridLayout columns='2' cell='100 50' spacing='10' fitsItself='true'/><object name='1'/><object "
                  "name='2'/><object name='3'/></object>"
                  "<object name='Wide' size='330 10'><GridLayout columns='0' cell='100 50' spacing='10'/><object name='1'/><object "
                  "name='2'/><object name='3'/><object name='4'/></object>"
                  "<object name='Column' size='300 300'><VerticalLayout fillsAcross='true' alignment='Bottom'/><object name='X' size='10 "
                  "100'/></object>");
    auto left = [](Ref<Object> o) { return o->transform.worldCorners()[0] - o->parent()->transform.worldCorners()[0]; };
    EXPECT_EQ(left(p->find("Row/A")), Vector3(10, 25));
    EXPECT_EQ(left(p->find("Row/B")), Vector3(130, 10));
    EXPECT_EQ(p->find("Row/B")->transform.size(), (Vector2{860, 80}));
    EXPECT_EQ(p->find("Grid")->transform.size(), (Vector2{210, 110}));
    EXPECT_EQ(left(p->find("Grid/3")), Vector3(0, 0));
    EXPECT_EQ(left(p->find("Wide/3")).x, 220) << "each row must contain as many children as fit";
    EXPECT_EQ(left(p->find("Wide/4")).x, 0);
    EXPECT_EQ(left(p->find("Column/X")), Vector3(0, 0));
    EXPECT_EQ(p->find("Column/X")->transform.size().x, 300);
}

// A hidden window isn't told when a finger or key is released.
TEST_F(Controls, LostReleaseEventsDoNotBlockLaterTouches) {
    auto button = page("<object size='200 200'><Image/><Button/></object>")->findBelow<Button>();
    Counter clicks(button->OnClick);
    input().allowsSeveralTouches = false;
    send(InputEvent::Press, centre, 1);
    input().take({.kind = InputEvent::KeyPress, .text = "Left"});
    game.step(0.02f);
    game.pause(true);
    game.pause(false);
    EXPECT_FALSE(input().isAnythingDown());
    for (int finger : {2, 2}) {
        send(InputEvent::Press, centre, finger);
        game.step(0.02f);
    }
    send(InputEvent::Release, centre, 2);
    game.step(0.02f);
    EXPECT_EQ(clicks, 1);
}

TEST_F(Controls, TwoFingersCanClickTwoButtonsAtOnce) {
    auto p = page("<object name='A' size='100 100' position='-300 0'><Image/><Button/></object><object name='B' size='100 "
                  "100'><Image/><Button/></object>");
    Counter a(p->find("A")->get<Button>()->OnClick), b(p->find("B")->get<Button>()->OnClick);
    send(InputEvent::Press, {660, 540}, 1);
    send(InputEvent::Press, centre, 2);
    game.step(0.1f);
    EXPECT_EQ(input().touches().size(), 2u);
    EXPECT_TRUE(input().anythingWentDown());
    send(InputEvent::Release, {660, 540}, 1);
    send(InputEvent::Release, centre, 2);
    game.step(0.1f);
    EXPECT_EQ(a + b, 2);
    EXPECT_FALSE(input().isAnythingDown());
}

// Two thumbs hold both answers of a question. After the first answer, the next question appears at the same place.
TEST_F(Controls, ACancelledPressDoesntClickWhenTheFingerGoesUp) {
    auto p = page("<object name='Question'><object name='No' size='100 100'><Image/><Button/></object></object>"
                  "<object name='Elsewhere' size='100 100' position='300 0'><Image/><Button/></object>");
    auto question = p->find("Question");
    Counter no(question->find("No")->get<Button>()->OnClick), elsewhere(p->find("Elsewhere")->get<Button>()->OnClick);
    send(InputEvent::Press, centre, 1);
    send(InputEvent::Press, {1260, 540}, 2);
    game.step(0.1f);
    input().cancelPressesOn(*question);
    question->setActive(false);
    question->setActive(true);
    send(InputEvent::Release, centre, 1);
    send(InputEvent::Release, {1260, 540}, 2);
    game.step(0.1f);
    EXPECT_EQ(no, 0);
    EXPECT_EQ(elsewhere, 1);
}

// One touch may rest on the screen for a long time: a palm, or the thumb that holds the tablet.
TEST_F(Controls, ARestingFingerDoesntBlockTheNextTouch) {
    auto p = page("<object at='fill-left' size='900 0'><Image/><ScrollList content='All'/><object name='All' size='900 3000'/></object>"
                  "<object size='200 200'><Image/><Button/></object>"
                  "<object name='Word' size='200 200' position='500 0'><Draggable tile='Tile'/>"
                  "<object name='Tile' at='fill'><Image/></object></object>");
    auto button = p->findBelow<Button>();
    Counter clicks(button->OnClick);
    input().allowsSeveralTouches = false;
    auto clicksBeside = [&](Vector2 rests, Vector2 moves, float seconds) {
        int before = clicks;
        send(InputEvent::Press, rests, 1);
        game.run(1.5f);
        send(InputEvent::Move, rests + moves, 1);
        game.run(seconds);
        EXPECT_EQ(input().isAnythingDown(), seconds < 2 || rests.x == 1460);
        send(InputEvent::Press, centre, 2);
        send(InputEvent::Release, centre, 2);
        game.step(0.02f);
        send(InputEvent::Release, rests + moves, 1);
        game.run(1);
        return clicks - before;
    };
    EXPECT_EQ(clicksBeside({1800, 40}, {5, 0}, 3), 1);
    EXPECT_EQ(clicksBeside({920, 540}, {0, 5}, 3), 1) << "the resting finger must not click the button below it";
    EXPECT_EQ(clicksBeside({40, 540}, {0, 60}, 3), 1) << "a finger that moved a little and then rested must be ignored";
    EXPECT_EQ(clicksBeside({40, 540}, {0, 60}, 1), 0) << "the finger has just scrolled the list, so the second touch must be ignored";
    EXPECT_EQ(clicksBeside({1460, 540}, {60, 0}, 3), 0) << "the finger is dragging the word, so the second touch must be ignored";
}

TEST_F(Controls, TweensReachTheirEndValueAndPauseWhileInactive) {
    auto o = page("<object name='O'/>")->find("O");
    std::vector<float> values;
    int ends = 0;
    tween(o, 0.f, 10.f, {.seconds = 1, .delay = 0.5f}, [&](float v) { values.push_back(v); }, [&] { ++ends; });
    game.step(0.25f);
    EXPECT_THAT(values, IsEmpty());
    game.step(0.75f);
    EXPECT_THAT(values, ElementsAre(5));
    o->setActive(false);
    game.step(5);
    o->setActive(true);
    game.step(0.25f);
    game.step(9);
    game.step(9);
    EXPECT_THAT(values, ElementsAre(5, 7.5f, 10));
    EXPECT_EQ(ends, 1);
    tween(o, 0.f, 1.f, {}, [&](float) { ++ends; });
    stopTweens(o);
    game.step(1);
    EXPECT_EQ(ends, 1);
}

}
}
