// Sends a world's sounds to the sound card. Without Speakers or a sound card, everything else works as usual. The same is true while the
// system's sound server doesn't answer.
#pragma once
#include <memory>

namespace engine {

class World;

class Speakers {
public:
    explicit Speakers(World&);
    ~Speakers();
    bool hasDevice() const;                    // true if a sound device is open; waits while it is being opened
private:
    struct Device;
    std::shared_ptr<Device> mDevice;
};

}
