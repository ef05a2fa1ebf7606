#include "engine/space/NavigationMesh.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/space/Collider.h"
#include "engine/space/Solid.h"
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <Recast.h>
#include <algorithm>
#include <cmath>

namespace engine {
namespace {

template<class T, auto Free> using Held = std::unique_ptr<T, decltype([](T* t) { Free(t); })>;

constexpr float cell = 0.2f, cellHeight = 0.1f;
constexpr int most = 256;                      // pieces and corners of a way

struct Boxes {
    std::vector<float> points;
    std::vector<int> triangles;
    std::vector<unsigned char> areas;          // 0: nobody walks there

    void add(const Collider& c) {
        auto box = c.box();
        int first = int(points.size() / 3);
        for (auto corner : Room{box.centre - box.size * 0.5f, box.centre + box.size * 0.5f}.corners()) {
            Vector3 at = c.transform().toWorld(corner);
            points.insert(points.end(), {at.x, at.y, at.z});
        }
        static const int faces[] = {
            2, 6, 7, 2, 7, 3, 0, 1, 5, 0, 5, 4, 0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5};
        for (int i : faces) triangles.push_back(first + i);
        auto area = c.kind == ColliderKind::Ground ? std::uint8_t(std::clamp(c.area, 0, 15) + 1) : std::uint8_t(0);
        areas.insert(areas.end(), 12, area);
    }
};

void need(bool isFine) { if (!isFine) throw std::runtime_error("the navigation mesh can't be made"); }

rcConfig configFor(const Boxes& boxes, const NavigationMesh& by) {
    rcConfig c{};
    c.cs = cell;
    c.ch = cellHeight;
    c.walkableSlopeAngle = 45;
    c.walkableHeight = int(std::ceil(by.height / cellHeight));
    c.walkableClimb = int(std::floor(by.step / cellHeight));
    c.walkableRadius = int(std::ceil(by.radius / cell));
    c.maxEdgeLen = int(12 / cell);
    c.maxSimplificationError = 1.3f;
    c.minRegionArea = 64;
    c.mergeRegionArea = 400;
    c.maxVertsPerPoly = 6;
    rcCalcBounds(boxes.points.data(), int(boxes.points.size() / 3), c.bmin, c.bmax);
    rcCalcGridSize(c.bmin, c.bmax, c.cs, &c.width, &c.height);
    return c;
}

// Where one can stand, as flat pieces that know their area.
Held<rcPolyMesh, rcFreePolyMesh> walkable(const Boxes& boxes, const rcConfig& c) {
    rcContext context(false);
    Held<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
    need(rcCreateHeightfield(&context, *solid, c.width, c.height, c.bmin, c.bmax, c.cs, c.ch));
    need(rcRasterizeTriangles(&context, boxes.points.data(), int(boxes.points.size() / 3), boxes.triangles.data(), boxes.areas.data(),
        int(boxes.areas.size()), *solid, c.walkableClimb));
    rcFilterLedgeSpans(&context, c.walkableHeight, c.walkableClimb, *solid);
    rcFilterWalkableLowHeightSpans(&context, c.walkableHeight, *solid);

    Held<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    need(rcBuildCompactHeightfield(&context, c.walkableHeight, c.walkableClimb, *solid, *open));
    need(rcErodeWalkableArea(&context, c.walkableRadius, *open));
    need(rcBuildRegionsMonotone(&context, *open, 0, c.minRegionArea, c.mergeRegionArea));
    Held<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
    need(rcBuildContours(&context, *open, c.maxSimplificationError, c.maxEdgeLen, *contours));
    Held<rcPolyMesh, rcFreePolyMesh> flat(rcAllocPolyMesh());
    need(rcBuildPolyMesh(&context, *contours, c.maxVertsPerPoly, *flat) && flat->npolys > 0);
    for (int i = 0; i < flat->npolys; ++i) flat->flags[i] = std::uint16_t(1 << (flat->areas[i] - 1));
    return flat;
}

}

struct NavigationMesh::Mesh {
    Held<dtNavMesh, dtFreeNavMesh> mesh;
    Held<dtNavMeshQuery, dtFreeNavMeshQuery> query;

    dtQueryFilter filter(int areas) const {
        dtQueryFilter f;
        f.setIncludeFlags(std::uint16_t(areas));
        return f;
    }

    void make(const Boxes& boxes, const NavigationMesh& by) {
        auto c = configFor(boxes, by);
        auto flat = walkable(boxes, c);
        dtNavMeshCreateParams p{};
        p.verts = flat->verts;
        p.vertCount = flat->nverts;
        p.polys = flat->polys;
        p.polyAreas = flat->areas;
        p.polyFlags = flat->flags;
        p.polyCount = flat->npolys;
        p.nvp = flat->nvp;
        p.walkableHeight = by.height;
        p.walkableRadius = by.radius;
        p.walkableClimb = by.step;
        std::copy_n(flat->bmin, 3, p.bmin);
        std::copy_n(flat->bmax, 3, p.bmax);
        p.cs = c.cs;
        p.ch = c.ch;
        p.buildBvTree = true;
        unsigned char* data = nullptr;
        int size = 0;
        need(dtCreateNavMeshData(&p, &data, &size));
        mesh.reset(dtAllocNavMesh());
        need(dtStatusSucceed(mesh->init(data, size, DT_TILE_FREE_DATA)));
        query.reset(dtAllocNavMeshQuery());
        need(dtStatusSucceed(query->init(mesh.get(), 2048)));
    }

    dtPolyRef find(Vector3 point, const dtQueryFilter& filter, float reach, Vector3& on) const {
        const float room[] = {reach, 3, reach};
        dtPolyRef piece = 0;
        query->findNearestPoly(&point.x, room, &filter, &piece, &on.x);
        return piece;
    }
};

// All that there are, also in templates. Agents ask for theirs in every frame, too often to look through all scenes.
static std::vector<Ref<NavigationMesh>>& known() {
    static std::vector<Ref<NavigationMesh>> meshes;
    return meshes;
}

NavigationMesh::NavigationMesh() { known().emplace_back(this); }
NavigationMesh::~NavigationMesh() = default;

void NavigationMesh::bake() const {
    Boxes boxes;
    for (auto& c : world().findAll<Collider>())
        if (c->isActive() && c->kind != ColliderKind::Zone && !c->moves && c->object().scene() == object().scene()) boxes.add(*c);
    mMesh = std::make_unique<Mesh>();
    if (!guarded(object().path(), [&] { need(!boxes.areas.empty()); mMesh->make(boxes, *this); })) mMesh->query.reset();
}

const NavigationMesh::Mesh* NavigationMesh::mesh() const {
    if (!mMesh) bake();
    return mMesh->query ? mMesh.get() : nullptr;
}

Ref<NavigationMesh> NavigationMesh::current() {
    auto& all = known();
    std::erase_if(all, [](auto& mesh) { return !mesh; });
    auto last = std::find_if(all.rbegin(), all.rend(), [](auto& mesh) { return mesh->object().scene() && mesh->isActive(); });
    return last == all.rend() ? nullptr : *last;
}

std::optional<Vector3> NavigationMesh::nearest(Vector3 point, int areas, float reach) const {
    auto* m = mesh();
    Vector3 on;
    if (!m || !m->find(point, m->filter(areas), reach, on)) return std::nullopt;
    return on;
}

std::vector<Vector3> NavigationMesh::way(Vector3 from, Vector3 to, int areas) const {
    auto* m = mesh();
    if (!m) return {};
    auto filter = m->filter(areas);
    Vector3 start, end;
    auto first = m->find(from, filter, 2, start), last = m->find(to, filter, 6, end);
    if (!first || !last) return {};
    dtPolyRef pieces[most];
    int count = 0;
    m->query->findPath(first, last, &start.x, &end.x, &filter, pieces, &count, most);
    if (!count) return {};
    if (pieces[count - 1] != last) m->query->closestPointOnPoly(pieces[count - 1], &end.x, &end.x, nullptr);
    float corners[most * 3];
    int cornerCount = 0;
    m->query->findStraightPath(&start.x, &end.x, pieces, count, corners, nullptr, nullptr, &cornerCount, most);
    std::vector<Vector3> way;
    for (int i = 1; i < cornerCount; ++i) way.push_back({corners[i * 3], corners[i * 3 + 1], corners[i * 3 + 2]});
    return way;
}

DESCRIBE(NavigationMesh, MEMBER(radius), MEMBER(height), MEMBER(step))

}
