#include "game/world/pedestrians/PedestrianPathing.h"
#include "engine/core/Describe.h"
#include <algorithm>

void PedestrianPathNode::AddConnection(Ref<PedestrianPathNode> node) {
    if (std::find(Connections_.begin(), Connections_.end(), node) == Connections_.end()) Connections_.push_back(node);
}

void PedestrianPathing::Created() {
    mNodes = object().findAllBelow<PedestrianPathNode>();
    for (auto& node : mNodes) for (auto& other : node->Connections_) if (other) other->AddConnection(node);
}

DESCRIBE(
    PedestrianPathNode, MEMBER(Connections_), MEMBER(IsTrafficCrossing_), MEMBER(Pose_), MEMBER(Face_), MEMBER(Stay_), MEMBER(Heading_))
DESCRIBE(PedestrianPathing)
