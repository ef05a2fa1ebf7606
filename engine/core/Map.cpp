#include "engine/core/Map.h"

namespace engine {

void HashSlots::link(int slot) {
    auto& head = mHeads[mLinks[slot].hash & (mHeads.size() - 1)];
    mLinks[slot].next = head;
    head = slot;
}

int HashSlots::takeSlot(std::size_t hash) {
    int slot = mFirstFree;
    if (slot >= 0) {
        mFirstFree = mLinks[slot].next;
        mLinks[slot] = {hash, -1, true};
    } else {
        slot = int(mLinks.size());
        mLinks.push_back({hash, -1, true});
    }
    ++mSize;
    if (mLinks.size() > mHeads.size()) {
        mHeads.assign(mHeads.empty() ? 8 : mHeads.size() * 2, -1);
        for (int i = 0; i < int(mLinks.size()); ++i) if (mLinks[i].isUsed) link(i);
    } else {
        link(slot);
    }
    return slot;
}

void HashSlots::freeSlot(int slot) {
    int* at = &mHeads[mLinks[slot].hash & (mHeads.size() - 1)];
    while (*at != slot) at = &mLinks[*at].next;
    *at = mLinks[slot].next;
    mLinks[slot] = {0, mFirstFree, false};
    mFirstFree = slot;
    --mSize;
}

}
