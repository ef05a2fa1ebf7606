// Where passers-by go: from node to node of a graph. What happens there makes a place alive: they sit on its bench, look into its
// window, feed its ducks.
#pragma once
#include "game/Game.h"

class PedestrianPathNode : public Component {
public:
    List<Ref<PedestrianPathNode>> Connections_;
    bool IsTrafficCrossing_ = false;
    std::string Pose_;                         // that is taken here, for a while; none: they pass
    std::string Face_ = "Happy";
    float Stay_ = 5;                           // seconds at most
    float Heading_ = 180;                      // degrees about y that they look at meanwhile; 180 is the viewer

    Ref<Component> Guest;                      // who stays now; others pass

    void AddConnection(Ref<PedestrianPathNode>);
    DESCRIBED(PedestrianPathNode);
};

class PedestrianPathing : public Component {
public:
    const std::vector<Ref<PedestrianPathNode>>& GetNodesList() const { return mNodes; }

private:
    void Created() override;                   // ways lead in both directions, wherever they are written
    std::vector<Ref<PedestrianPathNode>> mNodes;
    DESCRIBED(PedestrianPathing);
};
