#include "game/VelmoTheater/Panel/PanelMarks.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Image.h"
#include "engine/screen/Painter.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "game/VelmoTheater/Panel/Entrance.h"
#include <algorithm>
#include <cmath>
#include <vector>

DESCRIBE(PinnedInPanel, MEMBER(at), MEMBER(width), MEMBER(isTurned))
DESCRIBE(PanelLine, BASE(Graphic), MEMBER(from), MEMBER(to), MEMBER(arc), MEMBER(look), MEMBER(width), MEMBER(hasArrow), MEMBER(at),
    MEMBER(seconds))
DESCRIBE(PictureInPanel, MEMBER(of), MEMBER(pose), MEMBER(face), MEMBER(stays), MEMBER(hasFace), MEMBER(hides), MEMBER(at))

// ---- PinnedInPanel

void PinnedInPanel::LateStep(float) {
    auto point = at.Find(object());
    auto shown = point && !at.name.empty() ? ShownInPanel(object(), at.name) : nullptr;
    if (!point) return object().setActive(false);              // the panel has no such character or thing
    constexpr float tolerance = 0.3f;          // ignores tiny movements, such as breathing
    if ((*point - transform().worldPosition()).length() > tolerance) transform().setWorldPosition(*point);
    if (!shown) return;
    auto& frame = FrameOfShown(*shown);
    if (isTurned) transform().setWorldRotation(frame.worldRotation());
    if (width <= 0 || transform().size().x <= 0) return;
    auto shape = PanelShape::Of(*shown, frame);
    float height = at.part == "left" || at.part == "right" ? at.along : at.part == "top" ? 0.9f : at.part == "bottom" ? 0.1f : 0.5f;
    float factor = width * shape.WidthAt(height) * frame.worldScale().x / object().parent()->transform.worldScale().x
        / transform().size().x;
    if (std::abs(factor / transform().scale().x - 1) > 0.01f) transform().setScale({factor, factor, 1});
}

// ---- PanelLine

void PanelLine::LateStep(float passed) {
    mTime += passed;
    auto start = from.Find(object()), end = to.Find(object());
    mIsVisible = start && end;
    if (!mIsVisible) return;
    constexpr float tolerance = 1;
    Vector2 a = transform().toLocal(*start).xy(), b = transform().toLocal(*end).xy();
    if ((a - mFrom).length() > tolerance) mFrom = a;
    if ((b - mTo).length() > tolerance) mTo = b;
}

void PanelLine::draw(Painter& painter) const {
    float part = seconds > 0 ? std::clamp((mTime - at) / seconds, 0.f, 1.f) : float(mTime >= at);
    if (!mIsVisible || part <= 0) return;
    auto& white = painter.whitePixel();
    Vector2 uv = (white.from + white.to) * 0.5f;
    std::vector<Painter::Corner> corners;
    std::vector<std::uint32_t> indices;
    auto polygon = [&](std::initializer_list<Vector2> points) {
        auto first = std::uint32_t(corners.size());
        for (auto point : points) corners.push_back({point, uv});
        for (std::uint32_t i = 2; i < points.size(); ++i) indices.insert(indices.end(), {first, first + i - 1, first + i});
    };
    auto flush = [&](const Colour& paint) {
        if (!indices.empty()) painter.triangles(*white.texture, corners, indices, paint);
        corners.clear();
        indices.clear();
    };

    auto along = [&](float t) { return mix(mFrom, mTo, t) + Vector2{0, arc * 4 * t * (1 - t)}; };
    constexpr int steps = 48;
    std::vector<Vector2> points;
    for (int i = 0; i <= steps; ++i) points.push_back(along(part * float(i) / steps));
    auto direction = [&](std::size_t i) {
        Vector2 way = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
        return way * (1 / std::max(way.length(), 0.001f));
    };
    auto stroke = [&](float thickness) {
        for (std::size_t i = 1; i < points.size(); ++i) {
            Vector2 a = direction(i - 1), b = direction(i);
            Vector2 before{-a.y * thickness / 2, a.x * thickness / 2}, after{-b.y * thickness / 2, b.x * thickness / 2};
            polygon({points[i - 1] - before, points[i - 1] + before, points[i] + after, points[i] - after});
        }
    };
    if (look == PanelLineLook::Dots) {
        float gap = width * 2.2f, left = 0;
        for (std::size_t i = 1; i < points.size(); ++i) {
            Vector2 way = points[i] - points[i - 1];
            float length = way.length();
            for (; left < length; left += gap) {
                Vector2 dot = points[i - 1] + way * (left / std::max(length, 0.001f));
                float r = width / 2, d = r * 0.7f;
                polygon({dot + Vector2{r, 0}, dot + Vector2{d, d}, dot + Vector2{0, r}, dot + Vector2{-d, d}, dot + Vector2{-r, 0},
                    dot + Vector2{-d, -d}, dot + Vector2{0, -r}, dot + Vector2{d, -d}});
            }
            left -= length;
        }
    } else if (look == PanelLineLook::Rope) {
        stroke(width + 10);
        flush(Colour::of("ink").withAlpha(colour.a));
        stroke(width);
    } else {
        stroke(width);
    }
    if (hasArrow) {
        Vector2 ahead = direction(points.size() - 1), aside{-ahead.y, ahead.x}, tip = points.back() + ahead * (width * 1.6f);
        polygon({tip, tip - ahead * (width * 3) + aside * (width * 1.7f), tip - ahead * (width * 3) - aside * (width * 1.7f)});
    }
    flush(colour);
}

// ---- PictureInPanel

void PictureInPanel::Started() {
    mOffset = transform().position();
    mScale = transform().scale();
    mTurn = transform().rotation();
    mShown = ShownInPanel(object(), of);
    auto image = object().get<Image>();
    if (!mShown || !image || !gpu::isReady()) return object().setActive(false);
    Photograph(*mShown);
    if (hides) {
        auto group = mShown->get<CanvasGroup>();
        if (!group) group = mShown->add<CanvasGroup>();
        group->alpha = 0;
    }
    Place();
    if (hasFace) AddFace(*mShown);
    Grow();
}

void PictureInPanel::LateStep(float seconds) {
    if (!mShown) return;
    mTime += seconds;
    if (!stays) Place();
    Grow();
    if (mFace && mShown->find("Face")) CopyFaceOfThing();
}

void PictureInPanel::SkipToEnd() {
    mTime = at + 1;
    if (mShown) Grow();
}

void PictureInPanel::Grow() {
    constexpr float growSeconds = 0.15f;
    float part = at > 0 ? std::clamp((mTime - at) / growSeconds, 0.f, 1.f) : 1;
    if (auto scale = mPlacedScale * part; scale.x != transform().scale().x) transform().setScale({scale.x, scale.y, 1});
}

// Puts a copy in front of a camera of its own, because a person consists of many parts, and a thing can have several drawings.
void PictureInPanel::Photograph(Object& shown) {
    constexpr float margin = 24;               // for hair, arms and white borders
    auto& studio = world().adopt(std::make_unique<Object>("Studio"));
    auto& eye = world().adopt(studio, std::make_unique<Object>("Camera"));
    auto& stage = world().adopt(studio, std::make_unique<Object>("Stage"));
    eye.transform.setPosition({0, 0, -1000});
    auto copy = copyObject(shown);
    copy->setActive(true);
    if (auto shadow = copy->find("Shadow")) shadow->setActive(false);
    auto& model = world().adopt(stage, std::move(copy));
    model.transform.setScale({1, 1, 1});
    model.transform.setRotation({});
    for (auto& puppet : model.findAllBelow<Puppet>()) {
        if (!pose.empty()) puppet->pose = pose;
        if (!face.empty()) puppet->face = face;
        puppet->settle();
    }
    auto bounds = PanelShape::Of(model, model.transform).bounds;
    bool isPerson = bool(PersonIn(model));
    Vector2 around = isPerson ? Vector2{260, 60} : Vector2{margin, margin};    // the outline of a person has no arms
    mBounds = {bounds.min - around, bounds.size + around * 2};

    auto camera = eye.add<Camera>();
    camera->isFlat = true;
    camera->stage = &stage;
    camera->view = mBounds.size;
    auto canvas = stage.add<Canvas>();
    canvas->kind = CanvasKind::Camera;
    canvas->camera = camera;
    canvas->place();
    model.transform.setLocalPosition(Vector3(mBounds.centre() * -1));
    // A few more pixels than on the screen, so that the picture stays sharp when it is turned
    float fineness = std::clamp(shown.transform.worldScale().x * 1.2f, 0.5f, 2.f) * std::min(1.f, screen().pixelsInUnit());
    object().get<Image>()->drawing = camera->photograph(int(mBounds.size.x * fineness), int(mBounds.size.y * fineness));
    studio.destroyNow();
}

// Of a person, an oval part of the picture is drawn again. Things only need their eyes and mouth: see LateStep.
void PictureInPanel::AddFace(Object& shown) {
    auto room = FaceOfShown(shown, transform());
    if (!room) return;
    auto& again = world().adopt(object(), std::make_unique<Object>("FaceAgain"));
    mFace = &again;
    again.transform.setSize(room->size);
    again.transform.setPosition(room->centre());
    again.add<Image>()->drawing = Drawing::load("VelmoTheater/Bits/Oval");
    if (shown.find("Face")) return CopyFaceOfThing();
    again.add<Mask>()->showsItself = false;
    auto& picture = world().adopt(again, std::make_unique<Object>("Picture"));
    picture.transform.setSize(mBounds.size);
    picture.transform.setPosition(room->centre() * -1);
    picture.add<Image>()->drawing = object().get<Image>()->drawing;
}

void PictureInPanel::CopyFaceOfThing() {
    auto from = mShown->find("Face");
    if (!from || !mFace) return;
    mFace->get<Image>()->drawing = from->get<Image>()->drawing;
    auto eyes = from->find("Eyes"), copy = mFace->find("Eyes");
    if (bool(eyes) != bool(copy) || (eyes && eyes->get<Image>()->drawing != copy->get<Image>()->drawing)) {
        if (copy) copy->destroyNow();
        if (eyes) world().adopt(*mFace, copyObject(*eyes));
    } else if (eyes && eyes->transform.position() != copy->transform.position()) {
        copy->transform.setPosition(eyes->transform.position());
    }
}

void PictureInPanel::Place() {
    auto& from = mShown->transform;
    auto& parent = object().parent()->transform;
    auto slot = mShown->parent();
    auto entrance = slot ? slot->get<Entrance>() : nullptr;
    auto& self = transform();
    self.setSize(mBounds.size);
    if (stays && entrance) entrance->SkipToEnd();              // the place where it ends, not where it begins
    auto ratio = from.worldScale().x / parent.worldScale().x;
    self.setScale(mPlacedScale = mScale * Vector3(ratio, ratio, 1));
    self.setLocalPosition(parent.toLocal(from.toWorld(Vector3(mBounds.centre()))) + mOffset);
    self.setWorldRotation(from.worldRotation() * mTurn);
    if (stays && entrance) entrance->Play();
}
