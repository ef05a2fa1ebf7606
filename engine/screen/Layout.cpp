#include "engine/screen/Layout.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include <algorithm>

namespace engine {

DESCRIBE(LayoutElement, MEMBER(leastWidth), MEMBER(leastHeight), MEMBER(width), MEMBER(height), MEMBER(share), MEMBER(isIgnored))
DESCRIBE(Layout, MEMBER(padding), MEMBER(spacing), MEMBER(alignment), MEMBER(fitsItself))
DESCRIBE(LineLayout, BASE(Layout), MEMBER(fillsAcross))
DESCRIBE(HorizontalLayout, BASE(LineLayout))
DESCRIBE(VerticalLayout, BASE(LineLayout))
DESCRIBE(GridLayout, BASE(Layout), MEMBER(columns), MEMBER(cell))
DESCRIBE(FitContent, MEMBER(fitsWidth), MEMBER(fitsHeight), MEMBER(padding), MEMBER(widest))
DESCRIBE(ShrinkToFit, MEMBER(margin), MEMBER(largest))

namespace {

// Sets the object's size, except where its anchors determine it.
void resize(Transform& t, Vector2 size, bool width = true, bool height = true) {
    width = width && t.anchorMin().x == t.anchorMax().x;
    height = height && t.anchorMin().y == t.anchorMax().y;
    t.setSize({width ? size.x : t.size().x, height ? size.y : t.size().y});
}

void arrangeOne(Component& c) {
    if (auto* layout = dynamic_cast<Layout*>(&c)) {
        if (layout->fitsItself) resize(layout->transform(), layout->neededSize());
        layout->arrange();
    } else if (auto* fit = dynamic_cast<FitContent*>(&c)) {
        fit->fit();
    }
}

// Runs all layouts. It keeps a list of them, which is only updated when the object hierarchy has changed.
class Layouts {
public:
    explicit Layouts(World& world) : mWorld(world) {}
    void run() {
        if (mVersion != mWorld.hierarchyVersion()) {
            mVersion = mWorld.hierarchyVersion();
            mAll.clear();
            for (auto* scene : mWorld.scenes.loaded()) for (auto& root : scene->roots()) collect(*root, mAll);
        }
        for (auto c = mAll.rbegin(); c != mAll.rend(); ++c) if (*c) guarded("layout of " + (*c)->object().path(), [&] { arrangeOne(**c); });
    }
    static void collect(Object& object, std::vector<Ref<Component>>& to) {
        if (!object.isSwitchedOn()) return;
        for (auto& c : object.components())
            if (c->isEnabled() && (dynamic_cast<Layout*>(c.get()) || dynamic_cast<FitContent*>(c.get()))) to.push_back(c.get());
        for (std::size_t i = 0; i < object.childCount(); ++i) collect(object.child(i), to);
    }
private:
    World& mWorld;
    long mVersion = -1;
    std::vector<Ref<Component>> mAll;          // all layouts, outer ones before inner ones
};

float horizontal(Alignment a) { return float(int(a) % 3) / 2; }
float vertical(Alignment a) { return float(int(a) / 3) / 2; }

}

void arrangeAll(World& world) { world.part<Layouts>().run(); }

void arrange(Object& object) {
    std::vector<Ref<Component>> all;
    Layouts::collect(object, all);
    for (auto c = all.rbegin(); c != all.rend(); ++c) if (*c) arrangeOne(**c);
}

void Layout::Created() {
    auto first = object().get<Layout>();
    if (first != this)
        logError(object().path() + " has two layouts, " + className(typeid(*first)) + " and " + className(typeid(*this))
            + ", which both place its children. Keep one.");
}

std::vector<Object*> Layout::shownChildren() const {
    std::vector<Object*> all;
    for (std::size_t i = 0; i < object().childCount(); ++i) {
        auto& child = object().child(i);
        auto element = child.get<LayoutElement>();
        if (child.isSwitchedOn() && !(element && element->isIgnored)) all.push_back(&child);
    }
    return all;
}

Vector2 Layout::sizeOf(const Object& child) {
    Vector2 size = child.transform.size();
    auto element = child.get<LayoutElement>();
    if (!element) return size;
    if (element->width >= 0) size.x = element->width;
    if (element->height >= 0) size.y = element->height;
    return {std::max(size.x, element->leastWidth), std::max(size.y, element->leastHeight)};
}

void Layout::placeChild(Object& child, Vector2 topLeft, Vector2 size) {
    auto& t = child.transform;
    t.setAnchorMin({0, 1});
    t.setAnchorMax({0, 1});
    t.setSize(size);
    t.setPosition(Vector2{topLeft.x + size.x * t.pivot().x, -topLeft.y - size.y * (1 - t.pivot().y)});
}

Vector2 Layout::contentOffset(Vector2 needed) const {
    Vector2 freeSpace = transform().rectangle().size - needed;
    return padding + Vector2{freeSpace.x * horizontal(alignment), freeSpace.y * vertical(alignment)};
}

// ---- rows and columns: the same code, with x and y swapped for columns

namespace {
Vector2 turned(Vector2 v, bool isRow) { return isRow ? v : Vector2{v.y, v.x}; }
}

Vector2 LineLayout::neededSize() const {
    Vector2 all;                               // size of all children together; x: along the row or column; y: across
    auto children = shownChildren();
    for (auto* child : children) {
        Vector2 size = turned(sizeOf(*child), isRow());
        all = {all.x + size.x, std::max(all.y, size.y)};
    }
    if (!children.empty()) all.x += spacing * float(children.size() - 1);
    return turned(all, isRow()) + padding * 2;
}

void LineLayout::arrange() {
    auto children = shownChildren();
    Vector2 needed = neededSize(), room = turned(transform().rectangle().size, isRow());
    float shares = 0;
    for (auto* child : children) if (auto e = child->get<LayoutElement>()) shares += e->share;
    float freeSpace = shares > 0 ? std::max(0.f, room.x - turned(needed, isRow()).x) : 0;
    float across = room.y - 2 * turned(padding, isRow()).y;

    Vector2 at = turned(contentOffset(needed), isRow());
    if (freeSpace > 0) at.x = turned(padding, isRow()).x;
    float part = isRow() ? vertical(alignment) : horizontal(alignment);
    for (auto* child : children) {
        Vector2 size = turned(sizeOf(*child), isRow());
        if (auto e = child->get<LayoutElement>(); e && shares > 0) size.x += freeSpace * e->share / shares;
        if (fillsAcross) size.y = across;
        float offsetAcross = turned(padding, isRow()).y + (across - size.y) * part;
        placeChild(*child, turned({at.x, offsetAcross}, isRow()), turned(size, isRow()));
        at.x += size.x + spacing;
    }
}

// ---- grids

int GridLayout::across() const {
    float room = transform().rectangle().size.x - 2 * padding.x + spacing;
    return std::max(columns > 0 ? columns : int(room / (cell.x + spacing)), 1);
}

Vector2 GridLayout::neededSize() const {
    int count = int(shownChildren().size()), across = std::min(count, this->across()), down = (count + this->across() - 1) / this->across();
    auto length = [this](int n, float one) { return n ? float(n) * one + float(n - 1) * spacing : 0; };
    return Vector2{length(across, cell.x), length(down, cell.y)} + padding * 2;
}

void GridLayout::arrange() {
    Vector2 first = contentOffset(neededSize());
    int i = 0, across = this->across();
    for (auto* child : shownChildren()) {
        int column = i % across, row = i / across;
        placeChild(*child, first + Vector2{float(column) * (cell.x + spacing), float(row) * (cell.y + spacing)}, cell);
        ++i;
    }
}

void ShrinkToFit::LateStep(float) {
    auto parent = object().parent();
    float width = transform().rectangle().size.x;
    if (!parent || width <= 0) return;
    float scale = std::min(largest, (parent->transform.rectangle().size.x - 2 * margin) / width);
    transform().setScale({scale, scale, 1});
}

// ---- fitting objects to their content

void FitContent::fit() {
    Vector2 natural;
    if (auto layout = object().get<Layout>()) natural = layout->neededSize();
    else if (auto graphic = object().get<Graphic>())
        natural = graphic->naturalSize(widest > 0 ? widest - 2 * padding.x : 1e6f) + padding * 2;
    else return;
    resize(transform(), natural, fitsWidth, fitsHeight);
}

}
