#include "tests/ui/Legibility.h"
#include "engine/core/World.h"
#include "engine/screen/Button.h"
#include "engine/screen/Glyphs.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Painter.h"
#include "engine/screen/Screen.h"
#include "engine/screen/ScrollList.h"
#include "engine/screen/TextLayout.h"
#include "game/frontend/news/NewsPage.h"
#include <algorithm>
#include <cmath>
#include <set>
#include <sstream>

using namespace engine;

namespace {

struct Box {
    Vector2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    bool isEmpty() const { return max.x <= min.x; }
    Vector2 size() const { return isEmpty() ? Vector2{} : max - min; }
    void add(Vector2 p) {
        min = {std::min(min.x, p.x), std::min(min.y, p.y)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y)};
    }
    void add(const Box& b) { if (!b.isEmpty()) { add(b.min); add(b.max); } }
    // Returns how far `b` reaches beyond this box.
    float exceededBy(const Box& b) const { return std::max({min.x - b.min.x, min.y - b.min.y, b.max.x - max.x, b.max.y - max.y}); }
};

Box onScreen(const Object& o, const Rectangle& r) {
    Box box;
    for (Vector2 p : {r.min, Vector2{r.min.x, r.max().y}, r.max(), Vector2{r.max().x, r.min.y}})
        if (auto at = screen().toScreen(o, o.transform.toWorld(Vector3(p)))) box.add(*at);
    return box;
}

// A painter that records the letters that a label draws, in the label's coordinates.
struct Letters : Painter {
    struct Letter { Rectangle place; float size; Colour colour; };
    std::vector<Letter> all;
    Drawing::Patch none;
    Context now;
    void letter(const Glyph& g, Vector2 start, float size, float outlineWidth, const Colour& colour) override {
        if (outlineWidth > 0 || g.bounds.size.x <= 0) return;
        Vector2 margin{glyphReach, glyphReach};
        all.push_back({{start + (g.bounds.min + margin) * size, (g.bounds.size - margin * 2) * size}, size, colour});
    }
    void picture(const gpu::Texture&, const Rectangle&, Vector2, Vector2, const Colour&) override {}
    const Drawing::Patch& whitePixel() const override { return none; }
    void triangles(const gpu::Texture&, std::span<const Corner>, std::span<const std::uint32_t>, const Colour&) override {}
    void effect(const Material*, const Rectangle&, const Drawing::Patch&) override {}
    void callback(std::function<void(const Context&)>, std::size_t, const Rectangle&) override {}
    const Context& context() const override { return now; }
};

float alphaOf(const Object* o) {
    float alpha = 1;
    for (; o; o = o->parent().get()) if (auto group = o->get<CanvasGroup>(); group && group->isEnabled()) alpha *= group->alpha;
    return alpha;
}

std::string pathOf(const Object& o, const Object& shown) {
    std::string path = o.name;
    for (auto* p = o.parent().get(); p && &o != &shown && p != &shown; p = p->parent().get()) path = p->name + "/" + path;
    return path;
}

std::string units(float f) { return std::to_string(int(std::lround(f))); }

// True if another touchable object is drawn over `o` at this place.
bool isCovered(const Object& o, Vector2 place) {
    auto met = screen().at(place);
    if (met.empty()) return false;
    std::vector<const Object*> above, own;
    for (auto* p = &met.front()->object(); p; p = p->parent().get()) above.insert(above.begin(), p);
    for (auto* p = &o; p; p = p->parent().get()) own.insert(own.begin(), p);
    std::size_t i = 0;
    while (i < above.size() && i < own.size() && above[i] == own[i]) ++i;
    if (i == 0 || i == above.size() || i == own.size()) return false;
    auto& parent = *own[i - 1];
    for (std::size_t n = 0; n < parent.childCount(); ++n) {
        if (&parent.child(n) == above[i]) return false;
        if (&parent.child(n) == own[i]) return true;
    }
    return false;
}

bool isSeen(const Object& o, const Box& box) {
    Vector2 middle = (box.min + box.max) * 0.5f;
    if (middle.x < 0 || middle.x > screen().size().x || middle.y < 0 || middle.y > Screen::height) return false;
    for (auto* p = o.parent().get(); p; p = p->parent().get())
        if (p->get<Mask>())
            if (auto hole = onScreen(*p, p->transform.rectangle()); hole.isEmpty() || hole.exceededBy({middle, middle}) > 0) return false;
    return !isCovered(o, middle);
}

template<class Do> void eachLabel(const Object& shown, Do act) {
    for (auto& label : shown.findAllBelow<Label>()) {
        if (label->text.empty() || label->colour.a < 0.05f || alphaOf(&label->object()) < 0.05f) continue;
        Letters letters;
        label->draw(letters);
        Box box;
        for (auto& l : letters.all) box.add(onScreen(label->object(), l.place));
        if (!box.isEmpty() && isSeen(label->object(), box)) act(*label, letters, box);
    }
}

// Returns the area in which touches reach the object, without the areas of child objects that handle touches themselves.
Box touchArea(const Object& o, bool isFirst = true) {
    Box box;
    if (!o.isActive()) return box;
    for (auto& c : o.components()) {
        if (!isFirst && (dynamic_cast<ClickHandler*>(c.get()) || dynamic_cast<DragHandler*>(c.get()))) return {};
        if (auto* graphic = dynamic_cast<Graphic*>(c.get()); graphic && graphic->isTouchable) box.add(onScreen(o, o.transform.rectangle()));
    }
    for (std::size_t i = 0; i < o.childCount(); ++i) box.add(touchArea(o.child(i), false));
    return box;
}

bool isDisabled(const Object& o) {
    for (auto* p = &o; p; p = p->parent().get()) if (auto control = p->get<Control>()) return !control->isInteractable;
    return false;
}

// True if both buttons have the same parent or grandparent. Only such buttons must keep a distance: others may scroll or move past each
// other.
bool areNeighbours(const Object& a, const Object& b) {
    auto row = [](const Object& o, int levels) { const Object* p = &o; while (p && levels--) p = p->parent().get(); return p; };
    return row(a, 1) == row(b, 1) || (row(a, 2) && row(a, 2) == row(b, 2));
}

float brightness(const Colour& c) {
    auto linear = [](float v) { return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f); };
    return 0.2126f * linear(c.r) + 0.7152f * linear(c.g) + 0.0722f * linear(c.b);
}
float contrast(const Colour& a, const Colour& b) {
    float one = brightness(a) + 0.05f, other = brightness(b) + 0.05f;
    return std::max(one, other) / std::min(one, other);
}

Colour average(const Pixels& p, const Box& box) {
    float unit = float(p.height) / Screen::height, r = 0, g = 0, b = 0, n = 0;
    auto clamped = [](float v, int end) { return std::clamp(int(v), 0, end - 1); };
    for (int y = clamped(float(p.height) - box.max.y * unit, p.height); y <= clamped(float(p.height) - box.min.y * unit, p.height); ++y)
        for (int x = clamped(box.min.x * unit, p.width); x <= clamped(box.max.x * unit, p.width); ++x, ++n) {
            auto* at = &p.bytes[(std::size_t(y) * std::size_t(p.width) + std::size_t(x)) * 4];
            r += at[0], g += at[1], b += at[2];
        }
    return {r / n / 255, g / n / 255, b / n / 255, 1};
}

}

Faults illegible(const Object& shown) {
    Faults faults;
    constexpr float slack = 5;
    eachLabel(shown, [&](Label& label, Letters& letters, const Box& box) {
        auto& o = label.object();
        auto say = [&](const std::string& what) { faults.emplace(pathOf(o, shown), "\"" + label.plainText() + "\" " + what); };
        float scale = onScreen(o, {{0, 0}, {1, 1}}).size().y / letterScale(label.font), smallest = 1e9f;
        for (auto& l : letters.all) smallest = std::min(smallest, l.size * scale);
        // The letters on cards may be smaller, because a single word must fit the card's width. A touched card is shown large.
        if (smallest < (o.name == "CardName" ? 29 : smallestLetters) - 0.5f)
            say("has letters of " + units(smallest) + " units: give it 36 (size, smallestSize), a second line, or more room");
        float over = onScreen(o, label.transform().rectangle()).exceededBy(box);
        if (over > slack && label.jumps == 0) return say("exceeds its rectangle by " + units(over) + " units: make room, or let it wrap");
        if (o.findAbove<FlashNewsUIHandler>()) return;         // a news ticker, whose text moves past the edge
        auto* p = o.parent().get();
        for (; p && !p->get<ScrollList>(); p = p->parent().get())
            if (p->get<Mask>() && onScreen(*p, p->transform.rectangle()).exceededBy(box) > slack)
                return say("is cut off by " + p->name + ": make it wider");
        if (p) return;                         // the player can scroll the list until the label is visible
        Box all;
        all.add(Vector2{});
        all.add(screen().size());
        if (all.exceededBy(box) > slack) say("is cut off by the screen's edge");
    });
    std::set<const Object*> seen;
    std::vector<std::pair<const Object*, Box>> buttons;
    for (auto& handler : shown.findAllBelow<Component>()) {
        auto& o = handler->object();
        if (!dynamic_cast<ClickHandler*>(handler.get()) && !dynamic_cast<DragHandler*>(handler.get())) continue;
        if (auto* control = dynamic_cast<Control*>(handler.get()); control && !control->isInteractable) continue;
        if (!seen.insert(&o).second || o.get<ScrollList>()) continue;
        auto box = touchArea(o);
        auto size = box.size();
        if (size.x > 0 && isSeen(o, box)) buttons.emplace_back(&o, box);
        if (size.x > 0 && std::min(size.x, size.y) < thumb - 0.5f)
            faults.emplace(pathOf(o, shown), "is " + units(size.x) + " x " + units(size.y) + " units to touch: a thumb needs 110");
    }
    for (auto& [one, place] : buttons)
        for (auto& [other, next] : buttons) {
            if (one >= other || !areNeighbours(*one, *other)) continue;
            float apart = std::max(
                {next.min.x - place.max.x, next.min.y - place.max.y, place.min.x - next.max.x, place.min.y - next.max.y});
            if (apart > 0.5f && apart < gap - 0.5f)
                faults.emplace(pathOf(*one, shown),
                    "is " + units(apart) + " units from " + pathOf(*other, shown) + ": thumbs need 10 between buttons");
        }
    return faults;
}

Faults faint(const Object& shown) {
    std::vector<std::pair<Ref<Label>, Colour>> hidden;
    for (auto& label : shown.findAllBelow<Label>()) {
        hidden.emplace_back(label, label->colour);
        label->colour.a = 0;
    }
    auto behind = screen().picture();
    for (auto& [label, colour] : hidden) label->colour = colour;

    Faults faults;
    eachLabel(shown, [&](Label& label, Letters& letters, const Box&) {
        if (isDisabled(label.object())) return;     // disabled controls have pale letters on purpose
        float least = 100;
        for (auto& l : letters.all) {
            auto place = onScreen(label.object(), l.place);
            if (!isSeen(label.object(), place)) continue;      // hidden letters, for example in a scrolled list
            Colour back = average(behind, place);
            if (label.glow > 0) back = label.glowColour;
            float rim = label.outline > 2 ? contrast(l.colour, label.outlineColour) : 0;
            least = std::min(least, std::max(rim, contrast(mix(back, l.colour, l.colour.a), back)));
        }
        if (least < leastContrast - 0.05f) {
            std::ostringstream text;
            text.precision(2);
            text << "\"" << label.plainText() << "\" has a contrast of " << least << " to 1, not 4.5: use ink, or paper on ink and plum";
            faults.emplace(pathOf(label.object(), shown), text.str());
        }
    });
    return faults;
}

Faults hardToUse(World& world, const Object& shown) {
    Faults faults;
    for (auto [width, height] : {std::pair{960, 540}, {720, 540}, {1260, 540}})
        for (auto font : {"Andika", "OpenDyslexic"}) {
            screen().setPixels(width, height);
            setReadingFont(font);
            for (int i = 0; i < 4; ++i) world.step(1.f / 60);
            faults.merge(illegible(shown));
        }
    setReadingFont("Andika");
    screen().setPixels(960, 540);
    world.step(1.f / 60);
    world.step(1.f / 60);
    faults.merge(faint(shown));
    return faults;
}

namespace {

// The longest text that the game puts into each label that its template leaves empty. The key is the end of the label's path.
constexpr std::pair<std::string_view, std::string_view> longest[] = {
    {"Target/MovingPart/Front/Panel/CardName", "Supreme Axolan"},
    {"AdverbMultiplier/MovingPart/Front/Panel/CardName", "mischievously"},
    {"Adjective/MovingPart/Front/Panel/CardName", "lightning-fast"},
    {"Action/MovingPart/Front/Panel/CardName", "Examine"},
    {"HeroFinisher/MovingPart/Front/Panel/CardName", "Feather Dive"},
    {"CardName", "with a cherry on top"},
    {"HeroAdjective", "lightning-fast"},
    {"HeroSecondaryText", "investigator"},
    {"TargetAdjective", "well-mannered"},
    {"TargetName", "Supreme Axolan"},
    {"View/ObjectiveText/Words", "<b>Objective:</b>\nGet the guests out of the shoe!"},
    {"ObjectiveText/Words", "Take the crown off the statue!"},
    {"ObjectiveText", "Take the crown off the statue!"},
    {"Goal", "Take the crown off the statue!"},
    {"Objective", "Take the crown off the statue!"},
    {"ChapterCompleteText", "Chapter Complete (2/3)"},
    {"PrimaryText",
        "I WILL <b>GIVE</b> THE <b>runaway skateboard</b> TO THE <b>breathless messenger astonishingly, thunderously and thoughtfully</b>"},
    {"HeroName/Words", "GARROWIN"},
    {"HeroNameField/Words", "GARROWIN"},
    {"HeroEgo/Words", "Wendel"},
    {"HeroID", "Garrowin"},
    {"HeroNameText", "Garrowin"},
    {"HeroDeckLevel", "60"},
    {"NamePlate/Name", "King Mordrake"},
    {"First/BackButtonText", "New words"},
    {"Third/BackButtonText", "The Cloud That Would Not Rain"},
    {"BackButtonText", "Garrowin"},
    {"Window/Name/Words", "The Cloud That Would Not Rain"},
    {"SavedTile/Label/Words", "PLAYED: 23\u00a0Dec\u00a02026\nHERO: Garrowin"},
    {"Label/Words", "3 completed stories."},
    {"Sheet/Title", "The Cloud That Would Not Rain"},
    {"Sheet/Body", "Are you sure you want to return to the main menu? The heroes will wait for you."},
    {"BannerText", "Brand new!"},
    {"CollectableIssue", "Number 7, November 1961"},
    {"Ring/Level", "4"},
    {"LevelTitle", "mischievously"},
    {"LevelDescription", "This time with a run-up."},
    {"Chosen/Does", "Fresh from the oven, and nearly on the plate."},
    {"Says/Meaning", "Quillia rewrites the street signs at night. Her spelling is perfect, her manners are not."},
    {"AchievementRow/Name", "Friend of the whole city"},
    {"AchievementPopup/Root/Name", "Nothing gets past you"},
    {"Description", "Throw something at something."},
    {"AchievementProgressNumeric", "10 / 10"},
    {"TextPanel", "Fast as a comet and twice as kind. Jumps first, looks later, and says sorry with cake."},
    {"About", "Lost: a temper, a clue and a cat"},
    {"LockHeroText", "DEFEAT MASTERMIND \n TO UNLOCK"},
    {"Meaning/CoreWord", "investigate"},
    {"CoreWord", "examine"},
    {"Front/Word", "thunderously"},
    {"Tile/Word", "thunderously"},
    {"Tag/Word", "thunderously"},
    {"Sign/Text", "investigate"},
    {"TipText", "Which words mean nearly the same? Bring them together."},
    {"TurnsText", "9"},
};

// Parts of the encounter's meter that unfold, and their width when they are open.
constexpr std::pair<std::string_view, float> folded[] = {{"LeftFoldableLayout", 374}, {"RightFoldableLayout", 310}};

}

void fillWithLongestTexts(const Object& shown) {
    for (auto& part : shown.findAllBelow<LayoutElement>(Find::All))
        for (auto& [name, width] : folded) if (part->object().name == name) part->leastWidth = width;
    for (auto& label : shown.findAllBelow<Label>(Find::All)) {
        if (!label->text.empty() && label->text != "..." && label->text != "NoData") continue;
        auto path = label->object().path();
        for (auto& [end, text] : longest) if (path.ends_with(end)) { label->text = text; break; }
    }
}
