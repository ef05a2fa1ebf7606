// The paths of pedestrians: a graph of nodes. At some nodes pedestrians stop for a while: they sit on a bench, look into a window or feed
// the ducks.
#pragma once
#include "game/Game.h"

class PedestrianPathNode : public Component {
public:
    List<Ref<PedestrianPathNode>> Connections_;
    bool IsTrafficCrossing_ = false;
    std::string Pose_;                         // pose of a pedestrian who stays here for a while; empty: this isn't a place to stay
    std::string Face_ = "Happy";
    float Stay_ = 5;                           // longest stop in seconds
    float Heading_ = 180; // direction in which a stopped pedestrian looks: degrees around the y axis; 180 is towards the camera

    Ref<Component> Occupant;                   // the pedestrian who has stopped at this node; others walk past

    void AddConnection(Ref<PedestrianPathNode>);
    DESCRIBED(PedestrianPathNode);
};

class PedestrianPathing : public Component {
public:
    const std::vector<Ref<PedestrianPathNode>>& GetNodesList() const { return mNodes; }

private:
    void Created() override; // makes all connections of nodes lead in both directions, so that scenes name each connection only once
    std::vector<Ref<PedestrianPathNode>> mNodes;
    DESCRIBED(PedestrianPathing);
};
