#include "engine/screen/PuppetBody.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

// A transformation with y down, as in the pictures of the parts. The vertices are turned upside down at the end.
struct Transform2D {
    float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;

    Vector2 operator()(Vector2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
    Vector2 inverse(Vector2 p) const {
        float determinant = a * d - b * c, px = p.x - x, py = p.y - y;
        return {(d * px - c * py) / determinant, (a * py - b * px) / determinant};
    }
    Transform2D at(float px, float py, float degrees = 0, float width = 1, float height = 1) const {
        float r = degrees * std::numbers::pi_v<float> / 180, co = std::cos(r), si = std::sin(r);
        Vector2 origin = (*this)({px, py});
        return {(a * co + c * si) * width, (b * co + d * si) * width, (c * co - a * si) * height, (d * co - b * si) * height, origin.x,
            origin.y};
    }
    float scale() const { return std::sqrt((a * a + b * b + c * c + d * d) / 2); }
    float angle() const { return std::atan2(-c, d) * 180 / std::numbers::pi_v<float>; }       // in degrees; also valid for mirrored figures
};

// The proportions of a body type: positions of its joints in units, and factors for the sizes of its parts.
struct BodyBuild {
    const char* name;
    float wide = 1, arm = 1, leg = 1, shoulder = 82, shoulderHeight = 168, neck = 205, head = 1, all = 1, hip = 40;
};
constexpr BodyBuild builds[] = {
    {.name = "slim", .wide = 0.92f},
    {.name = "strong", .wide = 1.26f, .arm = 1.04f, .leg = 0.94f, .shoulder = 116,
        .shoulderHeight = 182, .neck = 222, .head = 0.98f, .all = 1.06f, .hip = 46},
    {.name = "tall", .wide = 0.96f, .arm = 1.1f, .leg = 1.2f, .shoulder = 84, .head = 0.94f, .all = 1.06f},
    {.name = "round", .wide = 1.12f, .arm = 0.95f, .leg = 0.8f, .shoulder = 100,
        .shoulderHeight = 172, .neck = 210, .head = 1.02f, .hip = 48},
    {.name = "small", .wide = 0.9f, .arm = 0.9f, .leg = 0.78f, .shoulder = 78, .head = 1.1f, .all = 0.74f},
};
const BodyBuild& buildOf(const FigureAtlas& atlas) {
    for (auto& b : builds) if (atlas.build == b.name) return b;
    return builds[0];
}

constexpr float thighLength = 165, shinLength = 150, upperArm = 122, foreArm = 122, ankle = 52, hipHeight = 46;

float cosine(float degrees) { return std::cos(degrees * std::numbers::pi_v<float> / 180); }

// The positions of all joints of a figure.
struct Skeleton {
    struct Arm { Transform2D upper, fore, hand; };
    struct Leg { Transform2D thigh, shin, foot; };
    const BodyBuild& build;
    Transform2D root, hips, chest, neck, head;
    Arm nearArm, farArm;
    Leg nearLeg, farLeg;

    Skeleton(const BodyBuild& b, const PuppetPosture& p, bool isMirrored) : build(b) {
        root = Transform2D().at(0, 0, 0, (isMirrored ? -1 : 1) * b.all, b.all);
        auto reach = [&](float leg, float knee) { return cosine(leg) * thighLength * b.leg + cosine(leg + knee) * shinLength * b.leg; };
        float height = ankle + std::max(reach(p.nearLeg, p.nearKnee), reach(p.farLeg, p.farKnee)) + hipHeight - p.drop;
        hips = root.at(0, -height, p.hips + p.roll);
        chest = hips.at(0, -6, p.lean);
        neck = chest.at(p.turn * 4, -b.neck + 10);
        head = chest.at(p.turn * 6, -b.neck + 4, p.head - p.lean * 0.6f, b.head, b.head);
        nearArm = arm(-1, p, p.nearArm, p.nearElbow, p.nearHand, p.nearStretch);
        farArm = arm(1, p, p.farArm, p.farElbow, p.farHand, p.farStretch);
        nearLeg = leg(-1, p, p.nearLeg, p.nearKnee, p.nearFoot);
        farLeg = leg(1, p, p.farLeg, p.farKnee, p.farFoot);
    }

    // Position of a shoulder in the chest's coordinates. `side`: -1 is the near arm, 1 the far one.
    Vector2 shoulder(int side, const PuppetPosture& p) const {
        return {float(side) * build.shoulder + p.turn * (side < 0 ? 10 : -14), -build.shoulderHeight + 8};
    }
    Arm arm(int side, const PuppetPosture& p, float shoulderAngle, float elbow, float wrist, float stretch) const {
        auto [x, y] = shoulder(side, p);
        float length = build.arm * stretch;
        Transform2D upper = chest.at(x, y, shoulderAngle), fore = upper.at(0, upperArm * length, elbow);
        return {chest.at(x, y, shoulderAngle, build.wide, length), upper.at(0, upperArm * length, elbow, build.wide, length),
            fore.at(0, foreArm * length, wrist, 1.06f, 1.06f)};
    }
    Leg leg(int side, const PuppetPosture& p, float hip, float knee, float foot) const {
        float x = float(side) * build.hip * 0.92f, angle = hip + knee;
        Transform2D thigh = hips.at(x, hipHeight, hip - p.hips), shin = thigh.at(0, thighLength * build.leg, knee);
        float toes = std::abs(p.turn) < 0.75f && side < 0 ? -1.f : 1.f;        // seen from the front, the feet point outwards
        return {hips.at(x, hipHeight, hip - p.hips, build.wide, build.leg),
            thigh.at(0, thighLength * build.leg, knee, build.wide, build.leg),
            shin.at(0, shinLength * build.leg + 6, foot - angle * (std::abs(angle) < 30 ? 1 : 0.35f), toes, 1)};
    }
};

// Adds the parts from back to front. The ink (the dark outline) of all parts of a limb is drawn behind their colours, so that the joints
// have no visible seams.
class Assembly {
public:
    Assembly(const FigureAtlas& atlas, const PuppetPosture& pose, const PuppetFace& face, bool isMirrored, bool isFromBehind)
        : mAtlas(atlas), mPose(pose), mFace(face), mBones(buildOf(atlas), pose, isMirrored), mIsMirrored(isMirrored),
          mIsFromBehind(isFromBehind) {}

    std::vector<PuppetVertex> run() {
        bool farArmInFront = mPose.farArmInFront && !mIsFromBehind, nearArmBehind = isNearArmBehind();
        if (!mIsFromBehind) {
            addCape();
            addWithInk("hair-back", mBones.head, Flat);
        }
        if (!farArmInFront) arm(mBones.farArm, mPose.farGrip, 0);
        if (nearArmBehind) arm(mBones.nearArm, mPose.nearGrip, 0);
        body(farArmInFront);
        if (mIsFromBehind) addCape();
        head();
        if (farArmInFront) arm(mBones.farArm, mPose.farGrip, 58);
        if (!nearArmBehind) arm(mBones.nearArm, mPose.nearGrip, 58);

        mRims.insert(mRims.end(), mVertices.begin(), mVertices.end());
        return std::move(mRims);
    }
    std::vector<PuppetVertex> hands(bool hasNear, bool hasFar) {
        if (hasFar) hand(mBones.farArm, mPose.farGrip);
        if (hasNear) hand(mBones.nearArm, mPose.nearGrip);
        return std::move(mVertices);
    }

private:
    // Seen from behind, a bent arm is in front of the body, so the body hides it.
    bool isNearArmBehind() const { return mIsFromBehind && std::abs(mPose.nearElbow) > 60; }

    static constexpr auto Ink = PuppetLayer::Ink, Flat = PuppetLayer::Flat, Shaded = PuppetLayer::Shaded;

    void addPart(std::string_view name, const Transform2D& place, PuppetLayer layer, float gap = 0, int bands = 1, float bend = 0) {
        auto* p = mAtlas.find(name);
        if (!p) return;
        if (layer == Ink) addQuads(mRims, *p, place, PuppetLayer::Rim, 0, bands, bend);
        addQuads(mVertices, *p, place, layer, gap, bands, bend);
    }
    void addQuads(std::vector<PuppetVertex>& out, const FigureAtlas::Part& p, const Transform2D& place, PuppetLayer layer, float gap,
        int bands, float bend) const {
        constexpr float unusedMargin[] = {0, 6, 16, 16};       // for each layer: margin that needn't be drawn, which saves time
        float left = unusedMargin[int(layer)], top = bands > 1 ? 0 : left, right = p.width - left, bottom = p.height - top;
        Vector2 size = mAtlas.size();
        auto corner = [&](float x, float y) {
            Vector2 local{p.left + x, p.top + y}, at = place(bend == 0 ? local : bent(local, p.height, bend));
            out.push_back({{at.x, -at.y}, {(p.x + x) / size.x, (p.y + y) / size.y}, local, float(layer), gap, place.scale()});
        };
        for (int i = 0; i < bands; ++i) {
            float above = top + (bottom - top) * float(i) / float(bands), below = top + (bottom - top) * float(i + 1) / float(bands);
            corner(left, above);
            corner(right, above);
            corner(right, below);
            corner(left, below);
        }
    }
    // Moves a point as if the part was bent along an arc, like a cape in the wind.
    static Vector2 bent(Vector2 p, float length, float degrees) {
        if (p.y <= 0) return p;
        float radius = length / (degrees * std::numbers::pi_v<float> / 180), angle = p.y / radius;
        return {p.x * std::cos(angle) - radius * (1 - std::cos(angle)), radius * std::sin(angle) + p.x * std::sin(angle)};
    }
    void addWithInk(std::string_view name, const Transform2D& place, PuppetLayer layer) {
        addPart(name, place, Ink);
        addPart(name, place, layer);
    }

    void addCape() {
        Transform2D cape = mBones.chest.at(0, -mBones.build.neck + 26, mPose.cape - mPose.lean * 0.4f, mBones.build.wide * 0.98f, 1);
        addPart("cape", cape, Ink, 0, 10, mPose.capeBend);
        addPart("cape", cape, Flat, 0, 10, mPose.capeBend);
        Transform2D back = mBones.chest.at(0, -mBones.build.shoulderHeight + 10, mPose.cape * 0.3f);
        addWithInk("back", back, Flat);
        // When the figure leans back, the tail stays behind it, instead of hanging between its legs.
        constexpr float tailRoot = 215;        // distance of the tail's root below the shoulders
        float leansBack = std::max(0.f, -mPose.lean - mPose.hips);
        if (mPose.tail > 0) addWithInk("tail", back.at(0, tailRoot, leansBack, mPose.tail, mPose.tail).at(0, -tailRoot), Flat);
    }

    void arm(const Skeleton::Arm& a, const std::string& grip, float gap) {
        std::string hand = "hand-" + grip;
        addPart("upperarm", a.upper, Ink, gap);
        addPart("forearm", a.fore, Ink);
        addPart(hand, a.hand, Ink);
        addPart("upperarm", a.upper, Flat, gap);
        addPart(hand, a.hand, Flat);
        addPart("forearm", a.fore, Flat, 52);
    }

    void hand(const Skeleton::Arm& a, const std::string& grip) {
        std::string hand = "hand-" + grip;
        addPart("forearm", a.fore, Ink, 52);   // without ink at the elbow, where the forearm continues the arm behind it
        addPart(hand, a.hand, Ink);
        addPart(hand, a.hand, Flat);
        addPart("forearm", a.fore, Flat, 52);
    }

    void leg(const Skeleton::Leg& l) {
        addPart("thigh", l.thigh, Ink);
        addPart("shin", l.shin, Ink);
        addPart("foot", l.foot, Ink);
        addPart("thigh", l.thigh, Flat);
        addPart("foot", l.foot, Flat);
        addPart("shin", l.shin, Flat, 62);
    }

    void body(bool farArmInFront) {
        Transform2D hips = mBones.hips.at(0, 0, 0, mBones.build.wide, 1);
        if (mAtlas.hasPlainClothes) addPart("hips", hips, Ink);
        leg(mBones.farLeg);
        leg(mBones.nearLeg);
        addPart("chest", mBones.chest, Ink);
        addPart("neck", mBones.neck, Ink);
        if (!isNearArmBehind()) addPart("upperarm", mBones.nearArm.upper, Ink);
        if (farArmInFront) addPart("upperarm", mBones.farArm.upper, Ink);
        addPart("neck", mBones.neck, Flat);
        addPart("chest", mBones.chest, Flat);
        if (!mAtlas.hasPlainClothes) addPart("hips", hips, Ink);
        addPart("hips", hips, mAtlas.hasPlainClothes ? Shaded : Flat);
        // If the figure is mirrored, the emblem is mirrored a second time, so that it looks the same as on other figures.
        if (!mIsFromBehind) addWithInk("emblem", mBones.chest.at(mPose.turn * 12, -108, 0, mIsMirrored ? -0.92f : 0.92f, 0.92f), Shaded);
    }

    void head() {
        auto& head = mBones.head;
        addWithInk("head", head, Flat);
        if (mIsFromBehind) {
            addWithInk("hair-back", head, Flat);
            addWithInk("hair-rear", head, Flat);
            return;
        }
        float aside = mPose.turn * 20;
        addPart("nose", head.at(aside + 4, -84), Shaded);
        addPart("mouth-" + mFace.mouth, head.at(aside * 1.05f, -46), Shaded);
        addWithInk("mask", head.at(aside * 0.55f, 0), Shaded);
        for (int side : {-1, 1}) eye(side, aside);
        addWithInk("hair", head.at(mPose.turn * 5, 0), Flat);
        for (auto extra : {"extra0", "extra1", "extra2"}) addPart(extra, head.at(aside * 0.8f, 0), Shaded);
    }

    void eye(int side, float aside) {
        auto& head = mBones.head;
        float turn = float(side) * mPose.turn, x = float(side) * 47 * (1 - 0.1f * turn) + aside, y = -124,
              wide = 1 - 0.12f * std::max(0.f, turn);
        if (!mFace.eyes.empty()) {
            addPart("eye-" + mFace.eyes, head.at(x, y, 0, wide, 1), Shaded);
        } else {
            addPart("eye", head.at(x, y, 0, wide, mFace.lids), Shaded);
            addPart("pupil",
                head.at(
                    x + mPose.turn * 5 + mFace.lookX, y + 2 + mFace.lookY, 0, mFace.pupil * wide, mFace.pupil * std::min(1.f, mFace.lids)),
                Shaded);
        }
        float skew = side > 0 ? -mFace.browSkew : 0;
        addPart("brow", head.at(x, y - 50 + mFace.browHeight + skew, float(-side) * mFace.brow, float(side), 1), Shaded);
    }

    const FigureAtlas& mAtlas;
    const PuppetPosture& mPose;
    const PuppetFace& mFace;
    Skeleton mBones;
    bool mIsMirrored, mIsFromBehind;
    std::vector<PuppetVertex> mRims, mVertices;                // mRims: the white borders, which are drawn behind everything else
};

}

std::vector<PuppetVertex> assemble(
    const FigureAtlas& atlas, const PuppetPosture& pose, const PuppetFace& face, bool isMirrored, bool isFromBehind) {
    return Assembly(atlas, pose, face, isMirrored, isFromBehind).run();
}

std::vector<PuppetVertex> assembleHands(
    const FigureAtlas& atlas, const PuppetPosture& pose, bool isMirrored, bool hasNear, bool hasFar) {
    return Assembly(atlas, pose, {}, isMirrored, false).hands(hasNear, hasFar);
}

// The angles of shoulder and elbow follow from the lengths of a triangle: the upper arm, the forearm with the hand, and the distance from
// the shoulder to the point.
void reach(const FigureAtlas& atlas, PuppetPosture& pose, PuppetArm arm, Vector2 point, float part, bool isMirrored) {
    constexpr float palm = 25, maxStretch = 1.5f, toDegrees = 180 / std::numbers::pi_v<float>;
    bool isNear = arm == PuppetArm::Near;
    Skeleton bones(buildOf(atlas), pose, false);
    auto& armAngle = isNear ? pose.nearArm : pose.farArm;
    auto& elbowAngle = isNear ? pose.nearElbow : pose.farElbow;
    auto& handAngle = isNear ? pose.nearHand : pose.farHand;
    auto& stretch = isNear ? pose.nearStretch : pose.farStretch;

    Vector2 way = bones.chest.inverse({isMirrored ? -point.x : point.x, -point.y}) - bones.shoulder(isNear ? -1 : 1, pose);
    float length = bones.build.arm, distance = way.length();
    float wantedStretch = std::clamp((distance - palm) / ((upperArm + foreArm) * length * 0.995f), 1.f, maxStretch);
    float upper = upperArm * length * wantedStretch, lower = foreArm * length * wantedStretch + palm;
    distance = std::clamp(distance, std::abs(upper - lower) + 1, upper + lower - 0.5f);
    auto corner = [&](float a, float b, float opposite) {
        return std::acos(std::clamp((a * a + b * b - opposite * opposite) / (2 * a * b), -1.f, 1.f)) * toDegrees;
    };
    float side = elbowAngle < 0 ? -1.f : 1.f;
    float wantedArm = std::atan2(-way.x, way.y) * toDegrees - side * corner(upper, distance, lower);
    float wantedElbow = side * (180 - corner(upper, lower, distance));
    armAngle += std::remainder(wantedArm - armAngle, 360.f) * part;
    elbowAngle += (wantedElbow - elbowAngle) * part;
    handAngle -= handAngle * part;
    stretch += (wantedStretch - stretch) * part;
}

std::vector<Vector2> outlineOf(const FigureAtlas& atlas, const PuppetPosture& pose, bool isMirrored) {
    Skeleton bones(buildOf(atlas), pose, isMirrored);
    auto& b = bones.build;
    std::vector<Vector2> points;
    for (float side : {-1.f, 1.f}) {
        auto& leg = side < 0 ? bones.nearLeg : bones.farLeg;
        float shoulder = b.shoulder + 26 * b.wide, waist = 62 * b.wide;
        const Vector2 corners[] = {bones.head({0, -236}), bones.head({side * 78, -205}), bones.head({side * 108, -120}),
            bones.head({side * 66, -22}), bones.chest({side * shoulder, -b.shoulderHeight + 6}), bones.chest({side * shoulder, -100}),
            bones.chest({side * waist, -16}), bones.hips({side * (b.hip + 34), 40}), leg.shin({side * 30, 0}), leg.foot({side * 34, 0}),
            leg.foot({side * 34, 46})};
        constexpr int steps = 6;               // points between two corners
        for (std::size_t i = 1; i < std::size(corners); ++i)
            for (int step = 0; step < steps; ++step) {
                Vector2 at = mix(corners[i - 1], corners[i], float(step) / steps);
                points.push_back({at.x, -at.y});
            }
        points.push_back({corners[std::size(corners) - 1].x, -corners[std::size(corners) - 1].y});
    }
    return points;
}

PuppetPlaces placesOf(const FigureAtlas& atlas, const PuppetPosture& pose, bool isMirrored) {
    Skeleton bones(buildOf(atlas), pose, isMirrored);
    auto up = [](Vector2 p) { return Vector2{p.x, -p.y}; };
    return {up(bones.nearArm.hand({0, 24})), up(bones.farArm.hand({0, 24})), up(bones.head({0, -130})), -bones.nearArm.hand.angle(),
        -bones.farArm.hand.angle(), -bones.head.angle()};
}

}
