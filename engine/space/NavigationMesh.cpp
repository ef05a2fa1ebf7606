#include "engine/space/NavigationMesh.h"
#include "engine/core/Describe.h"
#include "engine/core/Handle.h"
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

constexpr float cell = 0.2f, cellHeight = 0.1f;                // width and height of the mesh's cells, in units of space
constexpr int maxPathPolygons = 256;           // maximum number of polygons, and of corners, in a path

struct Boxes {
    std::vector<float> points;
    std::vector<int> triangles;
    std::vector<unsigned char> areas;          // one number for each triangle: Collider::area + 1, or 0 if agents can't walk there

    void add(const Collider& c) {
        auto box = c.box();
        int first = int(points.size() / 3);
        for (auto corner : Bounds{box.centre - box.size * 0.5f, box.centre + box.size * 0.5f}.corners()) {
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

void throwUnless(bool isFine) {
    if (!isFine) throw std::runtime_error("the navigation mesh can't be built, so agents can't walk. Is there a Ground collider?");
}

rcConfig configFor(const Boxes& boxes, const NavigationMesh& agent) {
    rcConfig c{};
    c.cs = cell;
    c.ch = cellHeight;
    c.walkableSlopeAngle = 45;
    c.walkableHeight = int(std::ceil(agent.height / cellHeight));
    c.walkableClimb = int(std::floor(agent.step / cellHeight));
    c.walkableRadius = int(std::ceil(agent.radius / cell));
    c.maxEdgeLen = int(12 / cell);
    c.maxSimplificationError = 1.3f;
    c.minRegionArea = 64;
    c.mergeRegionArea = 400;
    c.maxVertsPerPoly = 6;
    rcCalcBounds(boxes.points.data(), int(boxes.points.size() / 3), c.bmin, c.bmax);
    rcCalcGridSize(c.bmin, c.bmax, c.cs, &c.width, &c.height);
    return c;
}

// Returns the ground on which agents can stand, as flat polygons with their area numbers.
Handle<rcPolyMesh, rcFreePolyMesh> walkable(const Boxes& boxes, const rcConfig& c) {
    rcContext context(false);
    Handle<rcHeightfield, rcFreeHeightField> heightField(rcAllocHeightfield());
    throwUnless(rcCreateHeightfield(&context, *heightField, c.width, c.height, c.bmin, c.bmax, c.cs, c.ch));
    throwUnless(rcRasterizeTriangles(&context, boxes.points.data(), int(boxes.points.size() / 3), boxes.triangles.data(),
        boxes.areas.data(), int(boxes.areas.size()), *heightField, c.walkableClimb));
    rcFilterLedgeSpans(&context, c.walkableHeight, c.walkableClimb, *heightField);
    rcFilterWalkableLowHeightSpans(&context, c.walkableHeight, *heightField);

    Handle<rcCompactHeightfield, rcFreeCompactHeightfield> compactField(rcAllocCompactHeightfield());
    throwUnless(rcBuildCompactHeightfield(&context, c.walkableHeight, c.walkableClimb, *heightField, *compactField));
    throwUnless(rcErodeWalkableArea(&context, c.walkableRadius, *compactField));
    throwUnless(rcBuildRegionsMonotone(&context, *compactField, 0, c.minRegionArea, c.mergeRegionArea));
    Handle<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
    throwUnless(rcBuildContours(&context, *compactField, c.maxSimplificationError, c.maxEdgeLen, *contours));
    Handle<rcPolyMesh, rcFreePolyMesh> polyMesh(rcAllocPolyMesh());
    throwUnless(rcBuildPolyMesh(&context, *contours, c.maxVertsPerPoly, *polyMesh) && polyMesh->npolys > 0);
    for (int i = 0; i < polyMesh->npolys; ++i) polyMesh->flags[i] = std::uint16_t(1 << (polyMesh->areas[i] - 1));
    return polyMesh;
}

}

struct NavigationMesh::Mesh {
    Handle<dtNavMesh, dtFreeNavMesh> mesh;
    Handle<dtNavMeshQuery, dtFreeNavMeshQuery> query;          // null if the mesh couldn't be built

    dtQueryFilter filter(int areas) const {
        dtQueryFilter f;
        f.setIncludeFlags(std::uint16_t(areas));
        return f;
    }

    void build(const Boxes& boxes, const NavigationMesh& agent) {
        auto c = configFor(boxes, agent);
        auto polyMesh = walkable(boxes, c);
        dtNavMeshCreateParams p{};
        p.verts = polyMesh->verts;
        p.vertCount = polyMesh->nverts;
        p.polys = polyMesh->polys;
        p.polyAreas = polyMesh->areas;
        p.polyFlags = polyMesh->flags;
        p.polyCount = polyMesh->npolys;
        p.nvp = polyMesh->nvp;
        p.walkableHeight = agent.height;
        p.walkableRadius = agent.radius;
        p.walkableClimb = agent.step;
        std::copy_n(polyMesh->bmin, 3, p.bmin);
        std::copy_n(polyMesh->bmax, 3, p.bmax);
        p.cs = c.cs;
        p.ch = c.ch;
        p.buildBvTree = true;
        unsigned char* data = nullptr;
        int size = 0;
        throwUnless(dtCreateNavMeshData(&p, &data, &size));
        mesh.reset(dtAllocNavMesh());
        throwUnless(dtStatusSucceed(mesh->init(data, size, DT_TILE_FREE_DATA)));
        query.reset(dtAllocNavMeshQuery());
        throwUnless(dtStatusSucceed(query->init(mesh.get(), 2048)));
    }

    dtPolyRef find(Vector3 point, const dtQueryFilter& filter, float reach, Vector3& nearestPoint) const {
        const float halfExtents[] = {reach, 3, reach};
        dtPolyRef polygon = 0;
        query->findNearestPoly(&point.x, halfExtents, &filter, &polygon, &nearestPoint.x);
        return polygon;
    }
};

// All existing meshes, including those in templates. current() is called so often that searching all scenes each time would be slow.
static std::vector<Ref<NavigationMesh>>& allMeshes() {
    static std::vector<Ref<NavigationMesh>> meshes;
    return meshes;
}

NavigationMesh::NavigationMesh() { allMeshes().emplace_back(this); }
NavigationMesh::~NavigationMesh() = default;

void NavigationMesh::bake() const {
    Boxes boxes;
    for (auto& collider : world().findAll<Collider>()) {
        bool isInThisScene = collider->object().scene() == object().scene();
        bool isGroundOrObstacle = collider->isActive() && collider->kind != ColliderKind::Zone && !collider->canMove;
        if (isInThisScene && isGroundOrObstacle) boxes.add(*collider);
    }
    mMesh = std::make_unique<Mesh>();
    bool isBuilt = guarded(object().path(), [&] {
        throwUnless(!boxes.areas.empty());
        mMesh->build(boxes, *this);
    });
    if (!isBuilt) mMesh->query.reset();        // without a query, mesh() returns null
}

const NavigationMesh::Mesh* NavigationMesh::mesh() const {
    if (!mMesh) bake();
    return mMesh->query ? mMesh.get() : nullptr;
}

Ref<NavigationMesh> NavigationMesh::current() {
    auto& all = allMeshes();
    std::erase_if(all, [](auto& mesh) { return !mesh; });
    auto last = std::find_if(all.rbegin(), all.rend(), [](auto& mesh) { return mesh->object().scene() && mesh->isActive(); });
    return last == all.rend() ? nullptr : *last;
}

std::optional<Vector3> NavigationMesh::nearest(Vector3 point, int areas, float reach) const {
    auto* m = mesh();
    Vector3 nearestPoint;
    if (!m || !m->find(point, m->filter(areas), reach, nearestPoint)) return std::nullopt;
    return nearestPoint;
}

std::vector<Vector3> NavigationMesh::findPath(Vector3 from, Vector3 to, int areas) const {
    auto* m = mesh();
    if (!m) return {};
    auto filter = m->filter(areas);
    Vector3 start, end;
    constexpr float startReach = 2, endReach = 6;              // how far `from` and `to` can be from the mesh horizontally
    auto first = m->find(from, filter, startReach, start), last = m->find(to, filter, endReach, end);
    if (!first || !last) return {};
    dtPolyRef polygons[maxPathPolygons];
    int count = 0;
    m->query->findPath(first, last, &start.x, &end.x, &filter, polygons, &count, maxPathPolygons);
    if (!count) return {};
    bool isReached = polygons[count - 1] == last;
    if (!isReached) m->query->closestPointOnPoly(polygons[count - 1], &end.x, &end.x, nullptr);
    float corners[maxPathPolygons * 3];
    int cornerCount = 0;
    m->query->findStraightPath(&start.x, &end.x, polygons, count, corners, nullptr, nullptr, &cornerCount, maxPathPolygons);
    std::vector<Vector3> path;
    for (int i = 1; i < cornerCount; ++i) path.push_back({corners[i * 3], corners[i * 3 + 1], corners[i * 3 + 2]});
    return path;
}

DESCRIBE(NavigationMesh, MEMBER(radius), MEMBER(height), MEMBER(step))

}
