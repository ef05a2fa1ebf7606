#include "engine/screen/Tilt.h"
#include "engine/core/World.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include <SDL.h>
#include <algorithm>

namespace engine {
namespace {

struct Sensor {                                // none on most desktops
    explicit Sensor(World&) {
        if (SDL_InitSubSystem(SDL_INIT_SENSOR)) return;
        SDL_EventState(SDL_SENSORUPDATE, SDL_IGNORE);          // it is asked, and would wake a window that rests
        for (int i = 0; i < SDL_NumSensors() && !handle; ++i)
            if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL) handle = SDL_SensorOpen(i);
    }
    ~Sensor() { if (handle) SDL_SensorClose(handle); }
    Sensor(const Sensor&) = delete;
    SDL_Sensor* handle = nullptr;
};

// Its axes are the device's own, whichever way it is held.
float felt(SDL_Sensor* sensor) {
    float pull[3] = {};
    SDL_SensorUpdate();                        // nobody else does where its events are ignored
    SDL_SensorGetData(sensor, pull, 3);
    auto held = SDL_GetDisplayOrientation(0);
    float aside = held == SDL_ORIENTATION_LANDSCAPE ? -pull[1] : held == SDL_ORIENTATION_LANDSCAPE_FLIPPED ? pull[1] : pull[0];
    return aside / SDL_STANDARD_GRAVITY;
}

}

float tilt() {
    auto* sensor = World::current().part<Sensor>().handle;
    Vector2 mouse = input().position();
    bool hasMoved = !(mouse == Vector2{});
    float leans = sensor ? felt(sensor) : hasMoved ? mouse.x / screen().size().x * 2 - 1 : 0;
    return std::clamp(leans, -1.f, 1.f);
}

}
