// Makes a world's sounds heard. Without them, or where there is no sound card, everything else runs all the same.
#pragma once
#include <memory>

namespace engine {

class World;

class Speakers {
public:
    explicit Speakers(World&);
    ~Speakers();
    bool isHeard() const;                      // there is a device
private:
    struct Device;
    std::shared_ptr<Device> mDevice;
};

}
