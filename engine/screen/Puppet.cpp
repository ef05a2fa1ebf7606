#include "engine/screen/Puppet.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Lookup.h"
#include "engine/core/Object.h"
#include "engine/core/Settings.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "engine/screen/Batches.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Input.h"
#include "engine/screen/Painter.h"
#include "engine/screen/PuppetAim.h"
#include "engine/screen/PuppetPaint.h"
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <optional>
#include <sstream>
#include <utility>

namespace engine {

DESCRIBE(PuppetPose, MEMBER(name), MEMBER(lean), MEMBER(hips), MEMBER(head), MEMBER(turn), MEMBER(nearArm), MEMBER(nearElbow),
    MEMBER(nearHand), MEMBER(farArm), MEMBER(farElbow), MEMBER(farHand), MEMBER(nearLeg), MEMBER(nearKnee), MEMBER(nearFoot),
    MEMBER(farLeg), MEMBER(farKnee), MEMBER(farFoot), MEMBER(roll), MEMBER(drop), MEMBER(cape), MEMBER(capeBend), MEMBER(tail),
    MEMBER(nearGrip), MEMBER(farGrip), MEMBER(farArmInFront))
DESCRIBE(PuppetFace, MEMBER(name), MEMBER(lids), MEMBER(brow), MEMBER(browHeight), MEMBER(browSkew), MEMBER(pupil), MEMBER(lookX),
    MEMBER(lookY), MEMBER(mouth), MEMBER(eyes))
DESCRIBE(PuppetClip, MEMBER(name), MEMBER(loops), MEMBER(face), MEMBER(steps))
DESCRIBE(PuppetBook, MEMBER(poses), MEMBER(faces), MEMBER(clips))
DESCRIBE(Puppet, BASE(Graphic), MEMBER(figure), MEMBER(pose), MEMBER(face), MEMBER(isMirrored), MEMBER(isFromBehind), MEMBER(ink),
    MEMBER(inkWidth), MEMBER(rimWidth), MEMBER(pace), MEMBER(isPrinted), MEMBER(isPasserBy), MEMBER(closeUp),
    OPERATION_WITH(setPose, std::string), OPERATION_WITH(setFace, std::string))

const Type& describe(Tag<PuppetStep>) {
    static const Type type = record<PuppetStep>("PuppetStep", {}, [](void* to, std::string_view text) {
        auto& step = *static_cast<PuppetStep*>(to);
        auto colon = std::min(text.find(':'), text.size());
        step.pose = text.substr(0, colon);
        if (colon == text.size()) return !text.empty();
        return std::from_chars(text.data() + colon + 1, text.data() + text.size(), step.seconds).ec == std::errc{};
    });
    return type;
}

namespace {

template<class T> const T* find(const List<T>& all, std::string_view name) {
    return firstIn(all, [&](auto& one) { return one.name == name; });
}

// Returns the record that a text such as "Idle lean=20 nearGrip=open" describes: the one with this name, with other values. Null if there
// is none with this name.
template<class T> std::optional<T> described(const List<T>& all, const std::string& text) {
    std::istringstream words(text);
    std::string name, change;
    words >> name;
    auto* found = find(all, name);
    if (!found) return {};
    T record = *found;
    while (words >> change) {
        auto end = change.find('=');
        void* owner = &record;
        auto* row = findMember(type_of<T>(), owner, change.substr(0, end));
        if (!row || end == change.npos) {
            logWarning("there is no setting " + change + " for a pose or face, in \"" + text + "\"");
            continue;
        }
        auto value = change.substr(end + 1);
        void* at = static_cast<char*>(owner) + row->offset;
        if (row->type().kind == Type::Float) std::from_chars(value.data(), value.data() + value.size(), *static_cast<float*>(at));
        else if (row->type().kind == Type::String) *static_cast<std::string*>(at) = value;
        else if (row->type().kind == Type::Bool) *static_cast<bool*>(at) = value == "true";
    }
    return record;
}

// Returns a record between `a` and `b`. Its numbers are interpolated. Its other members change from `a` to `b` when `part` reaches `when`.
template<class T> T interpolated(const T& a, const T& b, float part, float when) {
    T now = part >= when ? b : a;
    for (auto& row : type_of<T>().rows) {
        if (row.type().kind != Type::Float) continue;
        auto at = [&](const T& record) { return *reinterpret_cast<const float*>(reinterpret_cast<const char*>(&record) + row.offset); };
        *reinterpret_cast<float*>(reinterpret_cast<char*>(&now) + row.offset) = at(a) + (at(b) - at(a)) * part;
    }
    return now;
}

struct LatestChange {
    explicit LatestChange(World&) {}
    long frame = -1;                           // the last frame in which a large figure changed
};

constexpr float figureHeight = 1000;           // height of the rectangle in units of the figure
constexpr float simplifiedFrameRate = 15;      // pictures per second for simplified figures: few enough that cached ones are used again

}

const PuppetBook* Puppet::book() const {
    if (!mBook) mBook = sharedRecord<PuppetBook>("Figures/Poses");
    return mBook.get();
}

void Puppet::Enabled() {
    if (!mAppliedPose.empty()) return;
    mIsStale = true;                           // the figure may have been drawn before, without a pose, to load its picture
    startPose(pose, 0);
    startFace(face);
    mFaceTime = 1;
    mAge = mPictureAge = float(targetIndex() % 97) * 0.37f;          // so that figures don't breathe and blink in sync
    mBlinkIn = 1.5f + std::fmod(mAge, 3.5f);
}

void Puppet::Disabled() {
    mPicture.reset();                          // frees its memory, because a hidden page may be kept for long
    mDrawnHash = 0;
}

void Puppet::startPose(const std::string& name, float seconds) {
    mAppliedPose = name;
    auto* poses = book();
    if (!poses) return;
    bool hadFaceOfClip = mClip && !mClip->face.empty();
    mClip = find(poses->clips, name);
    auto next = described(poses->poses, name);
    if (mClip && !mClip->steps.empty()) {
        mStep = 0;
        mStepLeft = mClip->steps[0].seconds;
        next = described(poses->poses, mClip->steps[0].pose);
        seconds = std::min(seconds, mStepLeft);
    }
    if (mClip && !mClip->face.empty()) startFace(mClip->face);
    else if (hadFaceOfClip) startFace(face);
    if (!next) return;
    mStartPose = posture();
    mStartPose.roll = std::remainder(mStartPose.roll, 360.f);  // after a somersault, the figure is upright, and needn't turn back
    mPose = *next;
    mPoseTime = 0;
    mPoseSeconds = seconds;
}

void Puppet::startFace(const std::string& name) {
    mAppliedFace = face;
    auto* faces = book();
    auto next = faces ? described(faces->faces, name) : std::nullopt;
    if (!next) return;
    mStartFace = nowFace();
    auto* rest = find(faces->faces, "Rest");
    mFace = mFaceStrength == 1 || !rest ? *next : interpolated(*rest, *next, mFaceStrength, 0.4f);
    mFaceTime = 0;
}

void Puppet::setFaceStrength(float strength) {
    if (strength == mFaceStrength) return;
    mFaceStrength = strength;
    mAppliedFace.clear();                      // forgets the applied face, so that it is applied again
}

PuppetPose Puppet::posture() const {
    float part = mPoseSeconds > 0 ? std::clamp(mPoseTime / mPoseSeconds, 0.f, 1.f) : 1;
    if (float pictures = std::max(1.f, std::round(mPoseSeconds * simplifiedFrameRate)); isSimplified())
        part = std::round(part * pictures) / pictures;
    return part == 1 ? mPose : interpolated(mStartPose, mPose, part * part * (3 - 2 * part), 0.4f);
}

PuppetPose Puppet::nowPose() const {
    auto now = posture();
    float breath = std::sin(mPictureAge * 2.1f), wind = std::sin(mPictureAge * 1.3f);
    if (isSimplified()) breath = wind = mClip ? 0 : std::round(breath * 2) / 2;
    now.drop += 1.6f - 1.6f * breath;
    now.lean += 0.5f * breath;
    now.nearArm += 1.2f * breath;
    now.farArm -= 1.2f * breath;
    now.cape += 1.5f * wind;
    return now;
}

PuppetFace Puppet::nowFace() const {
    auto now = interpolated(mStartFace, mFace, std::clamp(mFaceTime / 0.15f, 0.f, 1.f), 0.4f);
    if (mBlink > 0 && now.eyes.empty()) now.eyes = "shut";
    return now;
}

void Puppet::settle() {
    if (pose != mAppliedPose) startPose(pose, 0);
    if (face != mAppliedFace) startFace(face);
    mPoseTime = mPoseSeconds;
    mFaceTime = 1;
    mBlink = 0;
    mIsStale = true;
    moveAttachments();
}

// With Quality::Low, as in software rendering, a moving figure only changes 24 times per second, like a film, or 15 times if it is
// simplified. A figure that only breathes changes 10 times per second, because breathing moves it by less than a pixel at a time. In
// between, the figure stays exactly the same, so that it needn't be drawn again.
void Puppet::LateStep(float seconds) {
    if (isPrinted) {
        if (pose != mAppliedPose || face != mAppliedFace) settle();
        return;
    }
    auto nextPicture = [&] {
        float since = mAge - mPictureAge;
        mPoseTime += since;
        mFaceTime += since;
        mPictureAge = mAge;
        mIsStale = true;
        mIsDue = mIsLate = false;
    };
    auto aim = object().get<PuppetAim>();
    mIsDue |= aim && aim->takeChange();
    // A hand that holds a moving thing follows it immediately. Otherwise the thing would slip out of the hand.
    if (pose != mAppliedPose || face != mAppliedFace || (aim && aim->isHandLeftBehind())) nextPicture();
    if (pose != mAppliedPose) startPose(pose, 0.25f);
    if (face != mAppliedFace) startFace(face);
    bool isAtRest = !mClip && !mIsStale && !mIsDue && mPoseTime >= mPoseSeconds && mFaceTime >= 0.15f && mBlink < -0.1f;
    if (isAtRest && isPlayerAway()) return;
    float last = mPictureAge;
    mAge += seconds;
    mBlink -= seconds;
    mBlinkIn -= seconds;
    if (mBlinkIn < 0) {
        mBlink = 0.12f;
        mBlinkIn = 2 + std::fmod(mAge * 7.3f, 3.5f);
    }
    if (mClip && (mStepLeft -= seconds * pace) <= 0) {
        if (mStep + 1 < mClip->steps.size() || mClip->loops) {
            mStep = (mStep + 1) % mClip->steps.size();
            auto& step = mClip->steps[mStep];
            mStepLeft += step.seconds;
            if (auto* next = find(book()->poses, step.pose)) {
                nextPicture();
                mStartPose = posture();
                mPose = *next;
                mPoseTime = 0;
                mPoseSeconds = step.seconds / std::max(pace, 0.01f);
            }
        } else {
            mClip = nullptr;
        }
    }
    bool isMoving = mIsDue || mPoseTime < mPoseSeconds || mFaceTime < 0.15f || mBlink > -0.1f;
    float framesPerSecond = !isMoving ? 10 : isSimplified() ? simplifiedFrameRate : 24;
    bool isNext = std::floor(mAge * framesPerSecond) != std::floor(last * framesPerSecond);
    bool canWait = seconds * framesPerSecond < 0.5f;           // false if frames are so long that the figure would then change less often
    if (gpu::quality() != gpu::Quality::Low || mIsLate || (isNext && !(canWait && letsOthersGoFirst()))) nextPicture();
    if (mIsStale) moveAttachments();
}

// Two large figures don't change in the same frame, because drawing both would take too long. Returns true if this figure waits until the
// next frame.
bool Puppet::letsOthersGoFirst() {
    auto& latest = world().part<LatestChange>();
    mIsLate = !isSimplified() && latest.frame == world().frame();
    if (!mIsLate && !isSimplified()) latest.frame = world().frame();
    return mIsLate;
}

Puppet::Placement Puppet::placement() const {
    auto room = transform().rectangle();
    if (room.size.y <= 0) return {{room.centre().x, room.min.y}, 1};
    if (closeUp <= 0) return {{room.centre().x, room.min.y}, room.size.y / figureHeight};
    float unit = room.size.y / closeUp;
    return {room.centre() - placesOf(*mAtlas, nowPose(), isMirrored).head * unit, unit};
}

// Moves the children that are called NearHand, FarHand and Head with these parts of the figure.
void Puppet::moveAttachments() const {
    auto* atlas = object().childCount() > 0 ? this->atlas() : nullptr;
    if (!atlas) return;
    auto aim = object().get<PuppetAim>();
    PuppetPosture posture = nowPose();
    if (aim) posture = aim->postureFrom(posture);
    auto places = placesOf(*atlas, posture, isMirrored);
    auto [feet, unit] = placement();
    auto put = [&](const char* name, Vector2 at, float angle) {
        auto child = object().find(name);
        if (!child) return;
        child->transform.setLocalPosition(Vector3(feet + at * unit, child->transform.position().z));
        child->transform.setRotation(Quaternion::euler({0, 0, angle}));
    };
    put("NearHand", places.nearHand, places.nearHandAngle);
    put("FarHand", places.farHand, places.farHandAngle);
    put("Head", places.head, places.headAngle);
}

const FigureAtlas* Puppet::atlas() const {
    if (mAtlasId != figure) {
        mAtlasId = figure;
        mAtlas = FigureAtlas::load(figure);
        mIsStale = true;
    }
    return mAtlas.get();
}

bool Puppet::isSimplified() const { return isPasserBy && gpu::quality() == gpu::Quality::Low; }

bool Puppet::updateVertices(bool mirrored, bool fromBehind, float pixels) const {
    if (!mIsStale && mVertices && mirrored == mWasMirrored && fromBehind == mWasFromBehind) return false;
    auto aim = object().get<PuppetAim>();
    PuppetPosture posture = nowPose();
    if (aim) posture = aim->postureFrom(posture);
    auto face = aim ? aim->faceFrom(nowFace()) : nowFace();
    mVertices = std::make_shared<std::vector<PuppetVertex>>(assemble(*mAtlas, posture, face, mirrored, fromBehind));
    mIsStale = false;
    mWasMirrored = mirrored;
    mWasFromBehind = fromBehind;
    float stepsInUnit = isSimplified() ? 1 : pixels * 8;       // steps per unit: smaller movements don't count as a change
    mVerticesHash = 1;
    Vector2 low, high;
    for (auto& v : *mVertices) {
        auto step = [&](float at) { return std::floor(at * stepsInUnit); };
        mVerticesHash = hashWith(mVerticesHash, std::array{step(v.at.x), step(v.at.y), v.uv.x, v.uv.y, v.layer, v.gap});
        low = {std::min(low.x, v.at.x), std::min(low.y, v.at.y)};
        high = {std::max(high.x, v.at.x), std::max(high.y, v.at.y)};
    }
    mBounds = {low, high - low};
    return true;
}

// Returns true if at least most of the rectangle is visible, and if it is upright, seen from the front, and not stretched.
static bool isSeenFlat(const Rectangle& room, const Painter::Context& context) {
    if (context.isShadow || context.isFacingCamera || (context.camera && !context.camera->isFlat)) return false;
    auto toClip = context.toClip * context.toWorld;
    if (std::abs(toClip.m[1]) + std::abs(toClip.m[4]) > 1e-4f * toClip.m[0]) return false;
    if (std::abs(context.toWorld.m[0] - context.toWorld.m[5]) > 1e-3f * context.toWorld.m[0]) return false;
    auto low = toClip.point(Vector3(room.min)), high = toClip.point(Vector3(room.max()));
    auto visible = [](float from, float to) { return (std::min(to, 1.f) - std::max(from, -1.f)) / (to - from); };
    return std::min(visible(low.x, high.x), visible(low.y, high.y)) > 0.8f;
}

void Puppet::draw(Painter& painter) const {
    if (!atlas() || (painter.context().isShadow && isSimplified())) return;

    auto [feet, unit] = placement();
    auto& context = painter.context();
    bool mirrored = isMirrored, fromBehind = isFromBehind;
    Matrix figureToWorld = context.toWorld * Matrix::compose(feet, {}, {unit, unit, 1});
    if (context.isFacingCamera) {
        Vector3 heading = transform().worldRotation() * Vector3(0, 0, 1),
                ahead = context.camera->transform().worldRotation() * Vector3(0, 0, 1);
        Vector3 right = context.camera->transform().worldRotation() * Vector3(1, 0, 0);
        mirrored = mirrored != (dot(heading, right) < -0.05f);
        fromBehind = fromBehind || dot(heading, ahead) > 0.6f;
    }
    float pixels = context.pixelsInUnit * unit;
    if (pixels <= 0) return;                   // the figure has no size yet, as at the start of an animation
    if (!context.camera && !mAtlas->isReady()) return;         // the figure appears in one of the next frames
    bool hasMoved = updateVertices(mirrored, fromBehind, pixels);
    Rectangle room{feet + mBounds.min * unit, mBounds.size * unit};
    PuppetLook look{mAtlas, mVertices, ink, colour, inkWidth, rimWidth};
    // Simplified figures in space that are smaller than this, in pixels, are drawn as cached pictures. Few figures in a street are larger,
    // but their pictures would take as much memory as those of all others.
    constexpr float small = 320;
    bool isNear = context.camera && std::max(mBounds.size.x, mBounds.size.y) * pixels >= small;
    if (isSimplified() && !isNear && (context.isFacingCamera || !context.camera)) {
        look.colour.a = 1;
        bool keepsSize = std::exchange(mPixels, pixels) == pixels && !context.camera;
        auto picture = pictureOf(look, mVerticesHash, mBounds, pixels, keepsSize ? PuppetSize::Stays : PuppetSize::Changes);
        auto hash = hashWith(hashWith(hashWith(mVerticesHash, picture->texture->version()), feet), Vector2{colour.a, unit});
        return painter.callback(
            [=, alpha = colour.a](const Painter::Context& now) { paint(*picture, figureToWorld, alpha, now); }, hash, room);
    }
    auto& texture = mAtlas->texture(pixels);   // requested in each frame, so that it isn't evicted
    auto hash = hashWith(hashWith(hashWith(hashWith(mVerticesHash, texture.version()), ink), colour), Vector3(inkWidth, rimWidth, unit));
    // In software rendering, drawing all parts of a figure takes long. So a figure that moves is drawn into a picture of its own. Things that
    // move in front of the figure or behind it, such as falling leaves, then don't cause all parts to be drawn again.
    bool wasDrawn = mDrawnHash;
    if (auto drawn = hashWith(hashWith(hash, pixels), gpu::session()); std::exchange(mDrawnHash, drawn) != drawn) {
        bool isWorthIt = wasDrawn && hasMoved && gpu::quality() == gpu::Quality::Low && context.alpha >= 1 && isSeenFlat(room, context);
        auto toClip = context.toClip * figureToWorld;
        Vector2 origin{(toClip.m[12] + 1) * pixels / toClip.m[0], (toClip.m[13] + 1) * pixels / toClip.m[5]};
        mPicture = isWorthIt ? photograph(look, mBounds, pixels, origin) : nullptr;
    }
    auto picture = mPicture && isSeenFlat(room, context) ? mPicture : nullptr;
    auto drawNow = [=](const Painter::Context& now) {
        if (picture) paint(*picture, figureToWorld, 1, now);
        else paint(look, figureToWorld, pixels, now);
    };
    painter.callback(drawNow, hashWith(hash, feet), room);
}

}
