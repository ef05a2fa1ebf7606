#include "engine/core/Map.h"

namespace engine {

void Places::link(int place) {
    auto& head = mHeads[mLinks[place].hash & (mHeads.size() - 1)];
    mLinks[place].next = head;
    head = place;
}

int Places::take(std::size_t hash) {
    int place = mFreed;
    if (place >= 0) {
        mFreed = mLinks[place].next;
        mLinks[place] = {hash, -1, true};
    } else {
        place = int(mLinks.size());
        mLinks.push_back({hash, -1, true});
    }
    ++mSize;
    if (mLinks.size() > mHeads.size()) {
        mHeads.assign(mHeads.empty() ? 8 : mHeads.size() * 2, -1);
        for (int i = 0; i < int(mLinks.size()); ++i) if (mLinks[i].used) link(i);
    } else {
        link(place);
    }
    return place;
}

void Places::free(int place) {
    int* at = &mHeads[mLinks[place].hash & (mHeads.size() - 1)];
    while (*at != place) at = &mLinks[*at].next;
    *at = mLinks[place].next;
    mLinks[place] = {0, mFreed, false};
    mFreed = place;
    --mSize;
}

}
