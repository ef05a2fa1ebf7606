#include "engine/screen/Puppet.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/resources/Records.h"
#include "engine/screen/Batches.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Painter.h"
#include "engine/screen/PuppetPaint.h"
#include "engine/screen/Rest.h"
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <utility>

namespace engine {

DESCRIBE(PuppetPose, MEMBER(name), MEMBER(lean), MEMBER(hips), MEMBER(head), MEMBER(turn), MEMBER(nearArm), MEMBER(nearElbow),
    MEMBER(nearHand), MEMBER(farArm), MEMBER(farElbow), MEMBER(farHand), MEMBER(nearLeg), MEMBER(nearKnee), MEMBER(nearFoot),
    MEMBER(farLeg), MEMBER(farKnee), MEMBER(farFoot), MEMBER(roll), MEMBER(drop), MEMBER(cape), MEMBER(capeBend), MEMBER(nearGrip),
    MEMBER(farGrip), MEMBER(farArmInFront))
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
    auto at = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.name == name; });
    return at == all.end() ? nullptr : &*at;
}

// Every number of a record goes over; what can't, changes at `when`.
template<class T> T between(const T& a, const T& b, float part, float when) {
    T now = part >= when ? b : a;
    for (auto& row : type_of<T>().rows) {
        if (row.type().kind != Type::Float) continue;
        auto at = [&](const T& record) { return *reinterpret_cast<const float*>(reinterpret_cast<const char*>(&record) + row.offset); };
        *reinterpret_cast<float*>(reinterpret_cast<char*>(&now) + row.offset) = at(a) + (at(b) - at(a)) * part;
    }
    return now;
}

constexpr float figureHeight = 1000;           // units of a figure in the height of its rectangle
constexpr float sparedPictures = 15;           // a second: few enough that each of them comes again

}

const PuppetBook* Puppet::book() const {
    if (!mBook) mBook = sharedRecord<PuppetBook>("Figures/Poses");
    return mBook.get();
}

void Puppet::Enabled() {
    if (!mWanted.empty()) return;
    take(pose, 0);
    takeFace(face);
    mFaceTime = 1;
    mAge = mBreath = float(place() % 97) * 0.37f;              // not everybody breathes and blinks in step
    mBlinkIn = 1.5f + std::fmod(mAge, 3.5f);
}

void Puppet::take(const std::string& name, float seconds) {
    mWanted = name;
    auto* poses = book();
    if (!poses) return;
    bool borrowedFace = mClip && !mClip->face.empty();
    mClip = find(poses->clips, name);
    auto* next = find(poses->poses, name);
    if (mClip && !mClip->steps.empty()) {
        mStep = 0;
        mStepLeft = mClip->steps[0].seconds;
        next = find(poses->poses, mClip->steps[0].pose);
        seconds = std::min(seconds, mStepLeft);
    }
    if (mClip && !mClip->face.empty()) takeFace(mClip->face);
    else if (borrowedFace) takeFace(face);
    if (!next) return;
    mFrom = posture();
    mFrom.roll = std::remainder(mFrom.roll, 360.f);            // who has gone all the way round is upright
    mPose = *next;
    mPoseTime = 0;
    mPoseSeconds = seconds;
}

void Puppet::takeFace(const std::string& name) {
    mWantedFace = face;
    auto* faces = book();
    auto* next = faces ? find(faces->faces, name) : nullptr;
    if (!next) return;
    mFromFace = nowFace();
    auto* rest = find(faces->faces, "Rest");
    mFace = mFaceStrength == 1 || !rest ? *next : between(*rest, *next, mFaceStrength, 0.4f);
    mFaceTime = 0;
}

void Puppet::setFaceStrength(float strength) {
    if (strength == mFaceStrength) return;
    mFaceStrength = strength;
    mWantedFace.clear();                       // and takes it anew
}

PuppetPose Puppet::posture() const {
    float part = mPoseSeconds > 0 ? std::clamp(mPoseTime / mPoseSeconds, 0.f, 1.f) : 1;
    if (float pictures = std::max(1.f, std::round(mPoseSeconds * sparedPictures)); isSpared())
        part = std::round(part * pictures) / pictures;
    return part == 1 ? mPose : between(mFrom, mPose, part * part * (3 - 2 * part), 0.4f);
}

PuppetPose Puppet::nowPose() const {
    auto now = posture();
    float breath = std::sin(mBreath * 2.1f), wind = std::sin(mBreath * 1.3f);
    if (isSpared()) breath = wind = mClip ? 0 : std::round(breath * 2) / 2;
    now.drop += 1.6f - 1.6f * breath;
    now.lean += 0.5f * breath;
    now.nearArm += 1.2f * breath;
    now.farArm -= 1.2f * breath;
    now.cape += 1.5f * wind;
    return now;
}

PuppetFace Puppet::nowFace() const {
    auto now = between(mFromFace, mFace, std::clamp(mFaceTime / 0.15f, 0.f, 1.f), 0.4f);
    if (mBlink > 0 && now.eyes.empty()) now.eyes = "shut";
    return now;
}

void Puppet::settle() {
    if (pose != mWanted) take(pose, 0);
    if (face != mWantedFace) takeFace(face);
    mPoseTime = mPoseSeconds;
    mFaceTime = 1;
    mBlink = 0;
    mIsStale = true;
    carry();
}

// Where the processor draws, figures move in as many pictures a second as a film has; breathing, less than a pixel at a time, needs
// fewer. Between two pictures nothing of them changes.
void Puppet::LateStep(float seconds) {
    if (isPrinted) {
        if (pose != mWanted || face != mWantedFace) settle();
        return;
    }
    auto nextPicture = [&] {
        float since = mAge - mBreath;
        mPoseTime += since;
        mFaceTime += since;
        mBreath = mAge;
        mIsStale = true;
    };
    if (pose != mWanted || face != mWantedFace) nextPicture();
    if (pose != mWanted) take(pose, 0.25f);
    if (face != mWantedFace) takeFace(face);
    bool isAtRest = !mClip && !mIsStale && mPoseTime >= mPoseSeconds && mFaceTime >= 0.15f && mBlink < -0.1f;
    if (isAtRest && isNobodyThere()) return;
    float last = mBreath;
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
                mFrom = posture();
                mPose = *next;
                mPoseTime = 0;
                mPoseSeconds = step.seconds / std::max(pace, 0.01f);
            }
        } else {
            mClip = nullptr;
        }
    }
    bool isMoving = mPoseTime < mPoseSeconds || mFaceTime < 0.15f || mBlink > -0.1f;
    float pictures = !isMoving ? 10 : isSpared() ? sparedPictures : 24;
    if (gpu::quality() != gpu::Quality::Low || std::floor(mAge * pictures) != std::floor(last * pictures)) nextPicture();
    if (mIsStale) carry();
}

Puppet::Stand Puppet::stand() const {
    auto room = transform().rectangle();
    if (room.size.y <= 0) return {{room.centre().x, room.min.y}, 1};
    if (closeUp <= 0) return {{room.centre().x, room.min.y}, room.size.y / figureHeight};
    float unit = room.size.y / closeUp;
    return {room.centre() - placesOf(*mAtlas, nowPose(), isMirrored).head * unit, unit};
}

// What is called NearHand, FarHand or Head goes with them.
void Puppet::carry() const {
    auto* atlas = object().childCount() > 0 ? this->atlas() : nullptr;
    if (!atlas) return;
    auto places = placesOf(*atlas, nowPose(), isMirrored);
    auto [feet, unit] = stand();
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

bool Puppet::isSpared() const { return isPasserBy && gpu::quality() == gpu::Quality::Low; }

void Puppet::putTogether(bool mirrored, bool fromBehind, float pixels) const {
    if (!mIsStale && mVertices && mirrored == mWasMirrored && fromBehind == mWasFromBehind) return;
    mVertices = std::make_shared<std::vector<PuppetVertex>>(assemble(*mAtlas, nowPose(), nowFace(), mirrored, fromBehind));
    mIsStale = false;
    mWasMirrored = mirrored;
    mWasFromBehind = fromBehind;
    float fine = isSpared() ? 1 : pixels * 8;                  // less is no other picture
    mLook = 1;
    Vector2 low, high;
    for (auto& v : *mVertices) {
        auto step = [&](float at) { return std::floor(at * fine); };
        mLook = lookWith(mLook, std::array{step(v.at.x), step(v.at.y), v.from.x, v.from.y, v.layer, v.gap});
        low = {std::min(low.x, v.at.x), std::min(low.y, v.at.y)};
        high = {std::max(high.x, v.at.x), std::max(high.y, v.at.y)};
    }
    mRoom = {low, high - low};
}

void Puppet::draw(Painter& painter) const {
    if (!atlas() || (painter.moment().isShadow && isSpared())) return;

    auto [feet, unit] = stand();
    auto& moment = painter.moment();
    bool mirrored = isMirrored, fromBehind = isFromBehind;
    Matrix place = moment.toWorld * Matrix::place(feet, {}, {unit, unit, 1});
    if (moment.isTurned) {
        Vector3 heading = transform().worldRotation() * Vector3(0, 0, 1),
                look = moment.camera->transform().worldRotation() * Vector3(0, 0, 1);
        Vector3 right = moment.camera->transform().worldRotation() * Vector3(1, 0, 0);
        mirrored = mirrored != (dot(heading, right) < -0.05f);
        fromBehind = fromBehind || dot(heading, look) > 0.6f;
    }
    float pixels = moment.pixelsInUnit * unit;
    if (pixels <= 0) return;                   // it only begins to grow
    putTogether(mirrored, fromBehind, pixels);
    Rectangle room{feet + mRoom.min * unit, mRoom.size * unit};
    PuppetLook seen{mAtlas, mVertices, ink, colour, inkWidth, rimWidth};
    // pixels: a street has few who are nearer, and their pictures would take as much as all others
    constexpr float small = 320;
    bool isNear = moment.camera && std::max(mRoom.size.x, mRoom.size.y) * pixels >= small;
    if (isSpared() && !isNear && (moment.isTurned || !moment.camera)) {
        seen.colour.a = 1;
        bool isAsLarge = std::exchange(mPixels, pixels) == pixels && !moment.camera;
        auto picture = pictureOf(seen, mLook, mRoom, pixels, isAsLarge ? PuppetSize::Stays : PuppetSize::Changes);
        auto look = lookWith(lookWith(lookWith(mLook, picture->texture->version()), feet), Vector2{colour.a, unit});
        return painter.special([=, alpha = colour.a](const Painter::Moment& now) { paint(*picture, place, alpha, now); }, look, room);
    }
    auto& texture = mAtlas->texture(pixels);   // stays on the chip, also while nothing is drawn anew
    auto look = lookWith(lookWith(lookWith(lookWith(mLook, texture.version()), ink), colour), Vector3(inkWidth, rimWidth, unit));
    painter.special([=](const Painter::Moment& now) { paint(seen, place, pixels, now); }, lookWith(look, feet), room);
}

}
